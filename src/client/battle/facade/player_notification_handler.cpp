#include "client/battle/facade/player_notification_handler.h"

#include "battle/actors/monster_config.h"
#include "battle/foundation/components/view_components.h"
#include "client/battle/facade/feed_messages.h"
#include "config/abilities/ability_config.h"
#include "config/loot/loot_config.h"
#include "core/bus/message_pub_sub.h"
#include "core/logging/debug_logger.h"
#include "net/battle/protocol/events/notification_events.h"

namespace App::Client::Battle
{

using namespace Api::Protocol::Message::Events;
using Mechanic::Battle::Impl::Client::IdentityProxy;
using Mechanic::Battle::Impl::Client::Component::TagCameraTarget;
using Mechanic::Battle::Impl::Shared::Configs::Actor::ActorConfig;
using Mechanic::Battle::Impl::Shared::Configs::Actor::MonsterConfig;

static std::string NameOfKiller(const ActorConfig* actor)
{
    if (!actor)
        return "{{battle_notification.killer.death_zone}}";
    if (dynamic_cast<const MonsterConfig*>(actor))
        return actor->GetActorNameKeyForRegExp();
    return "{{battle_notification.killer.other}}";
}

void PlayerNotificationHandler::HandleNotification(const INotificationEvent& event) const
{
    auto& bus = Lib::Basis::MessagePubSub::Instance();

    if (auto* diff = dynamic_cast<const ItemDiffEvent*>(&event))
        bus.Publish<DiffMessage>({diff->Diff.value_or(decltype(DiffMessage::Diff)()), diff->LootId.Resource()});
    else if (auto* kill = dynamic_cast<const KillEvent*>(&event))
    {
        // who returns to a battle may hear of it before he has its players' names
        if (!_players.empty())
            bus.Publish<KillMessage>(MessageOf(*kill));
    }
    else if (auto* spawn = dynamic_cast<const MonsterSpawnEvent*>(&event))
        bus.Publish<MonsterSpawnedMessage>({spawn->MonsterName, spawn->MonsterCount});
    else if (auto* text = dynamic_cast<const TextNotificationEvent*>(&event))
        bus.Publish<ItemSpawnMessage>({text->MessageKey});
}

KillMessage PlayerNotificationHandler::MessageOf(const KillEvent& kill) const
{
    auto typeOf = [watched = WatchedIdentity()](std::uint32_t player) {
        return player == watched ? KillMessage::EntityType::Player : KillMessage::EntityType::Enemy;
    };

    KillMessage message;
    message.Ability = kill.AbilityId.Resource();

    if (auto killer = _players.find(kill.KillerIdentity); kill.KillerIdentity != 0 && killer != _players.end())
    {
        message.KillerType = typeOf(kill.KillerIdentity);
        message.KillerName = killer->second.Name;
    }
    else
        message.KillerName = NameOfKiller(kill.KillerActorId.Resource());

    if (auto victim = _players.find(kill.VictimIdentity); victim != _players.end())
    {
        message.VictimType = typeOf(kill.VictimIdentity);
        message.VictimName = victim->second.Name;
    }
    else
        Lib::Engine::Logging::DebugLogger::LogError(
            "PlayerNotificationHandler", Lib::Engine::Format("Invalid {0} received. Cannot get victim's name: {1}",
                                                             "KillEvent", kill.VictimIdentity));
    return message;
}

std::uint32_t PlayerNotificationHandler::WatchedIdentity() const
{
    auto watched = _entities.FindSingletonEntity(Lib::Engine::ECS::ComponentTypeOf<TagCameraTarget>());
    auto* proxy = _entities.Find<IdentityProxy>(watched);
    return proxy ? proxy->Value : 0;
}

}
