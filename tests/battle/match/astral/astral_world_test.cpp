/*
 * Checks when a fighter comes out of the astral world and how long a newcomer is shielded. Both
 * tests begin a new match for each case of a table and look at the fighter's components before
 * each tick, so that the moment and the length of a state are counted in ticks.
 */
#include "battle/abilities/casting/cooldown_system.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/model/ability_action.h"
#include "battle/match/healing/auto_heal_components.h"
#include "config/scenarios/astral_world_config.h"
#include "engine/ecs/world.h"
#include "engine/loop/clock.h"
#include "server/world/commands_process_system.h"
#include "tests/battle/match/rules_test.h"

#include <algorithm>
#include <vector>

namespace Mechanic::Battle::Staged::Testing
{

using Component::Motion::Status::ImmuneToWeaponDamageStatus;
using Mechanic::Inventory::Model::AbilityActionEnum;

using AstralWorld = RulesTest;

TEST_F(AstralWorld, IsLeftOnceByWishOrByTime)
{
    auto& astral = *Game().AstralWorldConfig;
    int exit = TicksOf(astral.ExitDuration);
    const struct
    {
        // A 5 presses once five ticks have run; an empty list leaves the exit to time alone.
        std::vector<int> PressedAfter;
        int RealAfter;
    } cases[] = {
        {{}, TicksOf(astral.AutoExitTime + 4) + exit - 1}, // the exit counts from the tick that starts it
        {{5}, 5 + exit},
        {{5, 20, 5 + exit + 1}, 5 + exit},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(&c - cases);
        Begin(1);
        auto fighter = World().Deploy(0, Middle);
        float lastAstralSpeed = 0;
        auto& speed = Entities().Get<SpeedMax>(fighter);

        for (int ticks = 0; ticks < c.RealAfter + 5; ++ticks, Run())
        {
            if (std::ranges::count(c.PressedAfter, ticks) > 0)
                World().World.FindSystem<System::CommandsProcessSystem>()->FireAbility(
                    fighter, AbilityActionEnum::ExitAstralWorld, {});
            // If the exit took 30 ticks, a press after 5 would demand the astral world at 0 to 34
            // and the real one at 35 to 39. Later presses must neither prolong the exit nor send
            // him back.
            ASSERT_EQ(Entities().Has<InRealWorld>(fighter), ticks >= c.RealAfter) << ticks;
            ASSERT_NE(Entities().Has<InRealWorld>(fighter), Entities().Has<InAstralWorld>(fighter));
            // The last tick before the change, for in the real world he must be slower.
            if (ticks == c.RealAfter - 1)
                lastAstralSpeed = speed.Value;
        }
        EXPECT_FALSE(Entities().Has<ExitingAstralWorld>(fighter));
        EXPECT_LT(speed.Value, lastAstralSpeed);
        EXPECT_TRUE(World().World.FindSystem<System::CooldownSystem>()->IsUltimateInCoolDown(fighter));
        EXPECT_TRUE(Entities().Has<Impl::Server::Component::AutoHeal::AutoHealCooldownTimer>(fighter));
    }
}

TEST_F(AstralWorld, ShieldsNewcomersForThreeSeconds)
{
    const struct
    {
        // The switch matters to bots only: the human is shielded even with it off.
        bool IsBot, AreBotsShielded;
        double Seconds;
    } cases[] = {{false, false, 3}, {true, true, 3}, {true, false, 0}};
    for (auto& c : cases)
    {
        Scenario().ApplyInitialPlayerEffectToBots = c.AreBotsShielded;
        Begin(c.IsBot ? 0 : 1);
        auto fighter = AddFighter(0);
        Entities().Remove<TagInitializedMaterialPlayer>(fighter);

        int ticks = 0;
        // Counts the shielded ticks over 8 seconds, so a shield that is renewed or doesn't end
        // shows in the sum.
        for (int i = 0; i < TicksOf(8); ++i, Run())
            ticks += Entities().Has<ImmuneToWeaponDamageStatus>(fighter);
        EXPECT_NEAR(ticks * Clock::FixedStep(), c.Seconds, 0.15) << &c - cases;
    }
}

}
