/*
 * Bends an arm of three joints so that the grip below the hand meets a goal. Reach notes the posed
 * local rotations, turns the goal for the grip into one for the wrist, lets Bend place the elbow
 * and wrist, and sets the hand's rotation last. Unbend puts the noted rotations back.
 */
#include "engine/animation/hand_ik.h"

#include "engine/scene/scene_node.h"

#include <glm/gtc/quaternion.hpp>

#include <algorithm>

namespace Lib::Engine
{

namespace
{

constexpr float tiny = 1e-5f;

// Passes null on, so a chain that is too short shows up once, at its top.
Transform* Above(const Transform* node)
{
    auto* parent = node ? node->Node().Parent().Get() : nullptr;
    return parent ? &parent->GetTransform() : nullptr;
}

// Turns a joint the shortest way, so that a node below it lies towards a point.
void Aim(Transform& joint, const Transform& below, Vector3 point)
{
    // Lengths near zero have no direction to normalize, so the joint is then left as it is.
    const Vector3 from = below.Position() - joint.Position(), to = point - joint.Position();
    if (glm::length(from) > tiny && glm::length(to) > tiny)
        joint.SetRotation(Quaternion(glm::normalize(from), glm::normalize(to)) * joint.Rotation());
}

Vector3 Across(Vector3 vector, Vector3 direction) { return vector - direction * glm::dot(vector, direction); }

void Bend(Transform& arm, Transform& forearm, const Transform& hand, Vector3 wrist)
{
    const Vector3 shoulder = arm.Position();
    const float upper = glm::distance(shoulder, forearm.Position());
    const float lower = glm::distance(forearm.Position(), hand.Position());
    const float distance = glm::distance(shoulder, wrist);
    if (distance < tiny)
        return;

    // the whole arm swings first, and takes the elbow's side along
    Aim(arm, hand, wrist);
    const Vector3 way = (wrist - shoulder) / distance;
    Vector3 side = Across(forearm.Position() - shoulder, way);
    for (auto fallback : {-arm.Forward(), arm.Right()})
        if (glm::length(side) < tiny)
            side = Across(fallback, way);

    // The law of cosines: how far along the way the elbow lies. For lengths 3 and 4 and a distance
    // of 5 it is 18 / 10 = 1.8, and sqrt(9 - 3.24) = 2.4 to the side. The clamp keeps the root
    // real when no triangle fits.
    const float along =
        std::clamp((upper * upper - lower * lower + distance * distance) / (2 * distance), -upper, upper);
    Aim(arm, forearm, shoulder + way * along + glm::normalize(side) * std::sqrt(upper * upper - along * along));
    Aim(forearm, hand, wrist);
}

}

void BentArm::Reach(Transform& grip, const HandGoal& goal)
{
    auto *hand = Above(&grip), *forearm = Above(hand), *arm = Above(forearm);
    if (!arm || !(goal.PositionWeight > 0 || goal.RotationWeight > 0))
        return;
    _joints = {{{arm, arm->LocalRotation()}, {forearm, forearm->LocalRotation()}, {hand, hand->LocalRotation()}}};

    const Quaternion rotation = glm::slerp(hand->Rotation(), goal.Rotation * glm::conjugate(grip.LocalRotation()),
                                           std::clamp(goal.RotationWeight, 0.0f, 1.0f));
    if (goal.PositionWeight > 0)
    {
        // The grip's offset is taken in the hand's own frame and turned by the rotation the hand
        // will end with.
        const Vector3 wristToGrip = rotation * hand->DirectionToLocal(grip.Position() - hand->Position());
        Bend(*arm, *forearm, *hand,
             glm::mix(hand->Position(), goal.Position - wristToGrip, std::min(goal.PositionWeight, 1.0f)));
    }
    // Bending has carried the hand along, so its world rotation is set afterwards.
    hand->SetRotation(rotation);
}

void BentArm::Unbend()
{
    // Emptying each node makes a second Unbend do nothing.
    for (auto& joint : _joints)
        if (auto* node = std::exchange(joint.Node, nullptr).Get())
            node->SetLocalRotation(joint.Posed);
}

}
