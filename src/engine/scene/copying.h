#pragma once

#include "engine/scene/scene_node.h"

#include <concepts>
#include <optional>

namespace Lib::Engine
{

// Copies a node with all below it, from a template or a scene: stored members only, the rest is as the
// constructors leave it. References into the copied tree point into the copy, others stay.
//
// The copy is the parent's last child, or a root of the active scene. It keeps the original's place
// relative to the parent unless it is given a place in the world. All this holds before its first callback.
SceneNode& Instantiate(const SceneNode& original, SceneNode* parent = nullptr, std::optional<Pose> worldPose = {});

// the same, answered with the copy of this component
template <std::derived_from<Component> T>
T& Instantiate(const T& original, SceneNode* parent = nullptr, std::optional<Pose> worldPose = {})
{
    return static_cast<T&>(InstantiateOf(original, parent, worldPose));
}

Component& InstantiateOf(const Component& original, SceneNode* parent, std::optional<Pose> worldPose);

}
