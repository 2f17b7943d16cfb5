/*
 * Runs effects with a single shape node and checks when fighters are hit, which places are covered
 * and what size the visuals are told. FilesWith writes the graph around a given shape, Preload
 * loads it, and a CollisionBattle starts and ticks it. Hits are read from the returned trace or
 * from the collision events, sizes from the node's ScalerData port and from the casting spoiler,
 * both turned into words by the Text overloads.
 */
#include "battle/abilities/nodes/shapes/shape_nodes.h"

#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/nodes/views/i_casting_spoiler_node.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/events/collision_payloads.h"
#include "tests/battle/abilities/contacts/collision_battle.h"
#include "tests/support/preload.h"

#include <gtest/gtest.h>

#include <numbers>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using Component::Space::TransformComponent;

namespace
{

// An effect with one shape, which lasts for 3 ticks.
class ShapeNodes : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        Preload::AddTypes<>();
        RegisterBattleComponents();
    }

    // The shape is put behind the $type key, so it begins with the quoted type name and may go on
    // with fields; moreEdges begins with a comma. The grow node stays idle unless such an edge
    // starts it.
    static std::map<std::string, std::string> FilesWith(const std::string& shape, const std::string& moreEdges = "")
    {
        return {{"Ability.asset", R"({ "$type": "AbilityConfig", "_effect": "Preloaded/Graph" })"},
                {"Graph.asset",
                 R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
                      "shape": { "Lifecycle": { "Duration": 0.2 }, "$type": )" +
                     shape + R"( },
                      "grow": { "$type": "AnimateRadiusNode", "Lifecycle": { "Duration": 2 },
                        "AnimateRadius": { "Goal": 5 } },
                      "spoiler": { "$type": "UniversalCastingSpoilerNode" } },
                    "Edges": [ "start.OnStart -> shape.Start", "shape.ScalerData -> spoiler.Shape")" +
                     moreEdges + " ] }"}};
    }

    static Configs::EffectConfig& Graph() { return *Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph"); }
};

}

TEST_F(ShapeNodes, HitFromTheTickAfterTheirStart)
{
    Preload preload(FilesWith(R"("CircleShapeNode")"));
    CollisionBattle battle;
    battle.AddFighter({0, 1});
    auto late = battle.AddFighter({0, 9}), tooLate = battle.AddFighter({0, 9});
    battle.Tick();

    battle.Watch(Graph());
    battle.Start(Graph());
    std::vector<std::string> trace;
    // Tick 0 only starts the shape, and the fighter at (0, 1) is hit in tick 1. Late steps in
    // before tick 3 and is hit in tick 4, the shape's last; tooLate steps in before tick 4 and
    // could be found in tick 5, when the shape is gone.
    for (int tick = 0; tick < 7; ++tick)
    {
        // they are found from the next tick on
        if (tick == 3)
            battle.Entities.Set(late, TransformComponent({0, 1}, 0));
        if (tick == 4)
            battle.Entities.Set(tooLate, TransformComponent({0, 1}, 0));
        trace.push_back(battle.Tick());
    }
    // Dps follows one tick after the first hit. The two ends belong to the first fighter and to
    // late, whose contacts last until the shape is gone.
    EXPECT_EQ(trace, (std::vector<std::string>{
                         " start.OnStart shape.OnStart",
                         " shape.WhileInContact shape.OneShot",
                         " shape.Dps",
                         "",
                         " shape.WhileInContact shape.OneShot shape.OnGracefulDestroy shape.OnAnyDestroy",
                         " end:shape.WhileInContact end:shape.WhileInContact",
                         "",
                     }));
    EXPECT_EQ(battle.EntityCount(), 0);
}

TEST_F(ShapeNodes, CoverTheirArea)
{
    struct
    {
        // A LocalPosition of [0, 4] means 4 ahead, here the point (4, 0). The circle of radius 2
        // there touches A, B, C and F. With the limit on, only A remains, though B is just 0.3
        // from the centre; MaxContactsCount alone limits nothing.
        const char* Shape;
        // The fighters hit, lettered A to H in the order they are added below. Touching is enough:
        // with a length of 4, B at 4.3 is hit because its edge is at 3.9, and C at 4.5 is not,
        // with its edge at 4.1. The rectangle begins at the caster, so D at -0.3 still reaches
        // into it and E at -0.5 doesn't.
        const char* Hits;
    } cases[] = {
        {R"("RectShapeNode", "Shape": { "Width": 2, "Height": 4 })", "ABDF"},
        {R"("RectShapeNode")", "AD"},
        {R"("CircleShapeNode")", "ADEF"},
        {R"("RingSegmentShapeNode", "Shape": { "InnerRadius": 1, "OuterRadius": 4 })", "ABFG"},
        {R"("RingSegmentShapeNode", "Shape": { "AngleDegrees": 360, "OuterRadius": 3 })", "ADEFGH"},
        {R"("ForceFieldNode", "Shape": { "OuterRadius": 3 })", "AFGH"},
        {R"("ProjectileNode")", "DE"},
        // not the one nearest to itself
        {R"("CircleShapeNode", "Transform": { "LocalPosition": [0, 4] },
            "ShapeCommon": { "LimitContactsCount": true })",
         "A"},
        {R"("CircleShapeNode", "Transform": { "LocalPosition": [0, 4] }, "ShapeCommon": { "MaxContactsCount": 1 })",
         "ABCF"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Shape);
        Preload preload(FilesWith(c.Shape));
        CollisionBattle battle;
        // facing east; fighters have a radius of 0.4
        battle.Entities.Set(battle.Caster, TransformComponent({0, 0}, std::numbers::pi_v<float> / 2));
        for (Vector2 position : std::initializer_list<Vector2>{
                 {2, 0}, {4.3f, 0}, {4.5f, 0}, {-0.3f, 0}, {-0.5f, 0}, {2, 1.3f}, {2, 1.5f}, {0, -3}})
            battle.AddFighter(position);
        battle.Tick();

        battle.Start(Graph());
        battle.Tick();
        battle.Tick();
        std::string hits;
        ECS::Query events = battle.Entities.MakeQuery().All<Events::Payload::OneShotCollisionEvent>();
        events.ForEach([&](Events::Payload::OneShotCollisionEvent& event) { hits += battle.NameOf(event.Target); });
        // The query promises no order of the events, so the letters are sorted before they are
        // compared.
        std::ranges::sort(hits);
        EXPECT_EQ(hits, c.Hits);
    }
}

