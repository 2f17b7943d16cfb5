/*
 * Each tick this walks the death events and adds one to the kill count of whomever GetKillerEntity
 * names for the victim. Only victims tagged as players count, and a killer without a PlayerKills
 * component is passed over.
 */
#include "server/world/player_kills_update_system.h"

#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/match/deaths/killer.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Events::Payload::DeathEvent;

void PlayerKillsUpdateSystem::OnCreate() { _deaths = MakeQuery().All<DeathEvent>(); }

void PlayerKillsUpdateSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _deaths.ForEach([&](DeathEvent& death) {
        // This return ends only the call for one death, so the others of the tick are still
        // counted.
        if (!entities.Has<Component::Snapshot::TagPlayer>(death.Subject))
            return;
        if (auto* kills = entities.Find<Component::Stats::PlayerKills>(GetKillerEntity(entities, death.Subject)))
            ++kills->Value;
    });
}

}
