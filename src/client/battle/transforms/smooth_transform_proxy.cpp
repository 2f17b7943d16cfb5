#include "client/battle/transforms/smooth_transform_proxy.h"

#include "core/math/smooth_lerp.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Lib::Engine;
using Mathematics::SmoothLerp;

static float DegreesBetween(const Quaternion& a, const Quaternion& b)
{
    return glm::degrees(2 * std::acos(std::min(std::abs(glm::dot(a, b)), 1.0f)));
}

void SmoothTransformProxy::Apply(const Vector3& desiredPosition, const Quaternion& desiredRotation, float deltaTime)
{
    Transform& moved = GetTransform();
    Transform& turned = RotationRootOverride ? *RotationRootOverride : moved;
    const bool wasPlaced = std::exchange(_isPlaced, true);

    const Vector3 position = moved.Position();
    const Vector3 way = desiredPosition - position;
    const bool glides = wasPlaced && glm::dot(way, way) <= PositionSnapping * PositionSnapping;
    const Vector3 next =
        glides ? SmoothLerp::Lerp(position, desiredPosition, PositionSharpness, deltaTime) : desiredPosition;
    if (next != position)
        moved.SetPosition(next);

    const Quaternion rotation = turned.Rotation();
    if (rotation == desiredRotation)
        return;
    const bool swings = wasPlaced && DegreesBetween(rotation, desiredRotation) <= RotationSnappingInAngles;
    turned.SetRotation(swings ? SmoothLerp::Lerp(rotation, desiredRotation, RotationSharpness, deltaTime)
                              : desiredRotation);
}

bool SmoothTransformProxy::KnowsNearly(const Vector3& position, double time) const
{
    const auto* last = PositionHistory.Last();
    return last && last->Time == time && glm::distance(last->Component, position) <= PositionSnapping;
}

void SmoothTransformProxy::ResetState()
{
    PositionHistory.Clear();
    RotationHistory.Clear();
    _isPlaced = false;
}

void SmoothTransformProxy::Describe(TypeBuilder<SmoothTransformProxy>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(PositionSharpness),
        FIELD(PositionSnapping),
        FIELD(RotationSharpness),
        FIELD(RotationSnappingInAngles),
        FIELD(RotationRootOverride),
    });
}

}
