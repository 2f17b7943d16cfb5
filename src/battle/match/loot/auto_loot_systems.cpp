#include "battle/match/loot/auto_loot_systems.h"

#include "battle/abilities/casting/casting_system.h"
#include "battle/abilities/casting/cooldown_system.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/factory/create_timer.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/lifetime/timer.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/loot/auto_loot_components.h"
#include "battle/match/loot/ignored_items.h"
#include "battle/match/loot/loot_exchange_system.h"
#include "battle/match/loot/loot_registry.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/ability_type.h"
#include "config/abilities/consumable_config.h"
#include "config/abilities/consumable_family.h"
#include "config/abilities/weapon_config.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_config.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/general_loot_config.h"
#include "config/loot/loot_config.h"
#include "engine/base/checked.h"
#include "engine/ecs/archetype.h"
#include "engine/ecs/world.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;
using namespace Server::Component::Loot;
using Component::Identity;
using Component::Loot::LootComponent;
using Component::Snapshot::TagPlayer;
using Component::Space::TransformComponent;
using Events::Impl::Server::EventClientImportance;
using Events::Impl::Server::EventComponentSystem;
using Events::Payload::AutoLootTimerEvent;
using Lib::Engine::Deref;
using LootTimer = Component::Timer::Timer;

static const Configs::GeneralLootConfig& Rules()
{
    return Configs::GameConfigProvider::Instance().GetGameConfig().GeneralLootConfig;
}

static const Configs::IItemConfig* ItemOf(const LootComponent& loot)
{
    return Deref(loot.ConfigId.Resource()).ItemConfig;
}

static ECS::Query RegisterLoot(ECS::EntityManager& entities, SpatialBucketSystem& buckets)
{
    ECS::Query loot = entities.MakeQuery().All<TransformComponent, LootComponent, Identity>();
    buckets.RegisterGroups({loot});
    return loot;
}

// The buckets are a tick old: they still hold what has just been taken.
static void FindLootInReach(SpatialBucketSystem& buckets, const ECS::Query& loot, Entity player,
                            std::vector<Entity>& found)
{
    found.clear();
    buckets.FindInRadius(loot, player, Rules().CollectingRadius, found,
                         [&](Entity entity) { return loot.Contains(entity); });
}

static void RequestExchange(ECS::EntityManager& entities, Entity player, Identity loot)
{
    Events::Payload::LootExchangeEvent request{
        .LootIdentity = loot.Value, .Actor = player, .IsForceApply = false, .IsManualChoice = false};
    EventComponentSystem::CreateEvent(entities, request, EventClientImportance::NotImportant);
}

static const Configs::WeaponConfig* WeaponOf(const LootComponent& loot)
{
    return dynamic_cast<const Configs::WeaponConfig*>(ItemOf(loot));
}

static bool IsWeaponOfHisClass(const ECS::EntityManager& entities, Entity player, const LootComponent& loot)
{
    auto& playerClass = Deref(entities.Get<Component::Inventory::PlayerClassComponent>(player).Config());
    auto* usual = playerClass.DefaultWeapon.Config();
    auto* weapon = WeaponOf(loot);
    return weapon && usual && weapon->Family == usual->Family;
}

static bool CanCast(CastingSystem& casting, Entity player, const Configs::PowerUpConfig& powerUp)
{
    return casting.CanCast(player, powerUp.AbilityConfig.Config(), Configs::AbilityType::PowerUp);
}

void StartLootTimerSystem::OnCreate()
{
    RequireSingleton<ServerGlobalSettingsComponent>();
    _casting = &Deref(World().FindSystem<CastingSystem>());
    _buckets = &Deref(World().FindSystem<SpatialBucketSystem>());
    _events = &Deref(World().FindSystem<EventComponentSystem>());

    _looting = MakeQuery().All<TagPlayer, AutoLootingComponent, TransformComponent, Identity>();
    _notLooting = MakeQuery()
                      .All<TagPlayer, TransformComponent, Identity, InRealWorld, Component::Inventory::EquippedItems>()
                      .None<TagDead, TagKnockedDown, AutoLootingComponent>();
    _loot = RegisterLoot(EntityManager(), *_buckets);
}

void StartLootTimerSystem::OnUpdate()
{
    _looting.ForEach([&](Entity player, TransformComponent& transform, AutoLootingComponent& looting) {
        if (!MayGoOn(player, transform.Position, looting.AutoLootTimerEntity))
            Abort(player, looting.AutoLootTimerEntity);
    });

    _notLooting.ForEach([&](Entity player, TransformComponent& transform) {
        if (auto loot = FindWantedLoot(player, transform.Position); loot != Entity::Null)
            Start(player, loot);
    });
}

