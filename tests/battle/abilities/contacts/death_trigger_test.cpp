/*
 * Lets one tick pass for a caster in different states and checks whether it lives, is marked as
 * dead and has its death told.
 */
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "tests/support/effect_battle.h"

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using namespace Component::Stats;

TEST(Fighters, DieWithoutHealth)
{
    RegisterBattleComponents();
    // Health of 0 or less kills, and so does the instant death tag in spite of 9 health. Having
    // won outweighs both. The flag in TagAlive leaves out only the dead tag: the last fighter is
    // no longer alive and its death event is sent all the same.
    struct
    {
        int Health;
        bool IsToDieAtOnce;
        bool HasWon;
        bool SkipsDeadTag;
        bool StaysAlive;
        bool IsDead;
    } cases[] = {
        {1, false, false, false, true, false},  {0, false, false, false, false, true},
        {-5, false, false, false, false, true}, {9, true, false, false, false, true},
        {0, true, true, false, true, false},    {0, false, false, true, false, false},
    };
    for (auto& c : cases)
    {
        // The index of the case, counted from 0, stands in the message of a failed check.
        SCOPED_TRACE(&c - cases);
        EffectBattle battle;
        auto& entities = battle.World.EntityManager();
        entities.Add(battle.Caster, Health{c.Health});
        entities.Add(battle.Caster, TagAlive{c.SkipsDeadTag});
        if (c.IsToDieAtOnce)
            entities.Add<TagInstantDeath>(battle.Caster);
        if (c.HasWon)
            entities.Add<Component::Snapshot::TagBattleWin>(battle.Caster);
        battle.Tick();
        EXPECT_EQ(entities.Has<TagAlive>(battle.Caster), c.StaysAlive);
        EXPECT_EQ(entities.Has<TagDead>(battle.Caster), c.IsDead);
        // One event for a death and none for a survivor, whether or not the dead tag was set.
        ECS::Query deaths = entities.MakeQuery().All<Events::Payload::DeathEvent>();
        EXPECT_EQ(deaths.Count(), c.StaysAlive ? 0 : 1);
    }
}

}
