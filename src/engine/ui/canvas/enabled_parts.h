#pragma once

#include "engine/scene/scene_node.h"

namespace Lib::Engine
{

// The node's first enabled component that is a T, whether or not its OnEnabled has run.
template <class T>
T* FindEnabled(const SceneNode& node)
{
    for (auto& component : node.Components())
        if (auto* part = component->IsEnabled() ? PartOf<T>(*component) : nullptr)
            return part;
    return nullptr;
}

// Calls each of them. The call must not add or remove components.
template <class T, class Call>
void ForEachEnabled(const SceneNode& node, const Call& call)
{
    for (auto& component : node.Components())
        if (auto* part = component->IsEnabled() ? PartOf<T>(*component) : nullptr)
            call(*part);
}

}
