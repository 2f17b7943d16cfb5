#include "client/presentation/cloth/spring_bones.h"

#include "engine/animation/animator.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_node.h"

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

using namespace Lib::Engine;

namespace App::Client::Battle::Graphics::ClothSimulation
{

namespace
{

// The point at that distance from the centre, on the way to the other one.
Vector3 AtDistance(Vector3 centre, Vector3 towards, float distance)
{
    const float length = glm::length(towards - centre);
    return length > 1e-6f ? centre + (towards - centre) * (distance / length) : towards;
}

// the shortest way
Quaternion FromTo(Vector3 from, Vector3 to)
{
    if (glm::length(from) * glm::length(to) < 1e-9f)
        return {1, 0, 0, 0};
    return {glm::normalize(from), glm::normalize(to)};
}

Quaternion Blended(Quaternion from, Quaternion to, float share)
{
    return Normalized(from * (1 - share) + (glm::dot(from, to) < 0 ? -to : to) * share);
}

}

void SpringBone::OnCreated() { _localRotation = GetTransform().LocalRotation(); }

Transform& SpringBone::Tip() const { return *_child; }

void SpringBone::SetForces(float stiffness, float drag)
{
    if (_overrideForces)
        return;
    _stiffnessForce = stiffness;
    _dragForce = drag;
}

void SpringBone::Restart()
{
    _currTipPos = _prevTipPos = _child->Position();
    _springLength = glm::distance(GetTransform().Position(), _currTipPos);
    _previousDeltaTime = 0;
}

void SpringBone::UpdateSpring(float dynamicRatio, float seconds, std::span<const Ref<SpringCollider>> colliders)
{
    if (dynamicRatio <= _dynamicRatioThreshold)
        return;

    auto& bone = GetTransform();
    const Quaternion animated = bone.Rotation();
    bone.SetLocalRotation(_localRotation);
    const Quaternion atRest = bone.Rotation();
    const Vector3 origin = bone.Position(), axis = atRest * _boneAxis;

    const Vector3 motion = _currTipPos - _prevTipPos;
    const Vector3 force = axis * _stiffnessForce - motion * _dragForce + _springForce;
    const float pace = _previousDeltaTime > 0 ? seconds / _previousDeltaTime : 1;
    Vector3 tip = AtDistance(origin, _currTipPos + motion * pace + force, _springLength);

    for (auto& collider : colliders)
    {
        const Vector3 centre = collider->GetTransform().Position();
        if (const float reach = _radius + collider->Radius(); glm::distance(tip, centre) <= reach)
            tip = AtDistance(origin, AtDistance(centre, tip, reach), _springLength);
    }

    _prevTipPos = std::exchange(_currTipPos, tip);
    _previousDeltaTime = seconds;
    bone.SetRotation(Blended(animated, FromTo(axis, tip - origin) * atRest, dynamicRatio));
}

void SpringManager::OnStarted()
{
    _animator = Node().FindComponentAbove<Animator>();
    const auto last = static_cast<float>(_springBones.size()) - 1;
    for (float index = 0; auto& bone : _springBones)
    {
        const float along = last > 0 ? index++ / last : 0;
        bone->SetForces(_stiffnessForceBase * _stiffnessCurve.Evaluate(along),
                        _dragForceBase * _dragCurve.Evaluate(along));
    }
}

void SpringManager::OnLateUpdate()
{
    const auto seconds = static_cast<float>(Clock::Delta());
    if (_dynamicRatio <= 0 || seconds <= 0)
        return;

    // Nobody sees a model that isn't posed. When he comes back it may be from far away.
    if (_animator && !_animator->IsPosed())
    {
        _hasTips = false;
        return;
    }

    if (!std::exchange(_hasTips, true))
        for (auto& bone : _springBones)
            bone->Restart();
    for (auto& bone : _springBones)
        bone->UpdateSpring(_dynamicRatio, seconds, _colliders);
}

void SpringCollider::Describe(TypeBuilder<SpringCollider>& type)
{
    type.Define<SceneBehaviour>({FIELD(_radius, .IsMain = true)});
}

void SpringBone::Describe(TypeBuilder<SpringBone>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_child, .Required = true),
        FIELD(_boneAxis),
        FIELD(_radius),
        FIELD(_dynamicRatioThreshold),
        FIELD(_overrideForces),
        FIELD(_stiffnessForce),
        FIELD(_dragForce),
        FIELD(_springForce),
    });
}

void SpringManager::Describe(TypeBuilder<SpringManager>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_dynamicRatio),
        FIELD(_stiffnessForceBase),
        FIELD(_stiffnessCurve),
        FIELD(_dragForceBase),
        FIELD(_dragCurve),
        FIELD(_springBones, .Required = true),
        FIELD(_colliders, .Required = true),
    });
}

}
