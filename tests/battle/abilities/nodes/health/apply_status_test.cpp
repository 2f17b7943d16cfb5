/*
 * Plays strings of actions against a node that applies a stun while a contact lasts, and compares
 * the state of the status after each tick with a second string. Contacts are started and finished
 * by hand on the hit node, whose edge leads to the status node. The status itself is found as a
 * holder entity, which is disabled while it waits.
 */
#include "battle/abilities/nodes/health/apply_status.h"

#include "battle/abilities/effects/effect_system.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/status_components.h"
#include "tests/battle/abilities/graph_types.h"
#include "tests/support/effect_battle.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using Component::Motion::Status::ImmuneToStatusesStatus;
using Component::Motion::Status::StatusHolder;
using Component::Motion::Status::StunStatus;

// Each character is a tick: ( and ) begin and end a span, t is a trigger, i and m are the begin and the end of the
// victim's immunity, x ends the effect.
TEST(Statuses, HoldForTheirSpanAndLonger)
{
    AddTypes();
    // An IndependentDuration of 0.2 shows as two ticks, counted from the one in which the span
    // ends: in "(...)..." the end comes at the fifth character and the sixth is the last +.
    // Without it the status is gone in the very tick of the end. Immunity shows a tick late: at i
    // the status still holds, at m it still waits.
    struct
    {
        const char* Settings;
        std::string Actions;
        std::string Expected; // +: the status holds, o: it waits
    } cases[] = {
        {R"("IndependentDuration": 0.2)", "t......", "++....."},
        {R"("IndependentDuration": 0.2)", "(...)...", "++++++.."},
        {R"("IndependentDuration": 0.2)", "t.t.....", "++++...."}, // the second trigger starts it anew
        {R"("IndependentDuration": 0.2)", "(...x...", "++++++.."}, // outlives its effect
        {R"("IndependentDuration": 0.2)", "t(...)..", "+++++++."}, // back on hold
        {"", "(..)...", "+++...."},
        {R"("ShouldApply": false)", "(..)...", "......."},
        // immunity: what is started meanwhile waits, what ends then is over
        {R"("IndependentDuration": 0.2)", "(i(.m(.)..", "++ooo++++."},
        {R"("IndependentDuration": 0.2)", "(.i)....", "+++....."},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Settings + c.Actions);
        std::string settings = c.Settings;
        // The wait node lasts 100 s, far longer than any of the strings, so the effect doesn't run
        // out by itself. The comma is added only with settings, or the JSON would be malformed.
        Preload preload({{"Stun.asset", R"({ "$type": "StunStatusConfig" })"},
                         {"Graph.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
                "wait": { "$type": "WaitNode", "Lifecycle": { "Duration": 100 } }, "hit": { "$type": "HitNode" },
                "stun": { "$type": "ApplyStatus", "ParametrizedStatusConfig": "Preloaded/Stun" )" +
                                             (settings.empty() ? "" : ", " + settings) +
                                             R"( } }, "Edges": [ "start.OnStart -> wait.Start",
                "hit.Contact -> stun.While" ] })"}});
        auto& graph = *Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph");
        EffectBattle battle;
        auto& entities = battle.World.EntityManager();
        auto& effects = *battle.World.FindSystem<System::EffectSystem>();
        auto victim = battle.CreateActor();
        entities.Add(victim, Component::Stats::TagAlive{});
        auto effect = battle.Start(graph);
        battle.Tick();

        // Disabled holders must be included, or a waiting status would read as none.
        ECS::Query holders = entities.MakeQuery().All<StatusHolder<StunStatus>>().IncludeDisabled();
        auto& contact = NodeOf<HitNode>(graph, "hit").Contact;
        std::string states;
        for (char action : c.Actions)
        {
            if (action == 'i')
                entities.Add<ImmuneToStatusesStatus>(victim);
            if (action == 'm')
                entities.Remove<ImmuneToStatusesStatus>(victim);
            // A trigger passes both this and the next condition, so its span starts and finishes
            // within one tick.
            if (action == '(' || action == 't')
                contact.Start(effects.CreateEffectContext(effects, effect), victim);
            if (action == ')' || action == 't')
                contact.Finish(effects.CreateEffectContext(effects, effect), victim);
            if (action == 'x')
                effects.StopEffect(effects.CreateEffectContext(effects, effect));
            battle.Tick();
            // Starting again must not stack a second holder, and FindSingle below counts on there
            // being at most one.
            ASSERT_LE(holders.Count(), 1);
            states += holders.Count() == 0 ? '.' : entities.Has<ECS::Disabled>(holders.FindSingle()) ? 'o' : '+';
        }
        EXPECT_EQ(states, c.Expected);
    }
}

}