bool StartLootTimerSystem::IsAutoLootNeeded(const LootComponent& loot, Entity player)
{
    auto& entities = EntityManager();
    auto* item = ItemOf(loot);
    if (auto* wearable = dynamic_cast<const Configs::AWearableItemConfig*>(item))
        return entities.Get<Component::Inventory::EquippedItems>(player).IsBetter(wearable, loot.Level) &&
               !IgnoredItems::IsItemIgnored(entities, player, loot.ConfigId, loot.Level);
    if (auto* powerUp = dynamic_cast<const Configs::PowerUpConfig*>(item))
        return powerUp->Has(Configs::PowerUpType::AutoLootable) && CanCast(*_casting, player, *powerUp);
    if (auto* consumable = dynamic_cast<const Configs::ConsumableConfig*>(item))
        return LootExchangeSystem::HasFreeSlotForConsumable(entities, player, *consumable);
    return true;
}

bool StartLootTimerSystem::MayGoOn(Entity player, Vector2 position, Entity timer)
{
    auto& entities = EntityManager();
    if (!entities.Has<TagAlive>(player))
        return false;

    // the timer is gone once it has run out
    auto* identity = entities.Find<Identity>(timer);
    auto loot = identity ? _lootRegistry.Find(identity->Value) : Entity::Null;
    if (loot == Entity::Null)
        return false;

    auto way = entities.Get<TransformComponent>(loot).Position - position;
    float radius = Rules().CollectingRadius;
    return glm::dot(way, way) <= radius * radius && IsAutoLootNeeded(entities.Get<LootComponent>(loot), player);
}

void StartLootTimerSystem::Abort(Entity player, Entity timer)
{
    _events->FireEvent(AutoLootTimerEvent::CreateAbortAutoLootEvent(), player, EventClientImportance::Important);
    EntityManager().DestroyEntity(timer);
    EntityManager().Remove<AutoLootingComponent>(player);
}

Entity StartLootTimerSystem::FindWantedLoot(Entity player, Vector2 position)
{
    auto& entities = EntityManager();
    auto isWanted = [&](Entity loot) {
        return IsAutoLootNeeded(entities.Get<LootComponent>(loot), player) &&
               !LootExchangeSystem::IsBehindObstacle(position, entities.Get<TransformComponent>(loot).Position);
    };
    FindLootInReach(*_buckets, _loot, player, _near);
    auto first = std::ranges::find_if(_near, isWanted);
    if (first == _near.end())
        return Entity::Null;
    if (!WeaponOf(entities.Get<LootComponent>(*first)))
        return *first;

    // Who has lost his weapon wants any, and would then leave his own lying.
    auto own = std::find_if(first, _near.end(), [&](Entity loot) {
        return IsWeaponOfHisClass(entities, player, entities.Get<LootComponent>(loot)) && isWanted(loot);
    });
    return own == _near.end() ? *first : *own;
}

void StartLootTimerSystem::Start(Entity player, Entity loot)
{
    auto& entities = EntityManager();
    auto identity = entities.Get<Identity>(loot);
    _events->FireEvent(AutoLootTimerEvent{identity.Value}, player, EventClientImportance::Important);

    auto timer =
        CreateTimer(entities, ECS::Archetype::Of<TagTimerAutoLootComponent, LootTimer, Identity, LootComponent>(),
                    Rules().AutolootTimerDuration, player);
    entities.Set(timer, identity);
    entities.Set(timer, entities.Get<LootComponent>(loot));
    entities.Add(player, AutoLootingComponent{timer});
}

void FinishLootTimerSystem::OnCreate()
{
    _finished = MakeQuery().All<TagTimerAutoLootComponent, Component::Timer::TagTimerOver, LootTimer, Identity>();
}

void FinishLootTimerSystem::OnUpdate()
{
    _finished.ForEach(
        [&](LootTimer& timer, Identity& loot) { RequestExchange(EntityManager(), timer.TimeWaiter, loot); });
}

void InstantPowerUpsSystem::OnCreate()
{
    RequireSingleton<ServerGlobalSettingsComponent>();
    _casting = &Deref(World().FindSystem<CastingSystem>());
    _cooldowns = &Deref(World().FindSystem<CooldownSystem>());
    _buckets = &Deref(World().FindSystem<SpatialBucketSystem>());

    _players = MakeQuery().All<TagPlayer, TransformComponent, Identity>().None<TagDead, TagKnockedDown>();
    _loot = RegisterLoot(EntityManager(), *_buckets);
}

void InstantPowerUpsSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _players.ForEach([&](Entity player) {
        FindLootInReach(*_buckets, _loot, player, _near);
        for (auto loot : _near)
            if (CanPickupInstantPowerUp(entities.Get<LootComponent>(loot), player))
                RequestExchange(entities, player, entities.Get<Identity>(loot));
    });
}

bool InstantPowerUpsSystem::CanPickupInstantPowerUp(const LootComponent& loot, Entity player)
{
    auto* powerUp = dynamic_cast<const Configs::PowerUpConfig*>(ItemOf(loot));
    if (!powerUp || !powerUp->Has(Configs::PowerUpType::AutoExecuted) || !CanCast(*_casting, player, *powerUp))
        return false;

    // it would be wasted on who has nothing to wait for
    return powerUp->ConsumableFamily != Configs::Consumables::ConsumableFamily::Cooldown ||
           _cooldowns->IsUltimateInCoolDown(player);
}

}
