/*
 * Checks what a 2D collision scene answers to overlaps, rays, circle casts and distances, and how
 * project settings become layer rules. Most tests fill the fixture's scene and compare its answers
 * with geometry worked out by hand. CountAnswers puts one place to five queries at once, so a
 * change to a collider has to reach all of them. Colliders are filed under a layer number, while
 * queries take a bit mask of layers. The tables also fix the edge cases: touching, starting
 * inside, shapes without area and numbers that aren't finite.
 */
#include "engine/base/error.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/scene/layers.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

using namespace Lib::Engine;

namespace
{

constexpr float Infinity = std::numeric_limits<float>::infinity();
constexpr int Wall = 2;
constexpr int WallMask = 1 << Wall;
// A quarter turn. Rotations run clockwise here, so it takes +y to +x.
constexpr float East = std::numbers::pi_v<float> / 2;

// A ring segment that opens around +y, as abilities and force fields use it.
Shape2D Sector(float degrees, float innerRadius, float outerRadius)
{
    std::vector<Vector2> points;
    // One step for every 10 degrees or part of them. The angle must be above 0, because steps is a
    // divisor below.
    int steps = int(std::ceil(degrees / 10));
    for (int i = 0; i <= 2 * steps + 1; i++)
    {
        // Runs out along the outer arc and back along the inner one, so the outline doesn't cross
        // itself. With 90 degrees there are 9 steps: i = 0 to 9 lie outside, and i = 10 to 19 take
        // the steps 9 to 0 inside.
        int step = i <= steps ? i : 2 * steps + 1 - i;
        // Centred on 90 degrees, so a sector of 90 spans 45 to 135. A full ring runs from -90 to
        // 270 and has its cut at the bottom.
        float angle = (90 - degrees / 2 + degrees / float(steps) * float(step)) * std::numbers::pi_v<float> / 180;
        points.push_back(Vector2(std::cos(angle), std::sin(angle)) * (i <= steps ? outerRadius : innerRadius));
    }
    return Shape2D::Polygon(points);
}

class CollisionQuery : public testing::Test
{
protected:
    Collider2D& Add(const Shape2D& shape, Vector2 position, int layer = Wall)
    {
        return Scene.Create(shape, {.Position = position}, layer);
    }

    // every query at once: a circle of radius 1 at the place, and a ray and a cast that pass it
    int CountAnswers(Vector2 place, std::int32_t mask = WallMask)
    {
        Collider2D* found[4];
        Hit2D hits[4];
        Vector2 before = place - Vector2(5, 0);
        // With one matching collider each query adds at most 1, so the sum is 5 when all agree.
        // Several colliders at the place could push it higher. The ray and the casts start 5 to
        // the left and run 10, so the place is in the middle of their way.
        return Scene.Overlap(Shape2D::Circle(1), {.Position = place}, mask, found) + Scene.OverlapsAny(place, 1, mask) +
               Scene.CastRay(before, {1, 0}, 10, mask) + Scene.CastCircle(before, 0.5f, {1, 0}, 10, mask).has_value() +
               Scene.CastCircleAll(before, 0.5f, {1, 0}, 10, mask, hits);
    }

    // The test framework builds a new fixture for each test, so no collider carries over.
    CollisionScene2D Scene;
};

}