namespace
{

// Each alternative of the two variants visited below needs an overload, or std::visit doesn't
// compile. They stand above the test because its lambda finds them by ordinary lookup, which sees
// only earlier declarations.
std::string Text(std::monostate) { return "none"; }

std::string Text(const Component::ScalerData::CircleVfxScalerData& size)
{
    return Lib::Engine::Format("from {0} to {1} in {2}", size.StartRadius, size.EndRadius, size.AnimationDuration);
}
std::string Text(const Component::ScalerData::RectVfxScalerData& size)
{
    return Lib::Engine::Format("{0} x {1}", size.Width, size.Height);
}
std::string Text(const Component::ScalerData::RingSegmentVfxScalerData& size)
{
    return Lib::Engine::Format("{0} degrees, {1} to {2}", size.Angle, size.MinRadius, size.MaxRadius);
}
std::string Text(const Component::ScalerData::ProjectileVfxScalerData& size)
{
    return Lib::Engine::Format("{0}", size.Radius);
}

std::string Text(const Configs::CastingSpoilerCircle& spoiler) { return Lib::Engine::Format("{0}", spoiler.Radius); }
std::string Text(const Configs::CastingSpoilerBox& spoiler)
{
    return Lib::Engine::Format("{0} x {1}", spoiler.Width, spoiler.Height);
}
std::string Text(const Configs::CastingSpoilerRingSegment& spoiler)
{
    return Lib::Engine::Format("{0} degrees, {1} to {2}", spoiler.Angle, spoiler.MinRadius, spoiler.MaxRadius);
}

}

TEST_F(ShapeNodes, TellTheirSize)
{
    struct
    {
        const char* Shape;
        const char* MoreEdges;
        // Growth belongs to the running effect: once grow is started the circle tells 2 to 5 in 2
        // s, while its spoiler stays at the starting 2.
        const char* Size;
        // as the ground shows it before anybody casts
        const char* Spoiler;
    } cases[] = {
        {R"("CircleShapeNode", "Shape": { "CircleRadius": 3 })", "", "from 3 to 3 in 0", "3"},
        {R"("CircleShapeNode")", R"(, "shape.OnStart -> grow.Start")", "from 2 to 5 in 2", "2"},
        {R"("RectShapeNode")", "", "1 x 2", "1 x 2"},
        {R"("RingSegmentShapeNode")", "", "90 degrees, 0 to 2", "90 degrees, 0 to 2"},
        {R"("ForceFieldNode")", "", "360 degrees, 1.5 to 2", "none"},
        {R"("ProjectileNode")", "", "0.5", "0.5"},
    };
    auto text = [](const auto& value) { return Text(value); };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Shape);
        Preload preload(FilesWith(c.Shape, c.MoreEdges));
        CollisionBattle battle;
        auto effect = battle.Start(Graph());
        battle.Tick();

        auto& effects = *battle.World.FindSystem<System::EffectSystem>();
        auto& sizes =
            dynamic_cast<DataOutputPort<IVfxScalerData>&>(*Graph().Nodes.At("shape")->FindOutput("ScalerData"));
        EXPECT_EQ(std::visit(text, sizes.GetValue(effects.CreateEffectContext(effects, effect))), c.Size);

        auto& ability = *Preload::Resources().FindAtPath<Configs::AbilityConfig>("Ability");
        auto& spoiler = dynamic_cast<ICastingSpoilerNode&>(*Graph().Nodes.At("spoiler"));
        // This context is made from the ability instead of the running effect, as a spoiler is
        // shown before the cast.
        EXPECT_EQ(std::visit(text, spoiler.GetCastingSpoiler(EffectContext::CreateFake(effects, ability, 0))),
                  c.Spoiler);
    }
}

}
