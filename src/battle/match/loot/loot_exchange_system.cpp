#include "battle/match/loot/loot_exchange_system.h"

#include "battle/abilities/casting/casting_system.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/collision_type.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/model/i_battle_pass_loot_exchange_handler.h"
#include "battle/foundation/model/i_player_notification_sender.h"
#include "battle/foundation/replication/consumers_holder.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/loot/dropped_item.h"
#include "battle/match/loot/ignored_items.h"
#include "battle/match/loot/loot_registry.h"
#include "battle/match/loot/loot_spawn_system.h"
#include "battle/match/statistics/statistics_data_provider.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/ability_type.h"
#include "config/abilities/consumable_config.h"
#include "config/game_config/game_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_color_config.h"
#include "config/items/item_model_config.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "engine/base/checked.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/world.h"
#include "engine/physics2d/collision_scene2d.h"
#include "net/battle/protocol/events/notification_events.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Inventory::ConsumableSlot;
using Component::Inventory::EquippedItems;
using Component::Loot::LootOriginComponent;
using Component::Space::TransformComponent;
using Events::Impl::Server::EventClientImportance;
using Events::Impl::Server::EventComponentSystem;
using Lib::Engine::Deref;

static const Configs::GameConfig& Game() { return Configs::GameConfigProvider::Instance().GetGameConfig(); }

// A stack that has room comes before an empty slot of the family. None where there is neither.
static ConsumableSlot* TryGetFreeSlotForConsumable(const ECS::EntityManager& entities, Entity actor,
                                                   const Configs::ConsumableConfig& consumable)
{
    auto* slots = entities.Find<ECS::Buffer<ConsumableSlot>>(actor);
    if (!slots)
        return nullptr;

    for (auto& slot : *slots)
        if (slot.Count > 0 && slot.Count < consumable.Capacity && slot.ConfigId.Resource() == &consumable)
            return &slot;
    for (auto& slot : *slots)
        if (slot.Count == 0 && slot.ConsumableFamily == consumable.ConsumableFamily)
            return &slot;
    return nullptr;
}

// what the player reads of the exchange
static Api::Protocol::Message::Events::ItemDiffEvent DiffOf(const Component::Loot::LootComponent& loot,
                                                            const Configs::AWearableItemConfig& item,
                                                            const Server::Loot::DroppedItem& dropped)
{
    Api::Protocol::Message::Events::ItemDiffEvent notice;
    notice.LootId = loot.ConfigId;
    notice.Diff.emplace();

    auto* newItem = dynamic_cast<const Configs::AWearableMetaItemConfig*>(&item);
    auto* oldItem = dynamic_cast<const Configs::AWearableMetaItemConfig*>(dropped.ItemConfig);
    if (newItem && oldItem)
        notice.Diff = Game().Items->GetItemDiff(newItem->GetDiff(loot.Level, *oldItem, dropped.Level));
    return notice;
}

bool LootExchangeSystem::HasFreeSlotForConsumable(const ECS::EntityManager& entities, Entity actor,
                                                  const Configs::ConsumableConfig& consumable)
{
    return TryGetFreeSlotForConsumable(entities, actor, consumable) != nullptr;
}

bool LootExchangeSystem::IsBehindObstacle(Vector2 actor, Vector2 loot)
{
    using namespace Component::ShapeData;
    auto obstacles = SkipBlockEnumToLayerConverter::ConvertToLayerMask(ProjectileCollision::StaticObstacles);
    return Lib::Engine::CollisionScene2D::Main().CastRay(actor, loot - actor, glm::distance(actor, loot),
                                                         std::int32_t(obstacles));
}

void LootExchangeSystem::OnCreate()
{
    RequireSingleton<ServerGlobalSettingsComponent>();
    _collectingRadius = Game().GeneralLootConfig.CollectingRadius;
    _casting = &Deref(World().FindSystem<CastingSystem>());
    _lootSpawnSystem = &Deref(World().FindSystem<LootSpawnSystem>());
    _events = &Deref(World().FindSystem<EventComponentSystem>());
    _requests = MakeQuery().All<Request>();
}

void LootExchangeSystem::OnUpdate()
{
    _requests.ForEach([&](Request& request) {
        if (auto loot = _services.Registry.Find(request.LootIdentity); loot != Entity::Null)
            ExchangeLoot(request, loot);
    });
}

