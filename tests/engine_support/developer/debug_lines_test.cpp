#include "core/basis/process_services.h"
#include "engine/base/vectors.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/frame_loop.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/physics2d/shape2d.h"
#include "engine_support/developer/debug_line_drawer.h"
#include "engine_support/developer/fast_debug_line_drawer.h"
#include "tests/support/drawing_test.h"

namespace Lib::Engine
{

// from above, where the screen's y is the world's z
class DebugLines : public DrawingTest
{
protected:
    DebugLines()
    {
        Types().Add<FastDebugLineDrawer>();
        Types().Seal();
        Eye->GetTransform().SetPosition({0, 10, 0});
        Eye->GetTransform().SetRotation(Quaternion(Vector3(glm::radians(90.0f), 0, 0)));
        RunFrame(0);
    }
};

TEST_F(DebugLines, StayUntilTheirBatchStartsAgain)
{
    auto& drawer = FastDebugLineDrawer::Instance();
    drawer.DrawLine({-1, 0, 0}, {1, 0, 0}, Red);
    EXPECT_EQ(Log.Lines().back(), "Error: Can't draw line without starting Batch. Call StartBatch");

    drawer.StartBatch(1);
    drawer.DrawLine({-1, 0, 0}, {1, 0, 0}, Red);
    drawer.StartBatch(2);
    drawer.DrawCircle({0, 0, 0}, 0.5f, {0, 0, 0, 0});
    EXPECT_EQ(ColorAt(), "red");
    EXPECT_EQ(ColorAt(32, 48), "white");

    drawer.StartBatch(1);
    EXPECT_EQ(ColorAt(), "black");
    EXPECT_EQ(ColorAt(32, 48), "white");
}

TEST_F(DebugLines, OutlineAColliderForAWhileAndOnlyForDevelopers)
{
    CollisionScene2D scene;
    // turned, it reaches from the middle to 0.5 on the right
    auto& box = scene.Create(Shape2D::Box({1, 0.5f}, {0, 0.25f}), {.Rotation = glm::radians(90.0f)}, 0);
    for (bool isDeveloper : {false, true})
    {
        Basis::ProcessServices::Instance().IsInEngineEditor = [=] { return isDeveloper; };
        DebugLineDrawer::DrawCollider2D(box, Green, 0.05f);
        EXPECT_EQ(ColorAt(48, 32), isDeveloper ? "green" : "black");
    }
    RunFrame(0.1);
    EXPECT_EQ(ColorAt(48, 32), "black");
}

}
