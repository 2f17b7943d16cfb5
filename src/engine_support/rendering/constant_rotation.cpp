/*
 * Turns the node at each update by its speed times the time passed, so the rate doesn't hang on
 * the frame rate.
 */
#include "engine_support/rendering/constant_rotation.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/transform.h"

namespace Lib::Engine
{

// At a speed of 90, an update of 0.02 seconds turns it by 1.8 degrees.
void ConstantRotation::OnUpdate() { GetTransform().Turn(_axis, _speed * static_cast<float>(Clock::Delta())); }

void ConstantRotation::Describe(TypeBuilder<ConstantRotation>& type)
{
    type.Define<SceneBehaviour>({FIELD(_axis), FIELD(_speed)});
}

}
