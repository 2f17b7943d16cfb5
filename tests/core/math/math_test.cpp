#include "core/math/bounding_box_utility.h"
#include "core/math/clockwise_only_rotator.h"
#include "core/math/math_extension.h"
#include "core/math/polynomial_hash.h"
#include "core/math/probability.h"
#include "core/math/rect_extension.h"
#include "core/math/smooth_lerp.h"
#include "core/math/vector_extension.h"
#include "core/math/weighted_random_roll.h"
#include "engine/assets/register_types.h"
#include "engine/describe/type_table.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/register_types.h"
#include "engine/scene/scene_node.h"
#include "tests/support/recorded_log.h"

#include <limits>
#include <numbers>

using namespace Lib::Engine;
using namespace Lib::Engine::Mathematics;

namespace
{

constexpr float Infinity = std::numeric_limits<float>::infinity();
constexpr float Pi = std::numbers::pi_v<float>;

void ExpectNear(Vector2 actual, Vector2 expected)
{
    EXPECT_NEAR(actual.x, expected.x, 1e-5f);
    EXPECT_NEAR(actual.y, expected.y, 1e-5f);
}

}

TEST(BattleMath, AnglesAndRemaindersEndForAllNumbers)
{
    struct
    {
        float Angle, Expected;
    } angles[] = {{360, 360}, {720, 360}, {361, 1}, {-360, 0}, {-1, 359}, {Infinity, 0}, {-Infinity, 0}, {3.6e20f, 0}};
    for (auto& c : angles)
    {
        float angle = c.Angle;
        MathExtension::ToAngleFrom0To360(angle);
        if (c.Angle < 1e9f)
            EXPECT_EQ(angle, c.Expected) << c.Angle;
        EXPECT_TRUE(0 <= angle && angle <= 360) << c.Angle;
    }

    constexpr auto smallest = std::numeric_limits<std::int32_t>::min();
    constexpr auto largest = std::numeric_limits<std::int32_t>::max();
    struct
    {
        std::int32_t X, I, Expected;
    } remainders[] = {
        {-1, 5, 4}, {7, 5, 2}, {3, -5, -2}, {9, 0, 0}, {9, -1, 0}, {smallest, -1, 0}, {largest, largest - 1, 1}};
    for (auto& c : remainders)
        EXPECT_EQ(MathExtension::SafeMod(c.X, c.I), c.Expected) << c.X << " mod " << c.I;
}

TEST(BattleMath, TurnsClampsAndMaps)
{
    ExpectNear(MathExtension::Rotate({0, 1}, Pi / 2), {1, 0});
    ExpectNear(VectorExtension::Rotate({0, 1}, Pi / 2), {1, 0});
    ExpectNear(MathExtension::Rotate(MathExtension::Rotate({3, -2}, 0.7f), -0.7f), {3, -2});

    ExpectNear(MathExtension::ClampLength({0, 0}, 1, 2), {0, 0});
    ExpectNear(MathExtension::ClampLength({3, 4}, 1, 2), {1.2f, 1.6f});
    ExpectNear(MathExtension::ClampLength({0.3f, 0.4f}, 1, 2), {0.6f, 0.8f});

    EXPECT_NEAR(MathExtension::Remap01Range(0.25f, 0.5f, 0.8f), 0.4f, 1e-6f);
    EXPECT_NEAR(MathExtension::Remap01Range(0.75f, 0.5f, 0.8f), 0.9f, 1e-6f);
    EXPECT_EQ(MathExtension::FloorTo(-3.5f, 2), -4);

    EXPECT_FALSE(VectorExtension::IsApproximatelyZero(1e-30f));
    EXPECT_TRUE(VectorExtension::IsApproximatelyZero(std::numeric_limits<float>::denorm_min()));

    ExpectNear(VectorExtension::ProjectOn({3, 4}, {0, 1e-6f}), {0, 0});
    ExpectNear(FloatExtension::ProjectOn({3, 4}, {0, 1e-6f}), {0, 4});
}

TEST(BattleMath, RaysMeetCircles)
{
    struct
    {
        Vector2 Direction, From, Centre;
        float Radius;
        bool Hits;
        float T;
    } cases[] = {
        {{1, 0}, {0, 0}, {5, 0}, 1, true, 4},
        {{9, 0}, {5, 0}, {5, 0}, 1, true, 1},
        {{1, 0}, {0, 0}, {-5, 0}, 1, false, 0},
        {{1, 0}, {0, 0}, {5, 2}, 1, false, 0},
    };
    for (auto& c : cases)
    {
        float t = 7;
        EXPECT_EQ(VectorExtension::RayCircleIntersection(c.Direction, c.From, c.Centre, c.Radius, t), c.Hits);
        EXPECT_FLOAT_EQ(t, c.T);
    }
}

TEST(BattleMath, RandomVectorsPointWhereTheyMay)
{
    Random::Reseed(5);
    for (int i = 0; i < 1000; ++i)
    {
        EXPECT_NEAR(glm::length(MathExtension::NormalizeOrRandom({0, 0})), 1, 1e-5f);
        auto inArc = MathExtension::RandomOnUnitArc({0, -3}, 60);
        EXPECT_NEAR(glm::length(inArc), 1, 1e-5f);
        EXPECT_LT(inArc.y, -0.8660f);
        EXPECT_TRUE(std::isfinite(MathExtension::RandomNormal(0, 1)));
    }

    // the draw that is not needed is taken all the same
    Random::Reseed(5);
    ExpectNear(MathExtension::NormalizeOrRandom({2, 0}), {1, 0});
    float second = Random::Float();
    Random::Reseed(5);
    Random::Float();
    EXPECT_EQ(second, Random::Float());
}

