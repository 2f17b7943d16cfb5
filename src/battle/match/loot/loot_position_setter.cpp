/*
 * Draws random points in a disc around a drop and accepts the first that is traversable and can be
 * reached by a small circle swept from the drop without a hit. The radius and the collision mask
 * are read once, at construction. A search that runs out of tries returns an empty optional, which
 * the batch call replaces with the place of the drop.
 */
#include "battle/match/loot/loot_position_setter.h"

#include "battle/abilities/contacts/collision_matrix.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "config/game_config/game_config_provider.h"
#include "engine/base/random.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine_support/scene/layer_holder.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Server::Loot
{

static constexpr int MAX_RETRIES = 10;
static constexpr float LOOT_RADIUS = 0.1f;

LootPositionSetter::LootPositionSetter(const Lib::Engine::Pathfinding::BakedGraphProvider& ground)
    : _ground(ground),
      _radius(Shared::Configs::GameConfigProvider::Instance().GetGameConfig().GeneralLootConfig.DropLootRadius),
      _obstacles(Shared::CollisionMatrix::GetCollisionMaskForLayer2D(Lib::Engine::LayerHolder::SERVER_CHARACTERS_LAYER))
{}

std::vector<Vector2> LootPositionSetter::GetLootDropPositions(std::size_t itemsAmount, Vector2 initialPosition) const
{
    std::vector<Vector2> positions(itemsAmount);
    // The points aren't compared with each other, so two items of one drop may land close
    // together.
    for (auto& position : positions)
        position = TryGetLootPosition(initialPosition).value_or(initialPosition);
    return positions;
}

std::optional<Vector2> LootPositionSetter::TryGetLootPosition(Vector2 initialPosition) const
{
    auto& scene = Lib::Engine::CollisionScene2D::Main();
    for (int i = 0; i < MAX_RETRIES; ++i)
    {
        // An offset, not a place: with a radius of 3, a draw of (0.5, 0) gives a candidate 1.5 to
        // the right.
        auto way = _radius * Lib::Engine::Random::InsideUnitCircle();
        if (_ground.IsTraversable(initialPosition + way) &&
            !scene.CastCircle(initialPosition, LOOT_RADIUS, way, glm::length(way), _obstacles))
            return initialPosition + way;
    }
    return {};
}

}
