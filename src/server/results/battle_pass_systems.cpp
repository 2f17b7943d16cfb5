#include "server/results/battle_pass_systems.h"

#include "battle/actors/monster_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/deaths/killer.h"
#include "core/logging/debug_logger.h"
#include "server/results/battle_pass_event_manager.h"
#include "server/results/human_player_guid_extractor.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Configs;
using Events::EventSubject;
using Events::Payload::DeathEvent;
using Events::Payload::MissEvent;

void BattlePassDeathEventHandlingSystem::OnCreate() { _deaths = MakeQuery().All<DeathEvent>(); }

void BattlePassDeathEventHandlingSystem::OnUpdate()
{
    _timeSinceStartInMinutes += Time().Delta / 60;
    _deaths.ForEach([&](DeathEvent& death) { HandleDeath(death.Subject); });
}

void BattlePassDeathEventHandlingSystem::HandleDeath(Entity victim)
{
    auto& entities = EntityManager();
    if (!entities.Has<Component::Identity>(victim) || !entities.Has<Component::Space::TransformComponent>(victim))
        return;
    if (!entities.Has<Component::Stats::LastActingOnMe>(victim))
        return Lib::Engine::Logging::DebugLogger::LogError(
            "Failed on retrieving LastActingOnMe component from DeathEvent subject!");

    auto killer = _humans.TryGetPlayerGuid(GetKillerEntity(entities, victim));
    if (!killer)
        return;

    if (entities.Has<Component::Snapshot::TagPlayer>(victim))
        CountFrag(*killer);
    else if (entities.Has<Component::Mob::TagMonster>(victim))
        CountMonster(*killer, victim);
    else
        _events.DispatchEventsForPlayer<CratesBrokenEvent>(*killer);
}

void BattlePassDeathEventHandlingSystem::CountFrag(const Guid& killer)
{
    auto frags = ++_playerFrags.GetOrAdd(killer);
    _events.DispatchEventsForPlayer<FragsEvent>(killer);
    _events.DispatchEventsForPlayer<ScoreEarlyFragsEvent>(killer, [&](auto& early) {
        return _timeSinceStartInMinutes <= early.MaxMinutesAfterBattleStart && frags >= early.FragsNeeded;
    });
    _events.DispatchEventsForPlayer<FragsThresholdReachedEvent>(
        killer, [&](auto& threshold) { return frags >= threshold.ThresholdSize; });
}

void BattlePassDeathEventHandlingSystem::CountMonster(const Guid& killer, Entity monster)
{
    _events.DispatchEventsForPlayer<MonstersKilledEvent>(killer);

    auto* actor = EntityManager().Find<Component::Actor::ActorIdComponent>(monster);
    if (auto* config = actor ? dynamic_cast<Actor::MonsterConfig*>(actor->Value.Resource()) : nullptr)
        _events.DispatchEventsForPlayer<KilledMonsterFromRangeEvent>(
            killer, [&](auto& range) { return std::ranges::count(range.MonsterRange, config) > 0; });
}

void BattlePassMissEventHandlingSystem::OnCreate() { _misses = MakeQuery().All<MissEvent, EventSubject>(); }

void BattlePassMissEventHandlingSystem::OnUpdate()
{
    _misses.ForEach([&](EventSubject& dodger) {
        if (auto player = _humans.TryGetPlayerGuid(dodger.Entity))
            _events.DispatchEventsForPlayer<SuccessfullyDodgedUsingRollEvent>(*player);
    });
}

}
