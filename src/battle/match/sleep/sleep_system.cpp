#include "battle/match/sleep/sleep_system.h"

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <limits>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Identity;
using Component::SleepRadius;
using Component::Space::TransformComponent;

static constexpr std::uint32_t WAKEUP_FRAME_SPAN = 10;
static constexpr std::uint32_t SLEEP_FRAME_SPAN = 5;

void SleepSystem::OnCreate()
{
    _activePlayers = MakeQuery()
                         .All<Component::Snapshot::TagPlayer, TransformComponent>()
                         .None<Server::Component::TagDummy, Component::Stats::TagLongDead>();
    _sleeping = MakeQuery().All<Identity, TransformComponent, SleepRadius, ECS::Disabled>();
    _awake = MakeQuery().All<Identity, TransformComponent, SleepRadius>();
}

void SleepSystem::OnUpdate()
{
    ++_frameCount;
    LocatePlayers();

    _sleeping.ForEach([&](Entity entity, Identity& identity, TransformComponent& transform, SleepRadius& radius) {
        if (identity.Value % WAKEUP_FRAME_SPAN != _frameCount % WAKEUP_FRAME_SPAN && !radius.ForceCheck)
            return;
        radius.ForceCheck = false;
        if (IsAnyPlayerNear(transform.Position, radius))
            Wake(entity);
    });
    _awake.ForEach([&](Entity entity, Identity& identity, TransformComponent& transform, SleepRadius& radius) {
        if (identity.Value % SLEEP_FRAME_SPAN != _frameCount % SLEEP_FRAME_SPAN)
            return;
        if (!IsAnyPlayerNear(transform.Position, radius))
            PostUpdateCommands().Add<ECS::Disabled>(entity);
    });
}

void SleepSystem::LocatePlayers()
{
    _playerPositions.clear();
    _lowerCorner = Vector2(std::numeric_limits<float>::max());
    _upperCorner = -_lowerCorner;
    _activePlayers.ForEach([&](TransformComponent& player) {
        _playerPositions.push_back(player.Position);
        _lowerCorner = glm::min(_lowerCorner, player.Position);
        _upperCorner = glm::max(_upperCorner, player.Position);
    });
}

void SleepSystem::Wake(Entity entity)
{
    // motions go on pushing who sleeps
    if (auto* push = EntityManager().Find<Component::Movement::ExternalVelocity>(entity))
        push->Value = {};
    PostUpdateCommands().Remove<ECS::Disabled>(entity);
}

bool SleepSystem::IsAnyPlayerNear(Vector2 position, const SleepRadius& radius) const
{
    // the zone drives all players together, and away from most sleepers
    auto gap = glm::max(_lowerCorner - position, position - _upperCorner);
    if (std::max(gap.x, gap.y) > radius.Radius)
        return false;

    return std::ranges::any_of(_playerPositions, [&](Vector2 player) {
        auto way = player - position;
        return glm::dot(way, way) < radius.RadiusSqr;
    });
}

}
