/*
 * Runs small effects in a battle and checks where they take their aim: moves, pulls, throws and
 * ropes. FilesWith turns a NodeText into asset texts, Preload makes them loadable, Graph finds the
 * config, and a Battle starts it with a second fighter as the aim. The first test writes the aim's
 * place after each tick into one string and compares it with the expected way; the second reads
 * the computed time and height of a throw. A Preload has to exist before Graph is called.
 */
#include "battle/abilities/nodes/motion/move_to_closest_actor_system.h"
#include "battle/abilities/nodes/motion/move_to_goal_system.h"
#include "battle/abilities/nodes/motion/rope_system.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/movement/velocity_systems.h"
#include "engine/scene/layers.h"
#include "tests/support/effect_battle.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <cmath>
#include <map>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using namespace Component;
using Motion::Space::ThrowToGoal;
using Space::TransformComponent;

namespace
{

// The caster stands in the middle and looks north. Who is moved stands north of him and looks east.
class Ways : public testing::Test
{
protected:
    struct Battle : EffectBattle
    {
        Battle()
        {
            World.AddSystem<System::MoveToGoalSystem>();
            World.AddSystem<System::UpdateThrowTimeSystem>();
            World.AddSystem<System::MoveToClosestActorSystem>();
            World.AddSystem<System::RopeSystem>();
            World.AddSystem<System::UpdateDesiredVelocitySystem>();
            World.AddSystem<System::UpdateActualVelocitySystem>();
            World.SortSystems();
            MakeFighter(Caster, {0, 0}, 0);
        }

        void MoveCaster(Vector2 position) { World.EntityManager().Set(Caster, TransformComponent(position, 0)); }

        void MakeFighter(Entity actor, Vector2 position, float rotation)
        {
            auto& entities = World.EntityManager();
            entities.Set(actor, TransformComponent(position, rotation));
            entities.Set(actor, ColliderRadius{0.5f});
            entities.Add(actor, Stats::Health{100});
            entities.Add<Stats::TagAlive>(actor);
            entities.Add(actor, Teams::TeamId{actor.Index});
            // At 5 units per second a walk covers 5 * 0.066 = 0.33 a step, which makes the 2.34,
            // 2.67, 3.00 of an aim freed from its rope.
            entities.Add<Stats::SpeedMax>(actor).Value = 5;
            entities.Add<Movement::ExternalVelocity>(actor);
            entities.Add<Movement::DesiredVelocity>(actor);
            entities.Add<Movement::ActualVelocity>(actor);
            // monsters leave a remnant behind when they are destroyed
            entities.Add<Mob::StateBrainSeekingOfAim>(actor);
            entities.Add(actor, Movement::ActionPermissions{.AllowManualRotate = true,
                                                            .AllowWalk = true,
                                                            .AllowRegularCast = true,
                                                            .AllowInstantConsumableCast = true,
                                                            .AllowUpdateCast = true});
        }
    };

    Ways()
    {
        RegisterBattleComponents();
        Lib::Engine::SetLayerNames({"Default", "ServerCharacters"});
    }

    // A member is built before the constructor's body runs, so these types are registered ahead of
    // the components and layer names above.
    struct GameTypes
    {
        GameTypes() { Preload::AddTypes<>(); }
    } types;
};

// What a node of the effect does to its aim. The caster is the goal, or the one who pulls.
struct NodeText
{
    const char* Type;
    const char* Settings;
};

// Builds the assets of a case. The aim is wired in as the node's target each time, but the
// caster's port depends on the type: Owner for a rope, Goal for moves and throws, and none for
// MoveToClosestActorNode, which finds its actor by itself.
std::map<std::string, std::string> FilesWith(const NodeText& node)
{
    std::string type = node.Type;
    std::string edges = R"("start.OnStart -> node.Start", "aim.AimCharacter -> node.Target")";
    if (type == "RopeNode")
        edges += R"(, "caster.CasterCharacter -> node.Owner")";
    else if (type != "MoveToClosestActorNode")
        edges += R"(, "caster.CasterCharacter -> node.Goal")";
    if (type.ends_with("ThrowToGoalNode"))
        edges += R"(, "aim.AimCharacter -> node.ThrowToGoal.Start", "aim.AimCharacter -> node.VerticalTarget")";
    auto graph = Lib::Engine::Format(R"({{ "$type": "EffectConfig", "Nodes": {{ "start": {{ "$type": "EffectNode" }},
        "caster": {{ "$type": "CasterNode" }}, "aim": {{ "$type": "AimNode" }},
        "node": {{ "$type": "{0}", {1} }} }}, "Edges": [ {2} ] }})",
                                     type, node.Settings, edges);
    return {{"GameConfig.asset", R"({ "$type": "GameConfig", "PlayerConfig": { "Stats": {
                "Min": { "HealthCap": 1 }, "Max": { "HealthCap": 1, "Speed": 10 } } } })"},
            {"Arc.asset", R"({ "$type": "CurveConfig" })"},
            {"Graph.asset", graph}};
}

