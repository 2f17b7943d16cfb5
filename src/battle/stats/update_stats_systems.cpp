/*
 * Recounts the stats of entities that lack TagStatsAreUpdated. There is one system per stat, and
 * each of them sums the bonuses from equipment, status, actor and bot into the entity's StatBonus
 * and then writes its stat. UpdateHealthSystem follows the maximum of health, and
 * MarkStatsAsUpdated sets the tag at the end, so an entity rests until something removes the tag
 * again. AddStatsSystems puts them all into a world.
 */
#include "battle/stats/update_stats_systems.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/stats/stat_bonus.h"
#include "battle/stats/stat_table.h"
#include "battle/stats/update_health_system.h"
#include "config/ab/feature_switcher.h"
#include "config/bots/bot_config.h"
#include "config/items/wearable_item_config.h"
#include "config/scenarios/scenario_config.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared
{

namespace System
{

using namespace Component::Stats;
using App::Client::Shared::ABTesting::FeatureSwitcher;
using Component::Actor::ActorIdComponent;
using Component::Actor::TagActorVisibleOnMinimap;
using Component::Inventory::EquippedInventoryItem;
using Component::Inventory::EquippedItems;
using Server::Component::BotIdComponent;

namespace
{

// None also for a number that no asset has: it came from outside, and the other stats must go on.
template <class T>
const T* FindConfig(ResourceId<T> id)
{
    try
    {
        // Only IndexError is turned into null; any other exception passes through.
        return id.Resource();
    }
    catch (const Lib::Engine::IndexError&)
    {
        return nullptr;
    }
}

}

// The scenario's modifiers are read once, here, and stay the same for the life of the system.
AUpdateStatsSystem::AUpdateStatsSystem(Configs::StatType stat, const Configs::ScenarioConfig& scenarioConfig)
    : _stat(RowOf(stat)),
      _mobModifier(scenarioConfig.MobStatsModifier.GetStatModifier(stat)),
      _bossModifier(scenarioConfig.BossStatsModifier.GetStatModifier(stat))
{}

void AUpdateStatsSystem::OnCreate() { _outdated = MakeQuery().All<StatBonus>().None<TagStatsAreUpdated>(); }

void AUpdateStatsSystem::OnUpdate()
{
    // StatBonus is working space that all stat systems share. It is emptied for each stat, or the
    // sums of the previous one would leak in.
    _outdated.ForEach([&](Entity entity, StatBonus& bonus) {
        // The stat is found by its component type at run time. An entity may have some stats and
        // lack others.
        auto* stat = EntityManager().Find(entity, _stat.Component());
        if (!stat)
            return;

        // sums of floats depend on this order
        bonus = {};
        ProcessEquip(entity, bonus);
        ProcessStatus(entity, bonus);
        ProcessActor(entity, bonus);
        ProcessBot(entity, bonus);
        _stat.Update(stat, bonus);
    });
}

// The first weapon counts whichever is in hand.
void AUpdateStatsSystem::ProcessEquip(Entity entity, StatBonus& bonus)
{
    // Having no equipment is normal and adds nothing.
    auto* items = EntityManager().Find<EquippedItems>(entity);
    if (!items)
        return;

    auto add = [&](const EquippedInventoryItem& item) {
        // An item with an unknown config is skipped, and the others still count.
        if (auto* config = FindConfig(item.ItemConfig))
            bonus.AddEquip(config->GetStatsByLevel(item.Level).GetStatModifier(_stat.Stat));
    };
    // A list of pointers, so the items aren't copied. The order of the slots is part of the order
    // of the float sums.
    for (auto* item : {&items->Head, &items->Body, &items->Legs, &items->Ring, &items->Wings, &items->WeaponPrimary})
        add(*item);
    // With the feature off, a secondary weapon may be equipped but gives no bonus.
    if (FeatureSwitcher::AllowTwoWeaponSlots())
        add(items->WeaponSecondary);
}

void AUpdateStatsSystem::ProcessStatus(Entity entity, StatBonus& bonus)
{
    // The component is found by type and comes back untyped. The cast holds because a status that
    // changes a stat begins with its StatModifierStatus. At most one status per stat is found, the
    // one that AStatusSystem chose.
    if (auto* status = EntityManager().Find(entity, _stat.Status()))
        bonus.AddStatus(*static_cast<const Component::Motion::Status::StatModifierStatus*>(status));
}

// Actors that the minimap shows are bosses. Players are no actors.
void AUpdateStatsSystem::ProcessActor(Entity entity, StatBonus& bonus)
{
    // The scenario's modifier goes in through AddStatus, as if it were one more status beside the
    // carried one.
    if (EntityManager().Has<ActorIdComponent>(entity))
        bonus.AddStatus(EntityManager().Has<TagActorVisibleOnMinimap>(entity) ? _bossModifier : _mobModifier);
}

void AUpdateStatsSystem::ProcessBot(Entity entity, StatBonus& bonus)
{
    auto* bot = EntityManager().Find<BotIdComponent>(entity);
    // Covers both an entity that is no bot and a bot whose config is unknown: neither adds
    // anything.
    if (auto* config = bot ? FindConfig(bot->BotConfig) : nullptr)
        bonus.AddStatus(config->StatsModifier.GetStatModifier(_stat.Stat));
}

// The same query as in the stat systems. This must run after all of them, since an entity tagged
// too early would be missed by those still to come.
void MarkStatsAsUpdated::OnCreate() { _outdated = MakeQuery().All<StatBonus>().None<TagStatsAreUpdated>(); }

void MarkStatsAsUpdated::OnUpdate()
{
    // The tag is added after the update rather than inside the loop, which selects by its absence.
    _outdated.ForEach([&](Entity entity, StatBonus&) { PostUpdateCommands().Add<TagStatsAreUpdated>(entity); });
}

}

void AddStatsSystems(ECS::World& world, const Configs::ScenarioConfig& scenarioConfig)
{
    using namespace System;
    using namespace Component::Stats;

    // The fold adds one system for each type in the list, from left to right.
    auto add = [&]<class... TStat>() { (world.AddSystem<UpdateStatsSystem<TStat>>(scenarioConfig), ...); };
    // The lambda has no parameters to deduce the stats from, so they are passed by naming its call
    // operator. A stat missing from this list is never recounted.
    add.
    operator()<Attack, AttackWeapon, CriticalAmount, CriticalChance, Defence, DefenceSkills, DefenceWeapon, HealthMax,
               Leech, Mastery, Resistance, Soak, SpeedMax, VisibilityRadius, VisionRadius, Vulnerability>();
    // Its place after the maximum of health and before the marking comes from its Declare.
    world.AddSystem<UpdateHealthSystem>();
    world.AddSystem<MarkStatsAsUpdated>();
}

}