TEST(BattleMath, RollsByWeight)
{
    struct Item
    {
        std::uint32_t Weight;
        std::uint32_t GetWeight() const { return Weight; }
    };
    Random::Reseed(5);
    std::vector<Item> none, weightless = {{0}, {0}}, items = {{0}, {1}, {3}, {1000}};
    EXPECT_EQ(WeightedRandomRoll::Roll(none), nullptr);
    EXPECT_EQ(WeightedRandomRoll::Roll(weightless), nullptr);

    int counts[4] = {};
    for (int i = 0; i < 10000; ++i)
        if (auto* item = WeightedRandomRoll::Roll(items, [](const Item& candidate) { return candidate.Weight < 10; }))
            ++counts[item - items.data()];
    EXPECT_EQ(counts[0], 0);
    EXPECT_NEAR(counts[1], 2500, 200);
    EXPECT_NEAR(counts[2], 7500, 200);
    EXPECT_EQ(counts[3], 0);
}

TEST(BattleMath, SmoothsAlikeAtAllFrameRates)
{
    EXPECT_NEAR(SmoothLerp::Lerp(0.0f, 10.0f, 6, 1 / 60.0f), 1, 1e-4f);
    EXPECT_NEAR(SmoothLerp::Lerp(0.0f, 10.0f, 6, 2 / 60.0f), 1.9f, 1e-4f);
    EXPECT_EQ(SmoothLerp::Lerp(4.0f, 10.0f, 0, 1), 4);
    EXPECT_EQ(SmoothLerp::Lerp(4.0f, 10.0f, 60, 0.01f), 10);
    EXPECT_EQ(SmoothLerp::Lerp(4.0f, 10.0f, 60, 0), 4);

    // 350 degrees are the same as -10
    auto half = SmoothLerp::Lerp(FromEuler({0, 0, 0}), FromEuler({0, 350, 0}), 30, 1 / 60.0f);
    EXPECT_NEAR(ToEuler(half).y, 355, 1e-3f);
}

TEST(BattleMath, HashesAndChances)
{
    PolynomialHash hash(0), zero(3), negativeZero(3);
    hash.AddInt(1);
    EXPECT_EQ(hash.GetHashCode(), static_cast<std::int32_t>(239017ll * 1000000007 + 1));
    zero.AddFloat(0);
    negativeZero.AddFloat(-0.0f);
    EXPECT_EQ(zero.GetHashCode(), negativeZero.GetHashCode());

    Probability chance;
    EXPECT_EQ(chance.Value(), 100);
    EXPECT_EQ(chance.Normalized(), 1);
    chance.SetValue(0.125f);
    EXPECT_FLOAT_EQ(chance.Value(), 0.12f);
    chance.SetEnabled(true);
    EXPECT_FLOAT_EQ(chance.Value(), 0.12f);
    chance.SetEnabled(false);
    chance.SetEnabled(true);
    EXPECT_EQ(chance.Value(), 100);
}

TEST(BattleMath, BoxesAndRectangles)
{
    EXPECT_TRUE(BoundingBoxUtility::IntersectsXZ({0, 9, 0}, 2, 2, {2, 0, 2}, 2, 2));
    EXPECT_FALSE(BoundingBoxUtility::IntersectsXZ({0, 0, 0}, 2, 2, {0, 0, 2.1f}, 2, 2));
    EXPECT_TRUE(BoundingBoxUtility::ContainsXZ({1, 5, -1}, {0, 0, 0}, 2, 2));
    EXPECT_FALSE(BoundingBoxUtility::ContainsXZ({1.1f, 0, 0}, {0, 0, 0}, 2, 2));

    Rect screen{0, 0, 100, 50};
    ExpectNear(RectExtension::ComputePenetration({90, 10, 20, 10}, screen), {-10, 0});
    ExpectNear(RectExtension::ComputePenetration({-5, 45, 20, 10}, screen), {5, -5});
    ExpectNear(RectExtension::ComputePenetration({10, 10, 20, 10}, screen), {0, 0});
}

TEST(BattleMath, RotationsOfTheSceneTurnThePlane)
{
    RecordedLog log;
    for (float yaw : {0.0f, 30.0f, 90.0f, 200.0f, 359.0f})
    {
        auto turned = QuaternionExtension::To2D(FromEuler({0, yaw, 0})) * Vector3(0, 1, 0);
        ExpectNear(turned, MathExtension::Rotate({0, 1}, yaw * Pi / 180));
    }
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
    QuaternionExtension::To2D(FromEuler({10, 0, 0}));
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"Warning: Euler angles assert fail!"});
}

TEST(BattleMath, TurntablesGoOneWay)
{
    if (!FindType(typeid(Transform)))
    {
        RegisterAssetTypes(Types());
        RegisterSceneTypes(Types());
        Types().Seal();
    }
    ResetLoop();
    RunFrame(0);
    SceneNode node("turntable");
    node.GetTransform().SetEuler({0, 350, 0});
    ClockwiseOnlyRotator rotator(node.GetTransform(), 80);
    int finished = 0;
    rotator.RotationFinished.Add([&finished] { ++finished; });

    auto turn = [&](float target) {
        std::string way;
        rotator.StartRotation(target);
        while (!rotator.IsRotationFinished())
        {
            RunFrame(0.0625);
            rotator.UpdateRotation();
            way += std::to_string(std::lround(node.GetTransform().Euler().y)) + " ";
        }
        rotator.UpdateRotation();
        return way;
    };

    EXPECT_EQ(turn(350), "");
    EXPECT_EQ(finished, 0);
    // 10 is passed by exact steps of 5
    EXPECT_EQ(turn(10), "355 0 5 10 ");
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(turn(18), "15 18 ");
    EXPECT_EQ(finished, 2);
}
