#pragma once

#include "engine/scene/scene_instance.h"
#include "engine/scene/scene_list.h"

#include <string_view>
#include <vector>

// Searches over open scenes, in order of their activation, each depth first; kept nodes come last.
// Templates, waiting scenes and what is being destroyed are never found. Searches look for a class with its
// subclasses, or for an interface, and don't ask whether the component itself is enabled.

namespace Lib::Engine
{

// Calls `visit` with each node until it answers true, and says whether it did.
template <class Visit>
bool VisitNodes(const SceneNode& node, bool withInactive, const Visit& visit)
{
    if (node.IsEnding() || (!withInactive && !node.IsActiveInHierarchy()))
        return false;
    if (visit(node))
        return true;
    for (auto& child : node.Children())
        if (VisitNodes(*child, withInactive, visit))
            return true;
    return false;
}

template <class Visit>
bool VisitNodes(const SceneInstance& scene, bool withInactive, const Visit& visit)
{
    for (auto& root : scene.Roots())
        if (VisitNodes(*root, withInactive, visit))
            return true;
    return false;
}

template <class Visit>
bool VisitAllNodes(bool withInactive, const Visit& visit)
{
    for (auto& scene : SceneList::Open)
        if (VisitNodes(*scene, withInactive, visit))
            return true;
    return VisitNodes(SceneList::Kept(), withInactive, visit);
}

// the first one on an active node
template <class T>
Ref<T> FindFirst()
{
    Ref<T> found;
    VisitAllNodes(false, [&](const SceneNode& node) { return static_cast<bool>(found = node.FindComponent<T>()); });
    return found;
}

// Lists are only appended to.
template <class T>
void FindAll(std::vector<T*>& found, bool withInactive = false)
{
    VisitAllNodes(withInactive, [&](const SceneNode& node) {
        node.FindComponents(found);
        return false;
    });
}

template <class T>
void FindAll(const SceneInstance& scene, std::vector<T*>& found, bool withInactive = false)
{
    VisitNodes(scene, withInactive, [&](const SceneNode& node) {
        node.FindComponents(found);
        return false;
    });
}

// the first active node of that name
Ref<SceneNode> FindNode(std::string_view name);

}
