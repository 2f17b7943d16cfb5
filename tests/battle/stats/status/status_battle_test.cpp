/*
 * Runs a small battle tick by tick and checks when statuses begin, act and end on a fighter. Give
 * makes a holder that ties a status config to the hero, with one shared effect as its source, and
 * Tick feeds in a walking direction and advances the world by one step. Results are read back from
 * the hero's components and from queries for event entities. What is done before a Tick may show
 * in that tick or up to two ticks later, and much of the expected numbers is about that delay.
 */
#include "battle/abilities/effects/lifecycle_system.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/factory/create_fighter.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/world/run_order.h"
#include "battle/foundation/world/world_extensions.h"
#include "battle/movement/action_permissions_system.h"
#include "battle/movement/velocity_systems.h"
#include "battle/stats/status/add_status_systems.h"
#include "battle/stats/status/status_configs.h"
#include "battle/stats/update_stats_systems.h"
#include "config/items/item_configs.h"
#include "config/scenarios/scenario_config.h"
#include "config/stats/player_config.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <functional>

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component;
using namespace Mechanic::Battle::Impl::Shared::Component::Motion::Status;
using namespace Mechanic::Battle::Impl::Shared::Component::Stats;
using Mechanic::Battle::Events::Payload::ActorAttackedEvent;
using Mechanic::Battle::Events::Payload::StatusAppliedEvent;

namespace
{

// A battle with two players, in steps of 0.066 s. Statuses act over time every 0.132 s.
class StatusBattle : public testing::Test
{
protected:
    StatusBattle()
    {
        RegisterBattleComponents();
        CreateEntityNull(world);
        CreateAndAddDefaultCommandBufferSystems(world);
        AddStatsSystems(world, scenario);
        AddStatusSystems(world, identities);
        world.AddSystem<System::LifecycleSystem>();
        world.AddSystem<System::UpdateDesiredVelocitySystem>();
        world.AddSystem<System::UpdateActionPermissionsSystem>();
        world.AddSystem<Events::Impl::Server::EventComponentSystem>();
        world.SetRunOrder(BattleRunOrder());
        // Sorting comes last, once the systems have been added and their run order is set.
        SortAllSystemAndAddTime(world);

        // These values must be set before AddFighter, which builds the fighters from them. The
        // maximum health lies far above the base of 1000, so the helmet's extra 1000 isn't cut
        // off.
        auto& stats = playerConfig.Stats;
        stats.BaseValues.HealthCap = 1000;
        stats.MaxValues.HealthCap = 100000;
        stats.BaseValues.Speed = 5;
        stats.MaxValues.Speed = 20;
        hero = AddFighter();
        enemy = AddFighter();

        // the enemy's effect, which gives the statuses
        effect = entities.CreateEntity();
        // The caster decides whether a status counts as an attack: the enemy's statuses do, the
        // hero's own don't.
        entities.Add<Effect::EffectComponent>(effect).Caster = enemy;
    }

    Entity AddFighter()
    {
        return CreateHumanPlayerSubjectAtPosition(entities, playerConfig, playerConfig.Stats,
                                                  identities.AllocateIdentity(), {3, 4}, 1)
            .Entity;
    }

    // ticks of a status that its effect holds: none
    Entity Give(std::string_view config, int ticks)
    {
        auto& status = *Preload::Resources().FindAtPath<Configs::StatusConfig>(config);
        // The extra 0.0001 s per tick keeps the length from falling just short of a whole tick: 3
        // ticks make 0.1983 s, which is 3.005 steps of 0.066 s.
        auto holder = status.CreateStatusHolder(entities, effect, hero, {}, float(ticks) * 0.0661f);
        // A new holder is paused, so its time has to be started here. With 0 ticks it stays paused
        // and lasts until somebody destroys it.
        entities.Get<Lifecycle::TimelineComponent>(holder).IsPaused = ticks == 0;
        return holder;
    }

    void Tick()
    {
        // The systems turn this direction of length 1 into a velocity in the same component, so it
        // is set anew before each step and Speed reads the result after it.
        entities.Get<Movement::DesiredVelocity>(hero).Value = {0, 1};
        world.UpdateSimulation();
    }

    float Speed() { return glm::length(entities.Get<Movement::DesiredVelocity>(hero).Value); }

