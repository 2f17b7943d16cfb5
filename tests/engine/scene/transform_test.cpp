/*
 * Pins down the conventions of rotations and transforms: direction and order of turns, the range
 * of angles read back, and how position, angles and scale combine between parent and child. The
 * rotation tests need no scene, while the transform test moves real nodes below a turned and
 * scaled parent and compares both world and local values.
 */
#include "recorder.h"

#include <glm/geometric.hpp>

namespace Lib::Engine
{

static void ExpectNear(Vector3 found, Vector3 expected)
{
    // The tolerance is absolute and angles aren't wrapped, so 360 does not pass for 0.
    EXPECT_LT(glm::distance(found, expected), 1e-4f) << found.x << " " << found.y << " " << found.z << " instead of "
                                                     << expected.x << " " << expected.y << " " << expected.z;
}

TEST(Rotation, TurnsTheAgreedWay)
{
    // For {90, 90, 0} the x turn takes up to forward and the y turn then takes forward to the
    // right. For {0, 90, 90} the z turn takes right to up, which the y turn leaves alone; the
    // other order would end at the back.
    struct
    {
        Vector3 Degrees, From, To;
    } cases[] = {
        {{0, 90, 0}, {0, 0, 1}, {1, 0, 0}},                                       // yaw leads from forward to the right
        {{0, 0, 90}, {1, 0, 0}, {0, 1, 0}},                                       // counter-clockwise on the screen
        {{90, 0, 0}, {0, 0, 1}, {0, -1, 0}}, {{90, 90, 0}, {0, 1, 0}, {1, 0, 0}}, // z, then x, then y
        {{0, 90, 90}, {1, 0, 0}, {0, 1, 0}},
    };
    for (auto& c : cases)
        ExpectNear(FromEuler(c.Degrees) * c.From, c.To);
    // Directions need not have length 1. The second one looks straight up, where an upward axis
    // gives no sideways direction to build from.
    ExpectNear(LookRotation({3, 0, 0}) * Vector3(0, 0, 1), {1, 0, 0});
    ExpectNear(LookRotation({0, 2, 0}) * Vector3(0, 0, 1), {0, 1, 0});
}

TEST(Rotation, ReadsAnglesBackFromZeroTo360)
{
    // At 90 and 270 about x, the other two turns share an axis and many pairs of angles fit. The
    // expected answer puts all of it into y and leaves z at 0.
    for (Vector3 degrees : {Vector3(0, 0, 0), Vector3(30, 45, 60), Vector3(330, 359, 1), Vector3(90, 40, 0),
                            Vector3(270, 200, 0), Vector3(10, 180, 350)})
        ExpectNear(ToEuler(FromEuler(degrees)), degrees);
}

class TransformTest : public SceneTest
{};

TEST_F(TransformTest, KeepsThePlaceInTheWorldOrInTheParent)
{
    auto& parent = MakeNode("Parent");
    parent.GetTransform().SetPosition({10, 0, 0});
    parent.GetTransform().SetEuler({0, 90, 0});
    parent.GetTransform().SetLocalScale({2, 2, 2});

    for (bool keepWorldPose : {true, false})
    {
        auto& node = MakeNode("Node");
        auto& transform = node.GetTransform();
        transform.SetPosition({1, 2, 3});
        transform.SetEuler({0, 30, 0});
        node.SetParent(&parent, keepWorldPose);
        if (keepWorldPose)
        {
            ExpectNear(transform.Position(), {1, 2, 3});
            ExpectNear(transform.Euler(), {0, 30, 0});
            ExpectNear(transform.Scale(), {1, 1, 1});
            // The parent doubles sizes, so 0.5 keeps the world scale at 1.
            ExpectNear(transform.LocalScale(), {0.5f, 0.5f, 0.5f});
        }
        else
        {
            ExpectNear(transform.LocalPosition(), {1, 2, 3});
            // (1, 2, 3) doubled is (2, 4, 6); the yaw of 90 makes it (6, 4, -2), then the parent's
            // 10 is added.
            ExpectNear(transform.Position(), {10 + 6, 4, -2});
            // The yaws add up: 90 of the parent and 30 of the node.
            ExpectNear(transform.Forward(), {std::sin(glm::radians(120.0f)), 0, std::cos(glm::radians(120.0f))});
            ExpectNear(transform.PointToLocal(transform.PointToWorld({4, 5, 6})), {4, 5, 6});
        }
        // the cached matrix follows the parent
        parent.GetTransform().SetPosition({0, 0, 0});
        // The parent moved by -10 along x, so 1 becomes -9 and 16 becomes 6.
        ExpectNear(transform.Position(), keepWorldPose ? Vector3(-9, 2, 3) : Vector3(6, 4, -2));
        // Put back, since the second round starts from the same parent.
        parent.GetTransform().SetPosition({10, 0, 0});
    }
    // A node can't go below its own child; the loop is refused with an exception.
    EXPECT_THROW(parent.SetParent(&parent.Child(0), false), ArgumentError);
}

}