// how far north, or else how far east and north
std::string TextOf(Vector2 place)
{
    // An east part below 0.005 would print as 0.00, so it is left out: (0, 0.84) gives " 0.84",
    // and (0.66, 0.84) gives " 0.66,0.84".
    return Lib::Engine::Format(std::abs(place.x) < 0.005f ? " {1:F2}" : " {0:F2},{1:F2}", place.x, place.y);
}

Configs::EffectConfig& Graph() { return *Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph"); }

}

// Nodes of 0.2 s make 4 steps of 0.066 s, and 10 units per second are 0.66 in each. The exclamation mark is the
// arrival.
TEST_F(Ways, LeadTheAimStepByStep)
{
    // Takes the goal's place at the first step and keeps to it. With the caster at (1, 0) by then
    // the way is 1.80 long, so 0.66 of it leads from (0, 1.5) to (0.37, 0.95), and the third step
    // is cut short to end on the goal.
    constexpr NodeText move{"MoveToGoalNode", R"("Lifecycle": { "Duration": 0.2 }, "MoveToGoal": { "Speed": 10 })"};
    // Takes aim anew in each step: the second heads from (0.37, 0.95) for (2, 0). It doesn't
    // arrive, as the caster moves 1 a tick against its 0.66.
    constexpr NodeText follow{"MoveToGoalNode", R"("Lifecycle": { "Duration": 0.2 },
        "MoveToGoal": { "Speed": 10, "Mode": "TrackGoalPosition" })"};
    constexpr NodeText pass{"MoveToGoalNode", R"("Lifecycle": { "Duration": 0.2 },
        "MoveToGoal": { "Speed": 10, "Mode": "MoveInDirection" })"};
    // Pulls harder the nearer the friend is: the steps from 2 are 0.16, 0.20, 0.25 and 0.34, all
    // below the 0.66 of MaxSpeed.
    constexpr NodeText magnet{"MoveToClosestActorNode", R"("Lifecycle": { "Duration": 0.2 },
        "MoveToGoal": { "MaxSpeed": 10, "Radius": 3, "Selector": "Friend" })"};
    // Spreads MaxDistance over the duration: 1 unit in 0.2 s is 0.33 a step, so four steps lead
    // from 1.5 to 0.18.
    constexpr NodeText throwInTime{"ThrowToGoalNode", R"("Lifecycle": { "Duration": 0.2 },
        "ThrowToGoal": { "ThrowAnimationCurve": "Preloaded/Arc", "MaxDistance": 1 })"};
    // Flies at its default speed of 10 and stops at the goal: 0.66 twice and then the last 0.18.
    // MaxDistance doesn't shorten the way of 1.5.
    constexpr NodeText throwFast{"RealThrowToGoalNode", R"("Lifecycle": { "Duration": 0.2 },
        "ThrowToGoal": { "ThrowAnimationCurve": "Preloaded/Arc", "MaxDistance": 1 })"};
    // Within its 2 units the rope draws the aim in by ShrinkSpeed, 1 * 0.066 a step, so 1.5
    // becomes 1.43. Beyond them it pulls much harder: 3 becomes 2.34 in one step.
    constexpr NodeText rope{"RopeNode", R"("Rope": { "MaxDistance": 2, "ShrinkSpeed": 1, "Duration": 0.2 })"};

    auto stepAside = [](Battle& battle, Entity, int tick) { battle.MoveCaster({float(tick), 0}); };
    // The node has made one step by then. A move without its goal goes on where the aim looks,
    // east at the same 0.66, while a rope lets go.
    auto vanish = [](Battle& battle, Entity, int tick) {
        if (tick == 2)
            battle.World.EntityManager().DestroyEntity(battle.Caster);
    };
    auto fall = [](Battle& battle, Entity aim, int tick) {
        if (tick == 2)
            battle.World.EntityManager().Add<Stats::TagKnockedDown>(aim);
    };
    // Unlike vanish, this leaves the caster's entity and place and only swaps his tags, so the
    // nodes have to notice the death itself.
    auto casterDies = [](Battle& battle, Entity, int tick) {
        if (tick != 2)
            return;
        battle.World.EntityManager().Remove<Stats::TagAlive>(battle.Caster);
        battle.World.EntityManager().Add<Stats::TagDead>(battle.Caster);
    };
    auto aimVanishes = [](Battle& battle, Entity aim, int tick) {
        if (tick == 2)
            battle.World.EntityManager().DestroyEntity(aim);
    };

    struct
    {
        const char* What;
        NodeText Node;
        // north of the caster
        float Distance;
        // the aim's own will
        Vector2 Walk;
        // A plain function pointer, so the lambdas above can't capture and get what they need as
        // arguments. It is called before the tick of that number; null means that nothing happens
        // on the way.
        void (*Meanwhile)(Battle& battle, Entity aim, int tick);
        const char* Way;
    } cases[] = {
        {"to where the goal was", move, 1.5f, {0, 0}, stepAside, " 0.37,0.95 0.73,0.40 1.00,0.00! 1.00,0.00 1.00,0.00"},
        {"after the goal", follow, 1.5f, {0, 0}, stepAside, " 0.37,0.95 0.94,0.62 1.57,0.43 2.22,0.31 2.22,0.31"},
        {"past the goal", pass, 1.5f, {0, 0}, nullptr, " 0.84 0.18 -0.48 -1.14 -1.14"},
        {"ahead without a goal", move, 1.5f, {0, 0}, vanish, " 0.84 0.66,0.84 1.32,0.84 1.98,0.84 1.98,0.84"},
        {"nowhere after a fall", move, 1.5f, {0, 0}, fall, " 0.84 0.84 0.84 0.84 0.84"},
        {"to the closest friend", magnet, 2, {0, 0}, nullptr, " 1.84 1.64 1.39 1.05 1.05"},
        {"to the closest friend while he lives", magnet, 2, {0, 0}, casterDies, " 1.84 1.84 1.84 1.84 1.84"},
        {"as far as a throw goes", throwInTime, 1.5f, {0, 0}, nullptr, " 1.17 0.84 0.51 0.18 0.18"},
        {"as far as the goal is", throwFast, 1.5f, {0, 0}, nullptr, " 0.84 0.18 0.00! 0.00 0.00"},
        {"back into the rope's reach", rope, 3, {1, 1}, nullptr, " 0.23,2.34 0.38,1.66 0.59,1.83 0.60,1.84 0.83,2.07"},
        {"nearer by the rope", rope, 1.5f, {0, 0}, nullptr, " 1.43 1.37 1.30 1.24 1.24"},
        {"until the aim vanishes", move, 1.5f, {0, 0}, aimVanishes, " 0.84"},
        {"until the aim vanishes", pass, 1.5f, {0, 0}, aimVanishes, " 0.84"},
        {"until the aim vanishes", magnet, 2, {0, 0}, aimVanishes, " 1.84"},
        {"until the aim vanishes", rope, 1.5f, {0, 0}, aimVanishes, " 1.43"},
        {"freely without the other end", rope, 3, {0, 1}, vanish, " 2.34 2.67 3.00 3.33 3.66"},
        {"freely after the fall of the other end", rope, 3, {0, 1}, casterDies, " 2.34 2.67 3.00 3.33 3.66"},
        {"freely where the rope snaps", rope, 17, {0, 1}, nullptr, " 17.33 17.66 17.99 18.32 18.65"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.What);
        Preload preload(FilesWith(c.Node));
        RecordedLog log;
        Battle battle;
        auto& entities = battle.World.EntityManager();
        auto aim = battle.CreateActor();
        battle.MakeFighter(aim, {0, c.Distance}, 1.5707964f);
        battle.Watch(Graph());
        battle.Start(Graph(), aim);
        // Starts the node but doesn't move the aim yet, so the first place written down is the one
        // after one step.
        battle.Tick();
        std::string way;
        for (int tick = 1; tick < 6; ++tick)
        {
            if (c.Meanwhile)
                c.Meanwhile(battle, aim, tick);
            // The will is written anew ahead of each tick. A vanished aim has neither this
            // component nor a place, so both lookups allow for null.
            if (auto* desired = entities.Find<Movement::DesiredVelocity>(aim))
                desired->Value = c.Walk;
            bool arrives = battle.Tick().find("OnReachedGoal") != std::string::npos;
            if (auto* place = entities.Find<TransformComponent>(aim))
                way += TextOf(place->Position);
            if (arrives)
                way += "!";
        }
        EXPECT_EQ(way, c.Way);
        EXPECT_EQ(log.Lines(), std::vector<std::string>());
    }
}