    // A member rather than a call in the constructor, because members are built in the order of
    // their declaration: the types have to be known before the preload below reads their names.
    struct GameTypes
    {
        GameTypes() { Preload::AddTypes<>(); }
    } types;
    Preload preload{{
        {"GameConfig.asset", R"({ "$type": "GameConfig", "GeneralConfig": { "RefreshRate": 0.132 } })"},
        {"Helmet.asset", R"({ "$type": "HeadItemConfig" })"},
        {"Stun.asset", R"({ "$type": "StunStatusConfig" })"},
        {"Slow.asset", R"({ "$type": "SpeedMaxStatusConfig", "Operation": "Factor", "Factor": -0.2 })"},
        {"Mud.asset", R"({ "$type": "SpeedMaxStatusConfig", "Operation": "Absolute", "Absolute": -3 })"},
        {"Immunity.asset", R"({ "$type": "ImmuneToStatusesStatusConfig" })"},
        {"Dodge.asset", R"({ "$type": "DodgeStatusConfig" })"},
        {"Poison.asset", R"({ "$type": "DamageStatusConfig",
                              "DamageSettings": { "Amount": 0.5, "ValueChangeType": "Fraction" } })"},
        {"Heal.asset", R"({ "$type": "HealStatusConfig", "HealSettings": { "Amount": 100 } })"},
    }};

    // The systems are handed the scenario and the identities, so both stand before the world and
    // are destroyed after it.
    Configs::ScenarioConfig scenario;
    Configs::PlayerConfig playerConfig;
    IdentityFabric identities{0};
    ECS::World world{"statuses"};
    ECS::EntityManager& entities = world.EntityManager();
    Entity hero, enemy, effect;
};

}

TEST_F(StatusBattle, AStunOfThreeTicksStopsForTwo)
{
    Tick();
    Give("Stun", 3);

    // One row for each tick after the stun is given. The permission changes in the same tick as
    // the status, while the speed follows one tick later: the hero still walks in the first tick
    // and still stands in the third.
    struct
    {
        bool IsStunned, MayWalk;
        float Speed;
    } ticks[] = {
        {true, false, 5},
        {true, false, 0},
        {false, true, 0},
        {false, true, 5},
    };
    for (auto& tick : ticks)
    {
        Tick();
        EXPECT_EQ(entities.Has<StunStatus>(hero), tick.IsStunned) << &tick - ticks + 1;
        EXPECT_EQ(entities.Get<Movement::ActionPermissions>(hero).AllowWalk, tick.MayWalk) << &tick - ticks + 1;
        EXPECT_EQ(Speed(), tick.Speed) << &tick - ticks + 1;
    }
}

