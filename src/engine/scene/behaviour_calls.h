#pragma once

#include "engine/loop/guard.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine
{

// For other parts of the engine that call behaviours: calls each component of the node that is a T and is
// on. An exception is logged with the component and ends that call only.
//
//   CallBehaviours<IRectListener>(node, [&](IRectListener& listener) { listener.OnRectChanged(); });
template <class T, class Call>
void CallBehaviours(SceneNode& node, const Call& call)
{
    auto& components = node.Components();
    for (std::size_t i = 0; i < components.size();)
    {
        auto* component = components[i].get();
        if (auto* part = component->IsOn() ? PartOf<T>(*component) : nullptr)
            Guard(component, [&] { call(*part); });
        // the call may have removed it
        if (i < components.size() && components[i].get() == component)
            ++i;
    }
}

}
