/*
 * Answers where an order holds: FindCentre looks up the target's present position, IsInside
 * measures a place against it, and Log prints radius and target only for orders that have a
 * circle.
 */
#include "bots/squads/bot_order.h"

#include "battle/foundation/space/transform_component.h"
#include "bots/debugging/entity_names.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Server::Bots
{

using Lib::Engine::Format;

void Describe(Lib::Engine::EnumBuilder<BotOrderType>& values)
{
    values.Define({VALUE(None), VALUE(Raise), VALUE(MoveAlongLeader)});
}

const Vector2* BotOrder::FindCentre(const ECS::EntityManager& entities) const
{
    auto* place = HasTargetRadius() ? entities.Find<Shared::Component::Space::TransformComponent>(Target) : nullptr;
    // Points into the target's component, not at a copy, so read it at once and don't keep it.
    return place ? &place->Position : nullptr;
}

bool BotOrder::IsInside(const ECS::EntityManager& entities, Vector2 place) const
{
    auto* centre = FindCentre(entities);
    // The edge counts as inside: with Radius 2, a distance of exactly 2 passes.
    return centre && glm::distance(*centre, place) <= Radius;
}

std::string BotOrder::Log(ECS::EntityManager& entities) const
{
    if (!HasTargetRadius())
        return Format("{0}", OrderType);
    return Format("{0} Radius:{1} Target:{2}", OrderType, Radius, GetNamePlayer(entities, Target));
}

}
