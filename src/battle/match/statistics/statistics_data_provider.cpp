#include "battle/match/statistics/statistics_data_provider.h"

#include "battle/actors/actor_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/model/i_player_state_holder.h"
#include "battle/foundation/replication/consumers_holder.h"
#include "engine/base/guid.h"

namespace Mechanic::Battle::Impl::Server
{

using Shared::Component::Identity;

ActorInfo StatisticsDataProvider::GetActorInfo(Entity entity)
{
    if (auto* identity = _entities.Find<Identity>(entity))
    {
        if (auto fighter = DescribeFighter(*identity, _entities.Has<Component::BotIdComponent>(entity),
                                           _entities.Has<Component::TagDummy>(entity)))
            return *fighter;
        if (auto* actor = _entities.Find<Shared::Component::Actor::ActorIdComponent>(entity))
            return ActorInfo::NonPlayerActor(actor->Value.Resource(), *identity);
    }
    return _entities.Has<Shared::Component::DeathZone::DeathZone>(entity) ? ActorInfo::DeathZone()
                                                                          : ActorInfo::Unknown();
}

ActorInfo StatisticsDataProvider::GetLootOriginInfo(const Shared::Component::Loot::LootOriginComponent& origin) const
{
    if (origin.Identity.Value == 0)
        return ActorInfo::Unknown();
    if (auto fighter = DescribeFighter(origin.Identity, origin.IsBot, origin.IsDummy))
        return *fighter;
    if (origin.ActorConfig.IsEmpty())
        return ActorInfo::Unknown();
    return ActorInfo::NonPlayerActor(origin.ActorConfig.Resource(), origin.Identity);
}

std::optional<ActorInfo> StatisticsDataProvider::DescribeFighter(Identity identity, bool isBot, bool isDummy) const
{
    if (isBot)
        return ActorInfo::BotPlayer(identity);
    if (isDummy)
        return ActorInfo::DummyPlayer(identity);

    auto playerId = _consumerHolder.GetPlayerId(identity.Value);
    if (playerId == Lib::Engine::Guid())
        return {};
    return ActorInfo::HumanPlayer(playerId, _playerStateProvider.IsDeveloper(playerId),
                                  _playerStateProvider.GetPlayerFlags(playerId));
}

}