TEST_F(Ways, OfThrowsHaveAnArc)
{
    struct
    {
        const char* Type;
        const char* Settings;
        // Height is 9.8 * Seconds * Seconds / 8, the top of a throw under gravity: 1 s gives
        // 1.225, and 0.5 s gives 0.30625. ThrowToGoalNode keeps its 1 s whatever MaxDistance is.
        // RealThrowToGoalNode divides by its speed of 10: 5 / 10 = 0.5 s, or 2 / 10 = 0.2 s when
        // MaxDistance cuts the way. With the goal on the spot it flies the whole MaxDistance, 20 /
        // 10 = 2 s.
        float Distance, Seconds, Height;
    } cases[] = {
        {"ThrowToGoalNode", "", 5, 1, 1.225f},
        {"ThrowToGoalNode", R"(, "MaxDistance": 2)", 5, 1, 1.225f},
        {"ThrowToGoalNode", R"(, "G": 0)", 5, 1, 0},
        {"RealThrowToGoalNode", "", 5, 0.5f, 0.30625f},
        {"RealThrowToGoalNode", R"(, "MaxDistance": 2)", 5, 0.2f, 0.049f},
        {"RealThrowToGoalNode", R"(, "MaxDistance": 20)", 0, 2, 4.9f},
        {"RealThrowToGoalNode", R"(, "G": 0)", 5, 0.5f, 0},
        // never shorter than a step
        {"RealThrowToGoalNode", R"(, "Speed": 0)", 5, 0.066f, 0.005336f},
        {"RealThrowToGoalNode", R"(, "MaxDistance": 0)", 5, 0.066f, 0.005336f},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(Lib::Engine::Format("{0} {1}", c.Type, c.Settings));
        auto settings =
            Lib::Engine::Format(R"("ThrowToGoal": {{ "ThrowAnimationCurve": "Preloaded/Arc"{0} }})", c.Settings);
        // NodeText only points to the text, so settings has to live until FilesWith has copied it.
        Preload preload(FilesWith({c.Type, settings.c_str()}));
        Battle battle;
        auto aim = battle.CreateActor();
        battle.MakeFighter(aim, {0, c.Distance}, 0);
        battle.Start(Graph(), aim);
        battle.Tick();
        battle.Tick();
        auto& flight = battle.World.EntityManager().Get<ThrowToGoal>(aim);
        EXPECT_NEAR(flight.TimeOfFlight, c.Seconds, 1e-5f);
        EXPECT_NEAR(flight.MaxHeight, c.Height, 1e-5f);
        // One step as a share of the flight: 0.066 / 0.5 = 0.132. In the shortest flights it is 1
        // right away.
        EXPECT_NEAR(flight.ParamT, 0.066f / c.Seconds, 1e-5f);
    }
}

}
