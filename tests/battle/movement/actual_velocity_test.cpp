#include "battle/movement/actual_velocity.h"

#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/movement/character_physics_2d.h"
#include "engine/scene/layers.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <limits>

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared::Component;
using Mechanic::Battle::Impl::Shared::System::ProcessActualVelocity;

namespace
{

// A fighter of radius 0.5 without a world, between walls with their faces at x = 10 and y = 10.
class Mover : public testing::Test
{
protected:
    Mover() { SetLayerNames({"Default", "ServerCharacters"}); }
    ~Mover() override
    {
        auto& scene = CollisionScene2D::Main();
        scene.Destroy(right);
        scene.Destroy(top);
    }

    static Collider2D& Wall(Vector2 size, Vector2 centre)
    {
        return CollisionScene2D::Main().Create(Shape2D::Box(size), {.Position = centre}, 0);
    }

    void StandAt(Vector2 position) { transform = Space::TransformComponent(position, 0); }
    void Step(float dt) { ProcessActualVelocity(external, desired, actual, {0.5f}, transform, dt); }

    struct GameTypes
    {
        GameTypes() { Preload::AddTypes<>(); }
    } types;
    Preload preload{{{"GameConfig.asset", R"({ "$type": "GameConfig" })"}}};

    Collider2D& right = Wall({2, 60}, {11, 0});
    Collider2D& top = Wall({60, 2}, {0, 11});

    Movement::ExternalVelocity external{};
    Movement::DesiredVelocity desired{};
    Movement::ActualVelocity actual{};
    Space::TransformComponent transform;
};

}

TEST_F(Mover, StopsAtWallsAndSlidesAlongThem)
{
    struct
    {
        const char* What;
        Vector2 From, Velocity, To;
    } cases[] = {
        {"free", {0, 0}, {3, -4}, {3, -4}},
        {"head-on", {5, 0}, {10, 0}, {9.48f, 0}},
        {"steep: only what runs along the wall is left", {9.48f, -5}, {2, 1}, {9.48f, -4}},
        {"flat: turned along the wall without a loss", {9.48f, -5}, {3, 4}, {9.48f, 0}},
        {"corner", {9, 9}, {5, 4}, {9.48f, 9.48f}},
        {"out of a wall first", {10.2f, 0}, {0, 1}, {9.5f, 1}},
    };
    for (auto& c : cases)
    {
        StandAt(c.From);
        // pushes and steps add up
        external.Value = c.Velocity * 0.5f;
        desired.Value = c.Velocity * 0.5f;
        Step(1);
        EXPECT_NEAR(transform.Position.x, c.To.x, 1e-4f) << c.What;
        EXPECT_NEAR(transform.Position.y, c.To.y, 1e-4f) << c.What;
        EXPECT_EQ(external.Value, Vector2(0, 0)) << c.What;
    }
    // the way out of the wall is no velocity
    EXPECT_NEAR(glm::distance(actual.Value, {0, 1}), 0, 1e-4f);
}

TEST_F(Mover, ComesNoCloserInManySmallSteps)
{
    StandAt({5, 0});
    desired.Value = {5, 0};
    for (int i = 0; i < 200; i++)
        Step(0.066f);
    EXPECT_GE(transform.Position.x, 9.48f - 1e-4f);
    EXPECT_LE(transform.Position.x, 9.51f);
}

TEST_F(Mover, LeavesAGapThatIsTooNarrowSideways)
{
    auto& left = Wall({1, 4}, {-0.8f, 0});
    auto& other = Wall({1, 4}, {0.8f, 0});
    StandAt({0, 0});
    desired.Value = {0, 1};
    Step(0.066f);
    EXPECT_GT(transform.Position.y, 2);
    CollisionScene2D::Main().Destroy(left);
    CollisionScene2D::Main().Destroy(other);
}

TEST_F(Mover, StaysWhereItIsWithoutAUsableVelocity)
{
    constexpr float infinity = std::numeric_limits<float>::infinity();
    RecordedLog log;
    for (Vector2 push : {Vector2(0, 0), Vector2(infinity, 0), Vector2(0, infinity - infinity)})
    {
        // nothing pushes a standing fighter out of the wall
        StandAt({10.2f, 0});
        external.Value = push;
        actual.Value = {1, 1};
        Step(0.066f);
        EXPECT_EQ(transform.Position, Vector2(10.2f, 0));
        EXPECT_EQ(actual.Value, Vector2(0, 0));
        EXPECT_EQ(external.Value, Vector2(0, 0));
    }
    // only the first one in this process is logged
    EXPECT_LE(log.Lines().size(), 1u);
}