TEST_F(CollisionQuery, FindsWhatIsThere)
{
    constexpr int AllQueries = 5;
    Collider2D& wall = Add(Shape2D::Box({1, 1}), {20, 0});
    EXPECT_EQ(CountAnswers({20, 0}), AllQueries);
    EXPECT_EQ(CountAnswers({20, 0}, ~WallMask), 0);
    // The probe circle reaches down to y = 2, while the wall ends at 0.5.
    EXPECT_EQ(CountAnswers({20, 3}), 0);

    wall.SetTrigger(true);
    EXPECT_EQ(CountAnswers({20, 0}), 0) << "trigger";
    wall.SetTrigger(false);
    wall.SetActive(false);
    EXPECT_EQ(CountAnswers({20, 0}), 0) << "inactive";
    wall.SetActive(true);
    wall.SetLayer(31);
    EXPECT_EQ(CountAnswers({20, 0}), 0) << "left the layer";
    // Layer 31 is the sign bit of the mask, so this also covers a negative mask.
    EXPECT_EQ(CountAnswers({20, 0}, 1 << 31), AllQueries) << "other layer";
    wall.SetLayer(Wall);

    wall.SetPosition({-400, 7});
    EXPECT_EQ(CountAnswers({20, 0}), 0) << "moved away";
    EXPECT_EQ(CountAnswers({-400, 7}), AllQueries) << "moved";

    // Both calls are ignored, so the wall keeps its last valid place and shape and still answers.
    wall.SetPosition({NAN, 7});
    wall.SetShape(Shape2D::Circle(Infinity));
    EXPECT_EQ(CountAnswers({-400, 7}), AllQueries) << "wrong numbers change nothing";

    Vector2 line[] = {{0, 0}, {3, 1}, {6, 2}};
    Vector2 twice[] = {{0, 0}, {1, 0}, {0, 0}, {1, 0}};
    // A flat box, points on one line, a path that retraces itself, a sector with equal radii and
    // an empty shape all enclose nothing. Such a collider stays in the scene but isn't found until
    // it gets a shape with area.
    for (auto& shape :
         {Shape2D::Box({0, 4}), Shape2D::Polygon(line), Shape2D::Polygon(twice), Sector(90, 2, 2), Shape2D()})
    {
        wall.SetShape(shape);
        EXPECT_EQ(CountAnswers({-400, 7}), 0) << "without area";
        Collider2D* found[1];
        // Gives the flat probe something to miss. These circles pile up over the rounds, but lie
        // far from the place that CountAnswers asks about.
        Add(Shape2D::Circle(1), {50, 50});
        EXPECT_EQ(Scene.Overlap(shape, {.Position = {50, 50}}, WallMask, found), 0) << "probe without area";
    }

    wall.SetShape(Shape2D::Circle(1));
    EXPECT_EQ(CountAnswers({-400, 7}), AllQueries);
    Scene.Destroy(wall);
    EXPECT_EQ(CountAnswers({-400, 7}), 0) << "destroyed";
}

// The wall's face is at x = 10, so the first case travels 10 - 5 - 0.47 = 4.53. In the corner case
// the circle of radius 5 passes 3 beside the corner (10, 50) and meets it 4 above, after 60 - 54 =
// 6, with the normal (-3, 4) / 5. An overlap of 0.005 lets a cast slide along or leave, but one of
// 0.02 stops it at distance 0.
TEST_F(CollisionQuery, RaysAndCasts)
{
    // a wall from x = 10 and a pillar around (0, 10)
    Add(Shape2D::Box({10, 100}), {15, 0});
    Add(Shape2D::Circle(2), {0, 10});

    struct
    {
        const char* Name;
        Vector2 From;
        float Radius;
        Vector2 Direction;
        float Length;
        float Expected; // less than 0: no hit
        Vector2 Normal;
    } cases[] = {
        {"face", {5, 0}, 0.47f, {1, 0}, 10, 4.53f, {-1, 0}},
        {"long direction", {5, 0}, 0.5f, {3000, 0}, 10, 4.5f, {-1, 0}},
        {"just long enough", {5, 0}, 0.5f, {1, 0}, 4.5f, 4.5f, {-1, 0}},
        {"too short", {5, 0}, 0.5f, {1, 0}, 4.49f, -1, {}},
        {"circle", {0, 0}, 1, {0, 1}, 20, 7, {0, -1}},
        {"grazes the circle", {3, 0}, 1, {0, 1}, 20, 10, {1, 0}},
        {"passes the circle", {3.001f, 0}, 1, {0, 1}, 20, -1, {}},
        {"corner", {7, 60}, 5, {0, -1}, 20, 6, {-0.6f, 0.8f}},
        {"deep inside", {12, 0}, 0.5f, {1, 0}, 10, 0, {-1, 0}},
        {"deep inside, length 0", {9.9f, 0}, 0.5f, {0, 0}, 0, 0, {-1, 0}},
        {"touching, length 0", {9.5f, 0}, 0.5f, {0, 0}, 0, -1, {}},
        {"leaning, along the wall", {9.505f, 0}, 0.5f, {0, 1}, 20, -1, {}},
        {"leaning, away", {9.505f, 0}, 0.5f, {-1, 0}, 20, -1, {}},
        {"leaning, into the wall", {9.505f, 0}, 0.5f, {1, 0}, 20, 0.005f, {-1, 0}},
        {"too deep to go away", {9.52f, 0}, 0.5f, {-1, 0}, 20, 0, {-1, 0}},
        {"negative radius and length", {9.9f, 0}, -3, {1, 0}, -3, -1, {}},
        {"no number", {5, 0}, 0.5f, {1, NAN}, 20, -1, {}},
        {"infinite", {5, 0}, 0.5f, {1, 0}, Infinity, -1, {}},
    };
    for (auto& c : cases)
    {
        auto hit = Scene.CastCircle(c.From, c.Radius, c.Direction, c.Length, WallMask);
        EXPECT_EQ(hit.has_value(), c.Expected >= 0) << c.Name;
        if (!hit)
            continue;
        EXPECT_NEAR(hit->Distance, c.Expected, 1e-6f) << c.Name;
        EXPECT_NEAR(hit->Normal.x, c.Normal.x, 1e-6f) << c.Name;
        EXPECT_NEAR(hit->Normal.y, c.Normal.y, 1e-6f) << c.Name;
    }
    // The table allows a small error, but a flat face must give its normal without any.
    EXPECT_EQ(Scene.CastCircle({5, 0}, 0.47f, {1, 0}, 10, WallMask)->Normal, Vector2(-1, 0)) << "exactly";

    EXPECT_TRUE(Scene.CastRay({5, 0}, {1, 0}, 5, WallMask));
    EXPECT_FALSE(Scene.CastRay({5, 0}, {1, 0}, 4.99f, WallMask));
    EXPECT_TRUE(Scene.CastRay({12, 0}, {1, 0}, 0.1f, WallMask)) << "starts inside";
    EXPECT_FALSE(Scene.CastRay({12, 0}, {1, 0}, 0, WallMask)) << "fighters that overlap see each other";
    EXPECT_FALSE(Scene.CastRay({12, 0}, {1, 0}, -1, WallMask));
    // The ray meets the corner (10, 50) after about 70.7 units.
    EXPECT_TRUE(Scene.CastRay({-40, 0}, {1, 1}, 100, WallMask)) << "exactly through the corner";
}

