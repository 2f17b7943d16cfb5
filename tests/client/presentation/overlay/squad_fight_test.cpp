#include "client/presentation/panels/attach_stats_system.h"
#include "engine/base/random.h"
#include "engine/scene/scene_search.h"
#include "engine_support/pooling/poolable_object.h"
#include "tests/client/battle/prediction/rehearsal_test.h"

namespace Mechanic::Battle::Impl::Client
{

class SquadFight : public RehearsalTest
{
protected:
    static constexpr auto Me = Rehearsal::Stage::Me;

    // what is out of its pool, by template; fighters keep the sources of their sounds
    static std::map<std::string, int> Taken()
    {
        std::vector<Lib::Engine::Pooling::PoolableObject*> all;
        Lib::Engine::FindAll(all, true);
        std::map<std::string, int> counts;
        for (auto* object : all)
            if (auto& name = object->Node().Name(); object->IsTaken && !name.starts_with("AudioSource"))
                ++counts[name.substr(0, name.find_last_of(' '))];
        return counts;
    }
};

// A fight on a bad line, which breaks in the middle. The sanitizers watch it too.
TEST_F(SquadFight, LeavesNothingOnTheScreen)
{
    Enter({.SquadCapacity = 3});
    Stage->Server.Line->DelaySeconds = 0.05;
    for (auto* mate : {"Mirabel", "Old Oak"})
        Stage->AddFighter(mate, {.Name = mate, .IsTeammate = true}, {mate[0] == 'M' ? -3 : 3, -2});
    for (auto* foe : {"Korvin", "Fenwick", "Thistle"})
        Stage->AddFighter(foe, {.Name = foe}, {0, -100});
    Run(120);
    const auto before = Taken();

    Stage->Server.Line->LossPercent = 15;
    const std::vector<std::string> fighters{Me, "Mirabel", "Old Oak", "Korvin", "Fenwick", "Thistle"};
    Lib::Engine::RandomStream chance(35);
    auto pick = [&](int count) { return chance.Next(0, count); };
    for (int round = 0; round < 60; ++round)
    {
        const auto& who = fighters[pick(6)];
        const auto monster = "monster" + std::to_string(round);
        switch (pick(6))
        {
        case 0:
            Stage->GiveStatus(who, pick(2) ? "Stun" : "Poison", 1.5f);
            break;
        case 1:
            Stage->AddActor(monster, pick(2) ? "Boar" : "Golem", {pick(9) - 4, 4}, true);
            Stage->AddLoot("IronHelmet", {pick(9) - 4, 6});
            break;
        case 2:
            Stage->Move(fighters[3 + pick(3)], {pick(9) - 4, pick(2) ? 3 : -100});
            break;
        default:
            Stage->SetHealth(who, 1);
            Stage->Hurt(who, 100, pick(2));
        }
        if (round == 30)
            Stage->Server.Line->Drop();
        Run(15);
    }

    Stage->Server.Line->LossPercent = 0;
    Stage->Clear();
    for (auto i = 0u; i < fighters.size(); ++i)
    {
        Stage->SetHealth(fighters[i], 1);
        Stage->Move(fighters[i], {3 * i, i < 3 ? -2 : -100});
    }
    Run(600);
    EXPECT_EQ(Taken(), before);
}

}
