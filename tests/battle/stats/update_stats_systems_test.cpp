/*
 * Checks which bonuses reach a fighter's attack, by giving bare entities different sets of
 * components and running the stats systems for a single step. An entity's components decide what
 * it is taken for: a mob, a boss, a bot or a wearer of equipment. Attack starts at 1 and the
 * modifiers differ in size, so the expected sum shows which of them were added.
 */
#include "battle/stats/update_stats_systems.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/stats/stat_bonus.h"
#include "config/items/item_configs.h"
#include "config/scenarios/scenario_config.h"
#include "engine/ecs/world.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component;
using namespace Mechanic::Battle::Impl::Shared::Component::Stats;
using Mechanic::Battle::Impl::Server::Component::BotIdComponent;

TEST(StatSystems, AddWhatEachKindOfFighterGets)
{
    RegisterBattleComponents();
    Preload::AddTypes<>();
    Preload preload{{
        {"GameConfig.asset", R"({ "$type": "GameConfig" })"},
        {"Bot.asset", R"({ "$type": "BotConfig", "StatsModifier": { "AttackModifier": { "Absolute": 1000 } } })"},
        {"Helmet.asset", R"({ "$type": "HeadItemConfig" })"},
    }};
    // The asset's text gives the helmet no levels, so one is added here, before the systems run,
    // to carry its attack.
    Preload::Resources().FindAtPath<Configs::HeadItemConfig>("Helmet")->Levels.emplace_back().AttackModifier.Absolute =
        100;
    // No preloaded asset has the id 7. Such ids must add nothing, stop nothing and leave no line
    // in the log.
    constexpr ResourceId<Configs::AWearableMetaItemConfig> helmet(1), unknownItem(7);
    constexpr ResourceId<Configs::BotConfig> bot(1), unknownBot(7);

    Configs::ScenarioConfig scenario;
    scenario.MobStatsModifier.AttackModifier.Absolute = 10;
    scenario.BossStatsModifier.AttackModifier.Absolute = 20;
    ECS::World world("stats");
    AddStatsSystems(world, scenario);
    world.SortSystems();

    auto& entities = world.EntityManager();
    // Builds an entity with an attack of 1 and whatever components the case names. It doesn't get
    // TagStatsAreUpdated, so the check for that tag at the end shows that the systems have dealt
    // with the entity, even where its attack stayed 1.
    auto add = [&]<class... T>(const T&... components) {
        auto entity = entities.CreateEntity(ECS::Archetype::Of<StatBonus>());
        entities.Add(entity, Attack{{1, 1, 32767, 0}});
        (entities.Add(entity, components), ...);
        return entity;
    };
    auto wearing = [](auto head, auto primary, auto secondary) {
        Inventory::EquippedItems items{};
        items.Head = {head, 1, {}, {}};
        items.WeaponPrimary = {primary, 1, {}, {}};
        items.WeaponSecondary = {secondary, 1, {}, {}};
        return items;
    };
    using Actor::ActorIdComponent, Actor::TagActorVisibleOnMinimap;
    constexpr ResourceId<Configs::AWearableMetaItemConfig> nothing(0);
    // The boss bonus replaces the mob bonus: 1 + 20 = 21, not 31. Being visible on the minimap
    // makes no boss of an entity without an actor id, so that one keeps 1. The helmet counts once
    // for the head and once as the first weapon, 1 + 100 + 100 = 201, and an unknown item on the
    // head doesn't keep the first weapon from counting.
    std::pair<Entity, int> cases[] = {
        {add(ActorIdComponent{}), 11},
        {add(ActorIdComponent{}, TagActorVisibleOnMinimap{}), 21},
        {add(TagActorVisibleOnMinimap{}), 1},
        {add(TagActorVisibleOnMinimap{}, BotIdComponent{bot}), 1001},
        {add(BotIdComponent{unknownBot}), 1},
        {add(wearing(helmet, helmet, nothing)), 201},
        // the weapon in hand is the second one, which never counts
        {add(wearing(nothing, nothing, helmet)), 1},
        {add(wearing(unknownItem, helmet, nothing)), 101},
    };

    RecordedLog log;
    world.UpdateSimulation();
    for (auto& [entity, attack] : cases)
    {
        EXPECT_EQ(entities.Get<Attack>(entity).Value, attack);
        EXPECT_TRUE(entities.Has<TagStatsAreUpdated>(entity));
    }
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
}