// A negative distance is the depth of the overlap, and moving the circle by WayOut makes the two
// just touch. In the corner case the centre is 5 from (11, 1), which leaves 4.5 after the radius,
// along (-3, -4) / 5. Where several ways are equally short the choice is fixed: +x for the square
// and +y for the shared centre.
TEST_F(CollisionQuery, DistanceLeadsOut)
{
    Collider2D& box = Add(Shape2D::Box({4, 2}), {10, 0});
    Collider2D& square = Add(Shape2D::Box({2, 2}), {10, 0});
    Collider2D& circle = Add(Shape2D::Circle(1), {10, 0});

    struct
    {
        const char* Name;
        const Collider2D& Collider;
        Vector2 Centre;
        float Distance;
        Vector2 WayOut; // from the point on the circle to the one on the collider
    } cases[] = {
        {"apart", box, {6, 0}, 1.5f, {1.5f, 0}},
        {"leaning", box, {7.75f, 0}, -0.25f, {-0.25f, 0}},
        {"inside, nearest side", box, {10, 0.75f}, -0.75f, {0, 0.75f}},
        {"inside, equal sides", square, {10, 0}, -1.5f, {1.5f, 0}},
        {"corner", square, {14, 5}, 4.5f, {-2.7f, -3.6f}},
        {"circle", circle, {10, 1}, -0.5f, {0, 0.5f}},
        {"same centre", circle, {10, 0}, -1.5f, {0, 1.5f}},
    };
    for (auto& c : cases)
    {
        Separation separation = Scene.Distance(c.Centre, 0.5f, c.Collider);
        EXPECT_NEAR(separation.Distance, c.Distance, 1e-6f) << c.Name;
        EXPECT_NEAR(separation.OnCollider.x - separation.OnCircle.x, c.WayOut.x, 2e-6f) << c.Name;
        EXPECT_NEAR(separation.OnCollider.y - separation.OnCircle.y, c.WayOut.y, 2e-6f) << c.Name;
    }

    // the cut of a closed ring is no way out
    Collider2D& ring = Add(Sector(360, 2, 6), {0, 0});
    // The point lies right on the cut, where a distance to the bare outline would be 0. The
    // nearest real border is the inner one, 1 away. The tolerance covers the straight pieces that
    // stand in for the arcs.
    EXPECT_NEAR(Scene.Distance({0, -3}, 0, ring).Distance, -1, 0.02f);
    EXPECT_NEAR(Scene.Distance({0, 0}, 0, ring).Distance, 2, 0.02f);
}

