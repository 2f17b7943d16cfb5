/*
 * Keeps drops in a queue sorted by landing time, between their announcement and their life as
 * entities. SpawnLoot fires the client event, queues the drop and notes its loot id under the
 * origin; OnUpdate hands those that are due to the registry. DropItem builds such a drop from an
 * item and passes it on. The event system is fetched in OnCreate, which therefore has to run
 * before the first drop.
 */
#include "battle/match/loot/loot_spawn_system.h"

#include "battle/actors/actor_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/loot/dropped_item.h"
#include "battle/match/loot/loot_position_setter.h"
#include "battle/match/loot/loot_registry.h"
#include "battle/match/loot/loot_spawn_event.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Loot::LootOriginComponent;
using Component::Space::TransformComponent;
using Events::Impl::Server::EventClientImportance;
using Events::Impl::Server::EventComponentSystem;

LootOriginComponent LootSpawnSystem::OriginOf(const ECS::EntityManager& entities, Entity actor)
{
    LootOriginComponent origin{};
    origin.Identity = Component::Identity(Component::Identity::SubjectOf(entities, actor).Id);
    origin.IsBot = entities.Has<Server::Component::BotIdComponent>(actor);
    origin.IsDummy = entities.Has<Server::Component::TagDummy>(actor);
    // An actor without this component leaves ActorConfig at its default.
    if (auto* config = entities.Find<Component::Actor::ActorIdComponent>(actor))
        origin.ActorConfig = config->Value;
    return origin;
}

void LootSpawnSystem::OnCreate() { _events = &Lib::Engine::Deref(World().FindSystem<EventComponentSystem>()); }

void LootSpawnSystem::SpawnLoot(const Server::Loot::LootSpawnData& drop, Entity spawner, bool addConfigDelay)
{
    auto start = EntityManager().Get<TransformComponent>(spawner).Position;
    // No config, or no delay asked for, both end in a null actor and a delay of 0.
    auto* actor = addConfigDelay ? drop.Origin.ActorConfig.Resource() : nullptr;
    float delay = actor ? actor->LootDelay : 0;
    _events->FireEvent(Events::Payload::LootSpawnEvent{drop.LootConfigId, start, drop.Position, drop.Level, delay},
                       drop.Position, EventClientImportance::NotImportant);

    float flight = Configs::GameConfigProvider::Instance().GetGameConfig().GeneralLootConfig.DropFlyingLootDuration;
    // At 100 s, with a flight of 0.5 and a delay of 1, the drop is due at 101.5. The delay counts
    // here too, so that the entity doesn't appear before the flight shown to clients has ended.
    _timers.emplace(Time().Elapsed + flight + delay, drop);

    // Drops with identity 0 aren't noted, as they would all gather under one key. The others are
    // noted at the throw, so GetLootByOrigin also returns loot still in the air.
    if (drop.Origin.Identity.Value != 0)
        _originToLootId[drop.Origin.Identity].push_back(drop.LootConfigId);
}

void LootSpawnSystem::DropItem(Entity fighter, const Server::Loot::DroppedItem& item,
                               const Server::Loot::LootPositionSetter& positions)
{
    auto place = EntityManager().Get<TransformComponent>(fighter).Position;
    // One position asked for gives a vector of one, so front() has an element even if no free
    // ground was found.
    SpawnLoot({.LootConfigId = LootId::GetId(Lib::Engine::Deref(item.ItemConfig).LootConfig()),
               .Position = positions.GetLootDropPositions(1, place).front(),
               .Origin = OriginOf(EntityManager(), fighter),
               .Level = item.Level,
               .Model = item.Model,
               .Color = item.Color},
              fighter, false);
}

std::span<const LootSpawnSystem::LootId> LootSpawnSystem::GetLootByOrigin(Component::Identity originIdentity) const
{
    auto found = _originToLootId.find(originIdentity);
    return found == _originToLootId.end() ? std::span<const LootId>() : found->second;
}

void LootSpawnSystem::OnUpdate()
{
    // The earliest landing is first, so the loop can stop at the first drop that isn't due. A drop
    // due exactly now waits for the next update. It has left the queue before Create runs, and its
    // node lives until the call is over.
    while (!_timers.empty() && Time().Elapsed > _timers.begin()->first)
        _lootRegistry.Create(EntityManager(), _identityFabric, _timers.extract(_timers.begin()).mapped());
}

}