TEST_F(StatusBattle, ChangesComeInTheirTicks)
{
    RecordedLog log;
    Entity held = Entity::Null;
    // An action runs just before the tick of its number. The helmet of tick 2 changes nothing yet,
    // because the hero's stats are marked as updated. Once the mark is removed for tick 3 they are
    // worked out again, 1000 + 1000 = 2000, and health rises along with its cap.
    std::map<int, std::function<void()>> actions = {
        {2,
         [&] {
             auto* helmet = Preload::Resources().FindAtPath<Configs::HeadItemConfig>("Helmet");
             helmet->Levels.emplace_back().HealthMaxModifier.Absolute = 1000;
             entities.Get<Inventory::EquippedItems>(hero).Head = {
                 ResourceId<Configs::AWearableMetaItemConfig>::GetId(helmet), 1, {}, {}};
         }},
        {3, [&] { entities.Remove<TagStatsAreUpdated>(hero); }},
        {4,
         [&] {
             // Two modifiers of the same stat don't add up. While both last the slow alone works,
             // 5 * 0.8 = 4, and after it the mud alone, 5 - 3 = 2. The slow is held in ticks 4 to
             // 6 but felt in 6 and 7, as speed lags behind the holder at both ends.
             Give("Slow", 3);
             Give("Mud", 5);
         }},
        {10, [&] { held = Give("Slow", 0); }},
        {12, [&] { Give("Immunity", 3); }},
        {17, [&] { entities.DestroyEntity(held); }},
        {19, [&] { Give("Poison", 20); }},
        {20, [&] { Give("Poison", 20); }},
        {24, [&] { Give("Heal", 20); }},
        {27, [&] { entities.Add<TagKnockedDown>(hero); }},
    };

    ECS::Query attacks = entities.MakeQuery().All<ActorAttackedEvent>();
    ECS::Query applied = entities.MakeQuery().All<StatusAppliedEvent>();
    ECS::Query feedbacks = entities.MakeQuery().All<StatusTarget, Identity>();
    std::string text = "\n";
    Tick();
    // A poison takes 2000 * 0.5 * 0.132 = 132 at a time, reckoned from the cap and not from the
    // health left. It acts in its first tick, again three ticks later and then every second tick:
    // the first poison in 19, 22, 24 and 26, the second in 20, 23 and 25, so nothing is lost in
    // 21. The heal adds 100 * 0.132, cut to 13, in tick 24: 1472 - 132 + 13 = 1353. Being knocked
    // down in tick 27 ends the damage.
    for (int tick = 1; tick <= 28; tick++)
    {
        if (auto action = actions.find(tick); action != actions.end())
            action->second();
        Tick();

        text += Lib::Engine::Format("{0}: speed {1}, health {2}/{3}", tick, Speed(), entities.Get<Health>(hero).Value,
                                    entities.Get<HealthMax>(hero).Value);
        // The slow and the mud of tick 4 make one attack but are applied as two statuses. Immunity
        // in tick 12 and the heal in tick 24 are applied without an attack.
        attacks.ForEach([&](ActorAttackedEvent&) { text += ", attacked"; });
        applied.ForEach([&](StatusAppliedEvent&) { text += ", applied"; });
        // The held slow is #5, disappears under immunity and comes back as #7, since its holder
        // was still there. The second poison has no number of its own: it shares #8, yet does its
        // own damage.
        feedbacks.ForEach([&](Identity& identity) { text += " #" + std::to_string(identity.Value); });
        text += "\n";
    }
    // #n are the entities by which clients see statuses
    EXPECT_EQ(text, R"(
1: speed 5, health 1000/1000
2: speed 5, health 1000/1000
3: speed 5, health 2000/2000
4: speed 5, health 2000/2000, attacked, applied, applied #3 #4
5: speed 5, health 2000/2000 #3 #4
6: speed 4, health 2000/2000 #3 #4
7: speed 4, health 2000/2000 #4
8: speed 2, health 2000/2000 #4
9: speed 2, health 2000/2000
10: speed 5, health 2000/2000, attacked, applied #5
11: speed 5, health 2000/2000 #5
12: speed 4, health 2000/2000, applied #5 #6
13: speed 4, health 2000/2000 #6
14: speed 5, health 2000/2000, attacked #6
15: speed 5, health 2000/2000, applied #7
16: speed 4, health 2000/2000 #7
17: speed 4, health 2000/2000
18: speed 4, health 2000/2000
19: speed 5, health 1868/2000, attacked, applied #8
20: speed 5, health 1736/2000 #8
21: speed 5, health 1736/2000 #8
22: speed 5, health 1604/2000 #8
23: speed 5, health 1472/2000 #8
24: speed 5, health 1353/2000, applied #8 #9
25: speed 5, health 1221/2000 #8 #9
26: speed 5, health 1089/2000 #8 #9
27: speed 5, health 1089/2000
28: speed 5, health 1089/2000
)");
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
}

// Only immunity would end the slow.
TEST_F(StatusBattle, DodgingSuspendsTheStatusesOfOthers)
{
    ECS::Query attacks = entities.MakeQuery().All<ActorAttackedEvent>();
    auto slow = Give("Slow", 20);
    Tick();
    EXPECT_EQ(attacks.Count(), 1);

    Give("Dodge", 2);
    // A dodge of two ticks suspends the slow for one. When the slow returns in the second tick it
    // counts as a new attack.
    for (bool isSlow : {false, true})
    {
        Tick();
        EXPECT_TRUE(entities.Exists(slow));
        EXPECT_EQ(entities.Has<ModifierStatus<SpeedMax>>(hero), isSlow);
        EXPECT_EQ(attacks.Count(), isSlow ? 1 : 0);
    }

    // nobody dodges himself, nor does he attack himself
    entities.Get<Effect::EffectComponent>(effect).Caster = hero;
    Give("Dodge", 2);
    Give("Stun", 2);
    Tick();
    EXPECT_TRUE(entities.Has<StunStatus>(hero));
    EXPECT_EQ(attacks.Count(), 0);
}

