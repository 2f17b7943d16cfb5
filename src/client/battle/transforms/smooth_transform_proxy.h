#pragma once

#include "client/battle/transforms/interpolation_history.h"
#include "engine_support/pooling/poolable_object.h"

namespace Mechanic::Battle::Impl::Client
{

// On the root of each view that the server places: where it has been told to be, and how softly it gets there.
class SmoothTransformProxy final : public Lib::Engine::SceneBehaviour, public Lib::Engine::Pooling::IStateReset
{
public:
    InterpolationHistory<Lib::Engine::Vector3> PositionHistory;
    InterpolationHistory<Lib::Engine::Quaternion> RotationHistory;

    // Sixtieths of the way in each sixtieth of a second. What is further off than the snapping is taken at once.
    float PositionSharpness = 20;
    float PositionSnapping = 1;
    float RotationSharpness = 20;
    float RotationSnappingInAngles = 4;

    // turns instead of the root
    Lib::Engine::Ref<Lib::Engine::Transform> RotationRootOverride;

    // A predicted state is recorded in each frame until the next one. What the server corrects of it meanwhile, as in a
    // dash, comes with that one: taken at once, it would be a jerk in each tick. What is further off than the snapping
    // doesn't wait.
    bool KnowsNearly(const Lib::Engine::Vector3& position, double time) const;

    // One frame's way there. The first call after a take from the pool makes all of it.
    void Apply(const Lib::Engine::Vector3& desiredPosition, const Lib::Engine::Quaternion& desiredRotation,
               float deltaTime);

    void ResetState() override;

    static void Describe(Lib::Engine::TypeBuilder<SmoothTransformProxy>& type);

private:
    bool _isPlaced = false;
};

}