void LootExchangeSystem::ExchangeLoot(const Request& request, Entity lootEntity)
{
    auto& entities = EntityManager();
    auto position = entities.Get<TransformComponent>(lootEntity).Position;
    auto loot = entities.Get<LootComponent>(lootEntity);
    if (!IsInReach(request.Actor, position) || !Apply(request, loot))
        return;

    Report(request, lootEntity, loot);
    auto taker = Component::Identity::SubjectOf(entities, request.Actor);
    _events->FireEvent(Events::Payload::LootPickedUpEvent{taker.Id, loot.ConfigId}, position,
                       EventClientImportance::Important);
    _services.Registry.Remove(request.LootIdentity);
    entities.DestroyEntity(lootEntity);
    _services.Consumers.UpdateInventoryByPlayerEntity(request.Actor);
}

bool LootExchangeSystem::IsInReach(Entity actor, Vector2 loot)
{
    auto* transform = EntityManager().Find<TransformComponent>(actor);
    if (!transform || !(glm::distance(transform->Position, loot) < _collectingRadius))
        return false;
    return EntityManager().Has<Server::Component::BotIdComponent>(actor) ||
           !IsBehindObstacle(transform->Position, loot);
}

bool LootExchangeSystem::Apply(const Request& request, const LootComponent& loot)
{
    auto* item = Deref(loot.ConfigId.Resource()).ItemConfig;
    if (auto* wearable = dynamic_cast<const Configs::AWearableItemConfig*>(item))
        return ExchangeLootOfItem(request, loot, *wearable);
    if (auto* consumable = dynamic_cast<const Configs::ConsumableConfig*>(item))
        return AddLootOfConsumable(request.Actor, *consumable);
    if (auto* powerUp = dynamic_cast<const Configs::PowerUpConfig*>(item))
        return _casting->TryStartCasting(request.Actor, powerUp->AbilityConfig.Config(), Configs::AbilityType::PowerUp,
                                         std::nullopt, CastingSystem::NoSlot);
    return false;
}

bool LootExchangeSystem::ExchangeLootOfItem(const Request& request, const LootComponent& loot,
                                            const Configs::AWearableItemConfig& item)
{
    auto& entities = EntityManager();
    auto& worn = entities.Get<EquippedItems>(request.Actor);
    bool isBetter = worn.IsBetter(&item, loot.Level);
    if (!isBetter && !request.IsForceApply)
        return false;

    auto dropped = worn.Replace(&item, loot.Level, loot.Model.Resource(), loot.Color.Resource());
    if (!dropped)
        return false;
    entities.Remove<Component::Stats::TagStatsAreUpdated>(request.Actor);
    _services.Notifications.SendNotificationToPlayer(request.Actor, DiffOf(loot, item, *dropped));

    // what everybody has isn't worth lying around
    if (!dropped->ItemConfig || Configs::ItemsConfig::IsDefaultItem(*dropped->ItemConfig))
        return true;

    _lootSpawnSystem->DropItem(request.Actor, *dropped, _services.Positions);
    // or he would take the better one back at once
    if (!isBetter && request.IsManualChoice)
        IgnoredItems::AddIgnoringItem(entities, request.Actor,
                                      IgnoredItems::LootId::GetId(dropped->ItemConfig->LootConfig()), dropped->Level);
    return true;
}

bool LootExchangeSystem::AddLootOfConsumable(Entity actor, const Configs::ConsumableConfig& consumable)
{
    auto* slot = TryGetFreeSlotForConsumable(EntityManager(), actor, consumable);
    if (!slot)
        return false;
    slot->ConfigId = ResourceId<Configs::ConsumableConfig>::GetId(&consumable);
    ++slot->Count;
    return true;
}

void LootExchangeSystem::Report(const Request& request, Entity lootEntity, const LootComponent& loot)
{
    // loot that was placed has none
    auto* origin = EntityManager().Find<LootOriginComponent>(lootEntity);
    auto& data = _services.StatisticsData;
    _services.Statistics.LootCollected(data.GetActorInfo(request.Actor), loot.ConfigId, !request.IsForceApply,
                                       data.GetLootOriginInfo(origin ? *origin : LootOriginComponent{}));
    _services.BattlePass.HandleLootCollect(request.Actor, lootEntity, loot);
}

}
