#pragma once

#include "engine/scene/scene_node.h"
#include "engine/scene/scenes.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

class TagObject;

using NodePredicate = std::function<bool(const SceneNode&)>;

// On the node and all below it. Nodes that the predicate refuses keep their layer, those below them are asked too.
void SetLayerRecursively(SceneNode& node, int layer, const NodePredicate& predicate = nullptr);

bool HasComponent(const SceneNode& node, const ClassInfo& componentType);

template <class T>
bool HasComponent(const SceneNode& node)
{
    return static_cast<bool>(node.FindComponent<T>());
}

bool HasTag(const SceneNode& node, const TagObject& tag);

// the names from the root on, as "Main/Panel/Button"
std::string GetFullName(const SceneNode& node);

// Appends the components of the node and all below it, inactive ones too, depth first. Nodes that the predicate refuses
// give none, those below them are asked too.
template <class T>
void FindComponentsInChildren(const SceneNode& node, std::vector<T*>& resultList,
                              const NodePredicate& predicate = nullptr)
{
    if (!predicate || predicate(node))
        node.FindComponents(resultList);
    for (auto& child : node.Children())
        FindComponentsInChildren(*child, resultList, predicate);
}

template <class T>
T& GetOrAddComponent(SceneNode& node)
{
    if (auto component = node.FindComponent<T>())
        return *component;
    return *node.AddComponent<T>();
}

// Destroys the components of that class at once; the whole node, if it has nothing else but its transform. Says whether
// the node went.
bool RemoveComponentOrDestroyEmptySceneNodeWithComponent(SceneNode& node, std::string_view componentName);

enum class StringComparison
{
    Ordinal,
    OrdinalIgnoreCase
};

// The node itself or the first one below it of that name, depth first; none without any.
Ref<SceneNode> FindChildWithName(SceneNode& node, std::string_view name,
                                 StringComparison comparison = StringComparison::Ordinal);

// All components T of one scene, or of the open scenes in order: roots in order, each depth first. Lists are only
// appended to. Nodes that survive all scenes are in none.
template <class T>
void FindAllComponents(const SceneInstance& scene, std::vector<T*>& list, bool includeInactive)
{
    for (auto& root : scene.Roots())
        root->FindComponentsBelow(list, includeInactive);
}

template <class T>
void FindAllComponents(std::vector<T*>& list, bool includeInactive)
{
    for (auto& scene : OpenScenes())
        FindAllComponents(*scene, list, includeInactive);
}

template <class T>
std::vector<T*> FindAllComponents(const SceneInstance& scene, bool includeInactive)
{
    std::vector<T*> list;
    FindAllComponents(scene, list, includeInactive);
    return list;
}

template <class T>
std::vector<T*> FindAllComponents(bool includeInactive)
{
    std::vector<T*> list;
    FindAllComponents(list, includeInactive);
    return list;
}

// What the class and then its bases ask for beside them on the node. A class that is no component is an ArgumentError.
std::vector<const TypeInfo*> GetRequiredComponents(const ClassInfo& componentType);

}
