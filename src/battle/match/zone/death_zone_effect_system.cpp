#include "battle/match/zone/death_zone_effect_system.h"

#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/factory/create_effect.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/loop/clock.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Identity;
using Component::DeathZone::DeathZone;
using Component::Space::TransformComponent;

static constexpr double TRIGGER_PERIOD = 1;
// Whoever struck longer ago than this, in seconds, has no part in a death by the zone.
static constexpr double MEMORY = 10;

void DeathZoneEffectSystem::OnCreate()
{
    RequireSingleton<DeathZone>();
    _players =
        MakeQuery().All<TransformComponent, Identity, Component::Snapshot::TagPlayer, Component::Stats::TagAlive>();
}

void DeathZoneEffectSystem::OnUpdate()
{
    auto now = Time().Elapsed;
    std::erase_if(_lastTimes, [&](const Hit& hit) { return now - hit.Time > TRIGGER_PERIOD; });

    auto& zone = EntityManager().GetSingleton<DeathZone>();
    _players.ForEach([&](Entity player, TransformComponent& transform, Identity& identity) {
        if (!zone.Contains(transform.Position) || std::ranges::count(_lastTimes, player, &Hit::Player) > 0)
            return;
        _lastTimes.push_back({player, now});
        if (auto* last = EntityManager().Find<Component::Stats::LastActingOnMe>(player))
            if (Lib::Engine::Clock::Now() - last->Time > MEMORY)
                *last = {};
        CreateEffect(PostUpdateCommands(), GetEffectArchetype(),
                     {.EffectConfig = zone.EffectId, .Aim = player, .Subject = identity.CreateSubject(player)},
                     transform);
    });
}

}
