#pragma once

#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/model/actor_info.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "engine/ecs/entity_manager.h"

#include <optional>

namespace Mechanic::Battle
{
class IPlayerStateProvider;
}

namespace Mechanic::Battle::Impl::Server
{

class IConsumersHolder;

// Describes the entities of one match for telemetry.
class StatisticsDataProvider final : public IStatisticsDataProvider
{
public:
    StatisticsDataProvider(const ECS::EntityManager& entities, const IConsumersHolder& consumerHolder,
                           const IPlayerStateProvider& playerStateProvider)
        : _entities(entities),
          _consumerHolder(consumerHolder),
          _playerStateProvider(playerStateProvider)
    {}

    ActorInfo GetActorInfo(Entity entity) override;

    // whoever dropped it, also when he is gone by now
    ActorInfo GetLootOriginInfo(const Shared::Component::Loot::LootOriginComponent& origin) const;

private:
    // none for who is no fighter
    std::optional<ActorInfo> DescribeFighter(Shared::Component::Identity identity, bool isBot, bool isDummy) const;

    const ECS::EntityManager& _entities;
    const IConsumersHolder& _consumerHolder;
    const IPlayerStateProvider& _playerStateProvider;
};

}
