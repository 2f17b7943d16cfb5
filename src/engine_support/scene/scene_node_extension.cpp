/*
 * Helpers that search and change scene nodes and their components. Those for layers and child
 * names walk down the tree, a node before its children, and GetFullName walks up to the root.
 * Removal destroys objects at once, so references held by callers may be empty afterwards.
 */
#include "engine_support/scene/scene_node_extension.h"

#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/describe/type_table.h"
#include "engine_support/scene/tags.h"

#include <algorithm>

namespace Lib::Engine
{

void SetLayerRecursively(SceneNode& node, int layer, const NodePredicate& predicate)
{
    // An empty predicate accepts each node. A node that is turned down keeps its layer, but its
    // children are still visited.
    if (!predicate || predicate(node))
        node.SetLayer(layer);
    for (auto& child : node.Children())
        SetLayerRecursively(*child, layer, predicate);
}

bool HasComponent(const SceneNode& node, const ClassInfo& componentType)
{
    // Is() also accepts derived classes, unlike the removal below, which compares the exact class
    // name.
    return std::ranges::any_of(node.Components(),
                               [&](auto& component) { return component->Whole().Class->Is(componentType); });
}

bool HasTag(const SceneNode& node, const TagObject& tag)
{
    auto behaviour = node.FindComponent<TagBehaviour>();
    // A node without a TagBehaviour has no tags.
    return behaviour && behaviour->HasTag(tag);
}

std::string GetFullName(const SceneNode& node)
{
    auto parent = node.Parent();
    // A Hand under Arm under Root gives "Root/Arm/Hand".
    return parent ? GetFullName(*parent) + "/" + node.Name() : node.Name();
}

bool RemoveComponentOrDestroyEmptySceneNodeWithComponent(SceneNode& node, std::string_view componentName)
{
    // Collected first, because destroying components while walking the node's own list would
    // change it underfoot.
    std::vector<Ref<Component>> found;
    for (auto& component : node.Components())
        if (component->Whole().Class->Name == componentName)
            found.emplace_back(component.get());

    // The match and one other component count as an empty node, which goes as a whole. With three
    // or more, just the matches go.
    if (!found.empty() && node.Components().size() == 2)
    {
        DestroyNow(node);
        return true;
    }
    // Destroying one component may take a later one with it; its reference is then empty and is
    // skipped.
    for (auto& component : found)
        if (component)
            DestroyNow(*component);
    // Also returned when nothing matched: false says that the node was not destroyed, not that it
    // is unchanged.
    return false;
}

Ref<SceneNode> FindChildWithName(SceneNode& node, std::string_view name, StringComparison comparison)
{
    // The starting node itself can be the result.
    if (comparison == StringComparison::Ordinal ? node.Name() == name : EqualsIgnoringCase(node.Name(), name))
        return &node;
    // Depth first: a match deep below the first child wins over the second child itself.
    for (auto& child : node.Children())
        if (auto found = FindChildWithName(*child, name, comparison))
            return found;
    return {};
}

std::vector<const TypeInfo*> GetRequiredComponents(const ClassInfo& componentType)
{
    if (!componentType.Is(TypeOf<Component>()))
        throw ArgumentError(
            Format("{0} type expected, got: {1}", TypeOf<Component>().FullName, componentType.FullName));
    // A copy, so that the class's own list stays as it is. Companions of ancestors follow its own,
    // and one named by both is listed twice.
    auto required = componentType.Companions;
    for (auto& ancestor : componentType.Ancestors)
        required.insert(required.end(), ancestor.Class->Companions.begin(), ancestor.Class->Companions.end());
    return required;
}

}
