/*
 * Turns the DeathEvent of a fighter into a kill message for all players and a
 * DeathNotificationTimer. The killer is looked up once, at the moment of death, and travels in the
 * timer together with the victim. PlayerTeamDeathHandlerSystem picks the timer up when it expires,
 * so places are given out only after the delay.
 */
#include "battle/match/deaths/player_death_event_listener_system.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/lifetime/timer_extensions.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/match/deaths/death_notification_timer.h"
#include "battle/match/deaths/killer.h"
#include "config/game_config/game_config_provider.h"
#include "net/battle/protocol/events/notification_events.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Identity;
using Events::Payload::DeathEvent;

void PlayerDeathEventListenerSystem::OnCreate()
{
    _deaths = MakeQuery().All<DeathEvent>();
    // Decides whose death counts: a dummy, or an entity without LastActingOnMe, sends no message
    // and starts no timer.
    _players = EntityManager()
                   .MakeQuery()
                   .All<Component::Snapshot::TagPlayer, Identity, Component::Stats::LastActingOnMe>()
                   .None<Server::Component::TagDummy>();
}

void PlayerDeathEventListenerSystem::OnUpdate()
{
    _deaths.ForEach([&](DeathEvent& death) {
        // Monsters and chests can leave a DeathEvent too, and are sorted out here.
        if (_players.Contains(death.Subject))
            HandleDeath(death.Subject);
    });
}

void PlayerDeathEventListenerSystem::HandleDeath(Entity victim)
{
    auto& entities = EntityManager();
    auto dead = Identity::SubjectOf(entities, victim);
    auto killer = Identity::SubjectOf(entities, GetKillerEntity(entities, victim));

    Api::Protocol::Message::Events::KillEvent kill;
    kill.KillerIdentity = killer.Id;
    kill.VictimIdentity = dead.Id;
    // A killer without an ActorIdComponent leaves the field as the message was created.
    if (auto* actor = entities.Find<Component::Actor::ActorIdComponent>(killer.Entity))
        kill.KillerActorId = actor->Value;
    kill.AbilityId = GetKillerAbility(entities, victim);
    _notificationSender.SendNotificationToAllPlayers(kill);

    // The handler gets the killer's data right away, while the result itself waits for DeathDelay.
    _deathHandler.CollectKillerData(dead, killer);
    auto delay = float(Configs::GameConfigProvider::Instance().GetGameConfig().DeathDelay);
    CreateTimer(entities, delay, Server::Component::DeathNotificationTimer{dead, killer}, Entity::Null);
    _playerStates.MarkPlayerAsDying(dead);
}

}