TEST_F(CollisionQuery, ProbesTurnClockwise)
{
    // Reaches from the origin to 5 along +y, so the turn shows in which side finds the target.
    Shape2D forwardBox = Shape2D::Box({2, 5}, {0, 2.5f});
    struct
    {
        const char* Name;
        Shape2D Probe;
        bool North, East, South, West, Centre;
    } cases[] = {
        {"box", forwardBox, false, true, false, false, true},
        {"sector", Sector(90, 1, 6), false, true, false, false, false},
        {"ring", Sector(360, 2, 6), true, true, true, true, false},
    };
    for (auto& c : cases)
    {
        auto finds = [&](Vector2 target) {
            // Each question gets a scene of its own, so targets from earlier ones can't answer.
            CollisionScene2D scene;
            scene.Create(Shape2D::Circle(0.5f), {.Position = Vector2(100, -50) + target}, Wall);
            Collider2D* found[1];
            // The probe stands away from the origin, so it must turn about its own position and
            // not that of the world.
            return scene.Overlap(c.Probe, {.Position = {100, -50}, .Rotation = East}, WallMask, found) == 1;
        };
        EXPECT_EQ(finds({0, 4}), c.North) << c.Name;
        EXPECT_EQ(finds({4, 0}), c.East) << c.Name;
        EXPECT_EQ(finds({0, -4}), c.South) << c.Name;
        EXPECT_EQ(finds({-4, 0}), c.West) << c.Name << ", where a turned ring has its cut";
        EXPECT_EQ(finds({0, 0}), c.Centre) << c.Name;
    }
}

TEST_F(CollisionQuery, BoxesMeetBoxes)
{
    Scene.Create(Shape2D::Box({2, 2}), {.Position = {0, 0}, .Rotation = East / 2}, Wall);
    Collider2D* found[1];
    auto touches = [&](Vector2 place) {
        return Scene.Overlap(Shape2D::Box({2, 2}), {.Position = place}, WallMask, found) == 1;
    };
    // The turned box reaches 1.414 along x and the other one 1, so they part at 2.414. At (2, 2)
    // the near corner is (1, 1), outside the turned box, whose edge there runs through x + y =
    // 1.414.
    EXPECT_TRUE(touches({2.4f, 0}));
    EXPECT_FALSE(touches({2.42f, 0}));
    EXPECT_FALSE(touches({2, 2})) << "their bounds meet, they don't";

    Add(Shape2D::Box({2, 2}), {20, 0});
    EXPECT_TRUE(touches({22, 0})) << "touching counts";

    Shape2D sector = Sector(90, 0, 3);
    // A sector can't be tested against a box. The error depends on what lies there, since the same
    // probe at (0, 60), away from the boxes, just finds nothing.
    EXPECT_THROW(Scene.Overlap(sector, {}, WallMask, found), ArgumentError);
    EXPECT_EQ(Scene.Overlap(sector, {.Position = {0, 60}}, WallMask, found), 0);
}

TEST(CollisionRules, ExceptionsCollideWithFewLayers)
{
    ProjectSettings project;
    project.Layers.resize(32);
    project.Layers[8] = "Walls";
    project.Layers[31] = "Fighters";
    project.Collisions = {{{"Fighters", {"Walls"}}}, 0.02f};

    CollisionRules rules = ResolveCollisionRules(project);
    EXPECT_EQ(rules.Layers.MaskOf(31), 1 << 8);
    EXPECT_EQ(rules.Layers.MaskOf(8), -1);
    // The exception works both ways: layer 0 names no rule itself, yet it loses bit 31 because
    // Fighters meet only Walls. Layer 8 keeps all its bits.
    EXPECT_EQ(rules.Layers.MaskOf(0), 0x7fffffff);
    EXPECT_FALSE(rules.Layers.Collides(0, 31));
    // Layers end at 31, so a number beyond them collides with nothing.
    EXPECT_FALSE(rules.Layers.Collides(0, 32));
    EXPECT_EQ(rules.ContactOffset, 0.02f);

    // A misspelt name must raise an error that quotes it, so that whoever wrote the settings can
    // find it.
    project.Collisions.Exceptions[0].CollidesOnlyWith[0] = "Wals";
    try
    {
        ResolveCollisionRules(project);
        FAIL() << "An unknown layer must stop the start.";
    }
    catch (const ArgumentError& error)
    {
        EXPECT_NE(error.Message().find("Wals"), std::string::npos);
    }
}
