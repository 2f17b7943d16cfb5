/*
 * Finds the next position in two steps: damped following of the target, whose result is remembered
 * in _body, then the node's enabled extensions, each of which gets what the one before it left.
 */
#include "engine/render/virtual_camera.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"

#include <cmath>

namespace Lib::Engine
{

Vector3 VirtualCamera::Advance(Vector3 position, float seconds)
{
    if (Target)
    {
        const Vector3 goal = Target->Position() + Offset;
        const bool isDamped = IsPreviousStateValid && Damping > 0;
        // The distance left shrinks by a power of the time. With a Damping of 2, one second leaves
        // 10 % and two leave 1 %, and two half steps multiply to the same as a whole one.
        _body = isDamped ? goal + (_body - goal) * std::pow(0.01f, seconds / Damping) : goal;
        IsPreviousStateValid = true;
        position = _body;
    }

    for (auto& component : Node().Components())
        if (auto* extension = PartOf<ICameraExtension>(*component); extension && component->IsEnabled())
            extension->AfterBody(position);
    return position;
}

void VirtualCamera::Describe(TypeBuilder<VirtualCamera>& type)
{
    type.Define<Component>({FIELD(Target), FIELD(Offset), FIELD(Damping)});
}

}
