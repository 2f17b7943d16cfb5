#include "battle/stats/attacked_by_player_or_boss_system.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/replication/snapshot_components.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Actor::TagActorVisibleOnMinimap;
using Component::Snapshot::TagPlayer;
using Component::Stats::AttackedByPlayerOrBoss;
using Events::Payload::ActorAttackedEvent;

void AttackedByPlayerOrBossSystem::OnCreate()
{
    _actorAttackEvents = MakeQuery().All<ActorAttackedEvent>();
    _playersWithAttackedByPlayerOrBoss = MakeQuery().All<AttackedByPlayerOrBoss, TagPlayer>();
}

void AttackedByPlayerOrBossSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _actorAttackEvents.ForEach([&](ActorAttackedEvent& attack) {
        // of the monsters, the map shows only bosses
        bool isStrong =
            entities.Has<TagPlayer>(attack.Attacker) || entities.Has<TagActorVisibleOnMinimap>(attack.Attacker);
        if (isStrong && entities.Has<TagPlayer>(attack.Victim))
            PostUpdateCommands().Add(attack.Victim, AttackedByPlayerOrBoss{Time().Elapsed});
    });

    _playersWithAttackedByPlayerOrBoss.ForEach([&](Entity player, AttackedByPlayerOrBoss& attacked) {
        if (Time().Elapsed > attacked.AttackedTime + RECENT_DAMAGE_TIME)
            PostUpdateCommands().Remove<AttackedByPlayerOrBoss>(player);
    });
}

}
