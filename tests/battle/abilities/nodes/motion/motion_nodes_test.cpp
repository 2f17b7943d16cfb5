/*
 * Tests the nodes that move, turn or resize a target over time. A small node made for the test
 * hands the effect's aim to the motion's Target port, so whatever aim the battle is started with
 * gets moved. The first test compares the aim's components after the motion has run out, and the
 * second runs the nodes with no target to act on.
 */
#include "battle/abilities/nodes/motion/motion_nodes.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/status_components.h"
#include "tests/support/effect_battle.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <array>
#include <map>
#include <numbers>
#include <string>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using Component::Motion::Status::DodgeStatus;
using Component::Movement::ExternalVelocity;
using Component::ShapeData::CircleShapeData;
using Component::ShapeData::RingSegmentShapeData;
using Component::Space::TransformComponent;

namespace
{

// Takes the effect's aim for a shape.
class AimedShapeNode final : public NodeConfig
{
public:
    EntityOutputPort Shape = Exposes<TransformComponent, CircleShapeData, RingSegmentShapeData>;

    void OnEnable() override
    {
        // Looked up in the context whenever the port is read, so an effect started without an aim
        // yields a null target.
        Shape.Bind([](const EffectContext& context) { return context.EffectComponent.Aim; });
    }

    static void Describe(Lib::Engine::TypeBuilder<AimedShapeNode>& type) { type.Define<NodeConfig>({FIELD(Shape)}); }
};

// The motion text begins with the quoted type name and may carry further settings. Without a
// target the edge to it is left out, so the port stays unconnected.
std::map<std::string, std::string> FilesWith(const std::string& motion, bool hasTarget = true)
{
    return {{"Wave.asset", R"({ "$type": "CurveConfig" })"},
            {"Graph.asset",
             R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
        "aim": { "$type": "AimedShapeNode" }, "motion": { "Lifecycle": { "Duration": 0.2 }, "$type": )" +
                 motion + R"( } }, "Edges": [ "start.OnStart -> motion.Start")" +
                 (hasTarget ? R"(, "aim.Shape -> motion.Target" ] })" : " ] }")}};
}

}

// All run for 3 ticks, so they make 4 steps.
TEST(MotionNodes, MoveTurnAndResizeTheirTarget)
{
    Preload::AddTypes<AimedShapeNode>();
    RegisterBattleComponents();
    // The aim faces along x, so ahead is +x and its right-hand side is -y. That is why an angle of
    // 90 degrees leads to -2.64 on y.
    constexpr float right = std::numbers::pi_v<float> / 2;
    // A speed of 10 covers 0.66 in a tick of 0.066 s, so four steps make 2.64. The wave is read at
    // 4 * 0.066 * 0.9469697 = 0.25, its top, and an amplitude of -2 to the side gives +2 on y.
    // Dodging stops the move but not the rotation.
    struct
    {
        const char* Node;
        bool Dodges;
        // way to the right and ahead, rotation, radius, inner and outer radius
        std::array<float, 6> End;
    } cases[] = {
        {R"("MoveNode", "Move": { "Speed": 10 })", false, {2.64f, 0, right, 1, 2, 3}},
        {R"("MoveNode", "Move": { "Speed": 10, "AngleDegrees": 90 })", false, {0, -2.64f, right, 1, 2, 3}},
        {R"("MoveNode", "Move": { "Speed": 10 })", true, {0, 0, right, 1, 2, 3}},
        // the curve is a wave whose top is at a quarter
        {R"("MoveLaterallyNode", "Move": { "Curve": "Preloaded/Wave", "Amplitude": -2, "TimeScale": 0.9469697 })",
         false,
         {0, 2, right, 1, 2, 3}},
        {R"("RotateToGoalNode", "Rotate": { "Goal": 180 })", true, {0, 0, 2 * right, 1, 2, 3}},
        {R"("AnimateRadiusNode", "AnimateRadius": { "Goal": 7 })", false, {0, 0, right, 7, 2, 3}},
        {R"("AnimateInnerRadiusNode", "AnimateRadius": { "Goal": 0 })", false, {0, 0, right, 1, 0, 3}},
        {R"("AnimateOuterRadiusNode", "AnimateRadius": { "Goal": 9 })", false, {0, 0, right, 1, 2, 9}},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Node);
        Preload preload(FilesWith(c.Node));
        RecordedLog log;
        EffectBattle battle;
        auto& entities = battle.World.EntityManager();
        entities.Add<Component::Stats::TagAlive>(battle.Caster);
        auto aim = battle.CreateActor();
        // These start values show up in the expected ends wherever a case leaves a component
        // alone: radius 1, ring from 2 to 3, rotation to the right.
        entities.Set(aim, TransformComponent({0, 0}, right));
        entities.Add(aim, ExternalVelocity{});
        entities.Add(aim, CircleShapeData{.Radius = 1, .TriggeredBy = {}});
        entities.Add(aim, RingSegmentShapeData{.TriggeredBy = {}, .Angle = 90, .MinRadius = 2, .MaxRadius = 3});
        entities.Add(aim, Component::Stats::Health{100});
        entities.Add<Component::Stats::TagAlive>(aim);
        if (c.Dodges)
            entities.Add<DodgeStatus>(aim);

        battle.Start(*Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph"), aim);
        // More ticks than the motion needs, so the end values also have to stay put after it is
        // over.
        for (int tick = 0; tick < 10; ++tick)
            battle.Tick();

        // The velocities of the steps add up in this component during the test: four times 10 is
        // 40, and 40 * 0.066 is the 2.64 expected.
        auto way = entities.Get<ExternalVelocity>(aim).Value * 0.066f;
        auto& ring = entities.Get<RingSegmentShapeData>(aim);
        std::array<float, 6> end{way.x,
                                 way.y,
                                 entities.Get<TransformComponent>(aim).Rotation,
                                 entities.Get<CircleShapeData>(aim).Radius,
                                 ring.MinRadius,
                                 ring.MaxRadius};
        for (std::size_t i = 0; i < end.size(); ++i)
            EXPECT_NEAR(end[i], c.End[i], 1e-3f) << i;
        EXPECT_EQ(log.Lines(), std::vector<std::string>());
    }
}

TEST(MotionNodes, MoveNobodyWithoutATarget)
{
    Preload::AddTypes<AimedShapeNode>();
    RegisterBattleComponents();
    struct
    {
        const char* Node;
        bool HasTarget; // in the graph; in the battle nobody has one
    } cases[] = {
        {R"("MoveNode")", true},
        {R"("MoveLaterallyNode")", true},
        {R"("AnimateRadiusNode")", true},
        {R"("AnimateRadiusNode")", false},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Node);
        Preload preload(FilesWith(c.Node, c.HasTarget));
        RecordedLog log;
        EffectBattle battle;
        // Started without an aim, so even a connected Target port has nobody to give.
        battle.Start(*Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph"));
        for (int tick = 0; tick < 10; ++tick)
            battle.Tick();
        // A connected port that yields nobody is passed over silently; only the unconnected one is
        // logged, and just once in spite of the ten ticks.
        EXPECT_EQ(log.Lines().size(), c.HasTarget ? 0u : 1u);
        for (auto& line : log.Lines())
            EXPECT_NE(line.find("null target"), std::string::npos) << line;
        // Having no target must not keep the effect or its nodes alive.
        EXPECT_EQ(battle.EntityCount(), 0);
    }
}

}
