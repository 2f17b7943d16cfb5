#include "battle/stats/damage_calculator.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "config/scenarios/scenario_config.h"
#include "engine/base/random.h"
#include "engine/ecs/command_buffer.h"
#include "engine/ecs/system_environment.h"
#include "tests/support/preload.h"

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component::Stats;
using Mechanic::Battle::Impl::Server::Component::BotIdComponent;
using Mechanic::Battle::Impl::Shared::Component::Snapshot::TagPlayer;
using Mechanic::Battle::Impl::Shared::Configs::ScenarioConfig;

namespace
{

class Damage : public testing::Test, protected ECS::ISystemEnvironment
{
protected:
    Damage() { RegisterBattleComponents(); }

    ECS::EntityManager& EntityManager() override { return entities; }
    ECS::CommandBuffer& PostUpdateCommands() override { return commands; }

    template <class TStat>
    void Give(Entity entity, decltype(TStat::Value) value)
    {
        entities.Add<TStat>(entity).Value = value;
    }

    int Strike(const DamageCalculator::Hit& hit)
    {
        const auto damage = DamageCalculator::ActualizeAmountByDamageType(*this, caster, subject, hit);
        gotCrit = damage.IsCrit;
        return damage.Amount;
    }

    ECS::EntityManager entities;
    ECS::CommandBuffer commands{entities};
    Entity caster = entities.CreateEntity();
    Entity subject = entities.CreateEntity();
    bool gotCrit = false;
};

}

TEST_F(Damage, DependsOnTheStatsOfBothSides)
{
    const DamageCalculator::Hit pastArmour{.Amount = 100, .ApplyDefense = false, .ApplySoak = false};
    struct
    {
        const char* What;
        DamageCalculator::Hit Hit;
        std::int16_t Attack, Defence, DefenceSkills, DefenceWeapon;
        float AttackWeapon, CriticalChance, CriticalAmount, Soak, Vulnerability;
        int Expected;
    } cases[] = {
        {"attack beats defence", {100}, 50, 30, 0, 0, 1, 0, 0, 0, 1, 120},
        {"defence beats attack", {100}, 30, 50, 0, 0, 1, 0, 0, 0, 1, 80},
        {"attack plays no part", {100, 0}, 80, 50, 0, 0, 1, 0, 0, 0, 1, 50},
        {"all of it", {100, 0.5f}, 60, 20, 0, 0, 1, 2, 2, 0.25f, 1.2f, 216},
        {"cut off", {25, 1.5f}, 12, 5, 0, 0, 1, 2, 1.5f, 0.1f, 1, 47},
        {"never below 0", {10}, 0, 40, 0, 0, 1, 0, 0, 0, 1, 0},
        {"against skills", {100}, 0, 10, 20, 40, 3, 0, 0, 0, 1, 70},
        {"against weapons", {.Amount = 100, .Weapon = true}, 0, 10, 20, 40, 3, 0, 0, 0, 1, 250},
        {"defence doesn't count", pastArmour, 0, 10, 20, 40, 3, 0, 0, 0.5f, 1, 100},
        {"crits don't count", {.Amount = 100, .CanUseCrit = false}, 0, 0, 0, 0, 1, 2, 5, 0, 1, 100},
        {"a critical amount of 0 is none", {100}, 0, 0, 0, 0, 1, 2, 0, 0, 1, 100},
        {"two strong defences add up", {1000}, 0, 30000, 30000, 0, 1, 0, 0, 0, 1, 0},
        {"the most that there is", {30000}, 30000, 0, 0, 0, 1, 0, 0, 0, 1, 32767},
    };
    for (auto& c : cases)
    {
        Give<Attack>(caster, c.Attack);
        Give<AttackWeapon>(caster, c.AttackWeapon);
        Give<CriticalChance>(caster, c.CriticalChance);
        Give<CriticalAmount>(caster, c.CriticalAmount);
        Give<Defence>(subject, c.Defence);
        Give<DefenceSkills>(subject, c.DefenceSkills);
        Give<DefenceWeapon>(subject, c.DefenceWeapon);
        Give<Soak>(subject, c.Soak);
        Give<Vulnerability>(subject, c.Vulnerability);
        EXPECT_EQ(Strike(c.Hit), c.Expected) << c.What;
        EXPECT_EQ(gotCrit, c.Hit.CanUseCrit && c.CriticalChance > 0 && c.CriticalAmount > 0) << c.What;
    }
}

TEST_F(Damage, CritsAreAsFrequentAsTheirChance)
{
    EXPECT_EQ(Strike({10}), 10) << "without any stat";

    Lib::Engine::Random::Reseed(1);
    Give<CriticalChance>(caster, 0.25f);
    Give<CriticalAmount>(caster, 2);
    int crits = 0;
    for (int i = 0; i < 1000; i++)
    {
        EXPECT_EQ(Strike({10}), gotCrit ? 20 : 10);
        crits += gotCrit;
    }
    EXPECT_NEAR(crits, 250, 40);
}

TEST_F(Damage, ScenariosWeakenBotsAgainstHumansOnly)
{
    Preload::AddTypes<>();
    Preload preload(
        {{"Scenario.asset",
          R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig", "BotsToPlayersDamageMultiplier": 0.5 })"}});
    auto* scenario = Preload::Resources().FindAtPath<ScenarioConfig>("Scenario");
    entities.Add(entities.CreateEntity(), ResourceId<ScenarioConfig>::GetId(scenario));

    struct
    {
        bool IsCasterBot, IsSubjectPlayer, IsSubjectBot;
        int Expected;
    } cases[] = {
        {true, true, false, 60},
        {true, true, true, 121},
        {false, true, false, 121},
        {true, false, false, 121},
    };
    for (auto& c : cases)
    {
        caster = entities.CreateEntity();
        subject = entities.CreateEntity();
        if (c.IsCasterBot)
            entities.Add<BotIdComponent>(caster);
        if (c.IsSubjectPlayer)
            entities.Add<TagPlayer>(subject);
        if (c.IsSubjectBot)
            entities.Add<BotIdComponent>(subject);
        EXPECT_EQ(Strike({121}), c.Expected) << c.IsCasterBot << c.IsSubjectPlayer << c.IsSubjectBot;
    }
}
