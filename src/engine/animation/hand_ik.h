#pragma once

#include "engine/assets/ref.h"
#include "engine/base/vectors.h"

#include <array>

namespace Lib::Engine
{

class Transform;

// Where a hand's grip is to be, in the world. The weights, 0 to 1, are how far it goes there from its pose.
struct HandGoal
{
    Vector3 Position{0, 0, 0};
    Quaternion Rotation{1, 0, 0, 0};
    float PositionWeight = 0;
    float RotationWeight = 0;
};

// Brings a grip to a goal. Above the grip stand hand, forearm and upper arm. The elbow stays on the side where the pose
// has it, and a goal out of reach stretches the arm straight.
class BentArm
{
public:
    void Reach(Transform& grip, const HandGoal& goal);

    // as the pose had it
    void Unbend();

private:
    struct Joint
    {
        Ref<Transform> Node;
        Quaternion Posed;
    };

    std::array<Joint, 3> _joints{};
};

}