TEST_F(StatusBattle, HoldersLastForWholeTicks)
{
    auto& stun = *Preload::Resources().FindAtPath<Configs::StatusConfig>("Stun");
    // A step is 0.066 s, so 1 s makes 15 ticks and 0.2 s makes 3. 3.3 s is just 50 steps, where a
    // small rounding error could cost one. Lengths below a tick and negative ones give 0.
    std::pair<float, int> cases[] = {{1, 15}, {3.3f, 50}, {0.2f, 3}, {0.01f, 0}, {-1, 0}};
    for (auto [seconds, ticks] : cases)
    {
        auto holder = stun.CreateStatusHolder(entities, effect, hero, {}, seconds);
        EXPECT_EQ(entities.Get<Lifecycle::Lifecycle>(holder).UntilFrame, ticks) << seconds;
        EXPECT_TRUE(entities.Get<Lifecycle::TimelineComponent>(holder).IsPaused);
    }
    // Without a target no holder is made.
    EXPECT_EQ(stun.CreateStatusHolder(entities, effect, Entity::Null, {}, 1), Entity::Null);
}

TEST_F(StatusBattle, PortionsOfALargeMonsterStayWithinTheirLimits)
{
    entities.Get<HealthMax>(hero).Value = 150000;
    entities.Get<Health>(hero).Value = 150000;
    DamageStatus poison{};
    poison.DamagePerSec = 0.9f;
    poison.ValueChangeType = ValueChangeType::Fraction;
    // Calls the status directly, without a tick of the world. One portion is limited to 32767, the
    // largest signed 16-bit number, however much health the fraction stands for.
    poison.Update(*world.FindSystem<System::LifecycleSystem>(), hero, 2);
    EXPECT_EQ(entities.Get<Health>(hero).Value, 150000 - 32767);
}

// The others of its type are served all the same.
TEST_F(StatusBattle, AVanishedTargetHarmsNobodyElse)
{
    RecordedLog log;
    // Give works on the hero, so the two change places for a moment. The enemy gets his statuses
    // first, which puts the ones that lose their target ahead of the hero's.
    auto victim = std::exchange(hero, enemy);
    for (auto* config : {"Poison", "Slow"})
        Give(config, 20);
    hero = victim;
    for (auto* config : {"Poison", "Slow"})
        Give(config, 20);
    Tick();
    entities.DestroyEntity(enemy);
    for (int tick = 0; tick < 3; tick++)
        Tick();

    // Four ticks have run, and a poison acts in the first and the fourth: twice 1000 * 0.5 * 0.132
    // = 66. The enemy was also the caster, so the hero's statuses outlive the one who gave them.
    EXPECT_EQ(entities.Get<Health>(hero).Value, 1000 - 2 * 66);
    EXPECT_TRUE(entities.Has<ModifierStatus<SpeedMax>>(hero));
    EXPECT_EQ(ECS::Query(entities.MakeQuery().All<StatusTarget>()).Count(), 2);
    EXPECT_EQ(ECS::Query(entities.MakeQuery().All<StatusHolder<DamageStatus>>()).Count(), 1);
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
}

TEST_F(StatusBattle, PowerReplacesWhatTheConfigSays)
{
    Configs::DamageStatusConfig damage;
    damage.DamageSettings.Amount = 30;
    // For a plain amount the power becomes a multiplier beside the configured 30. For a fraction
    // it takes the place of the amount, and the multiplier stays 1.
    EXPECT_EQ(damage.CreateStatus(2.f).DamagePerSec, 30);
    EXPECT_EQ(damage.CreateStatus(2.f).StatMultiplier, 2);
    damage.DamageSettings.ValueChangeType = ValueChangeType::Fraction;
    EXPECT_EQ(damage.CreateStatus(0.1f).DamagePerSec, 0.1f);
    EXPECT_EQ(damage.CreateStatus(0.1f).StatMultiplier, 1);

    // whether a modifier is an attack depends on the operation's own number
    Configs::SpeedMaxStatusConfig speed;
    speed.Absolute = 10;
    speed.Factor = -0.2f;
    EXPECT_FALSE(speed.IsNegative());
    EXPECT_EQ(speed.CreateStatus(-5.f).Absolute, -5);
    speed.Operation = Configs::StatConfig::ModifierOperation::Factor;
    EXPECT_TRUE(speed.IsNegative());
    // Without a power the configured number is used, and just that of the chosen operation: the 10
    // set for Absolute above is left out.
    EXPECT_EQ(speed.CreateStatus({}).Factor, -0.2f);
    EXPECT_EQ(speed.CreateStatus({}).Absolute, 0);
}
