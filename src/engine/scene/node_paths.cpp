/*
 * Follows a path one step at a time, and writes the path of a node. FindNodes goes on below a step
 * only if that gave exactly one node; otherwise it returns the step's own result, so a caller can
 * tell a missing step from an unclear one.
 */
#include "engine/scene/node_paths.h"

#include "engine/assets/node_tree.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine
{

namespace
{

using Nodes = std::span<const std::unique_ptr<SceneNode>>;

void CollectNamed(Nodes nodes, std::string_view name, std::vector<SceneNode*>& found)
{
    for (auto& node : nodes)
    {
        if (node->Name() == name)
            found.push_back(node.get());
        CollectNamed(node->Children(), name, found);
    }
}

std::vector<SceneNode*> FindStep(Nodes nodes, std::string_view step)
{
    const bool hasIndex = step.contains('[');
    std::size_t index = 0;
    if (!TakeIndex(step, index))
        return {};

    // A direct match wins over deeper ones, and without an index it is the first of its siblings.
    // If there are too few, the index counts from the start again, depth first, through these
    // nodes and all below them.
    auto toSkip = index;
    for (auto& node : nodes)
        if (node->Name() == step && toSkip-- == 0)
            return {node.get()};

    std::vector<SceneNode*> found;
    CollectNamed(nodes, step, found);
    if (!hasIndex)
        return found;
    return index < found.size() ? std::vector{found[index]} : std::vector<SceneNode*>();
}

}

std::vector<SceneNode*> FindNodes(Nodes nodes, std::string_view path)
{
    const auto slash = path.find('/');
    auto found = FindStep(nodes, path.substr(0, slash));
    if (slash == std::string_view::npos || found.size() != 1)
        return found;
    // A slash at the end leaves an empty path, which is the node just found.
    return FindNodes(*found.front(), path.substr(slash + 1));
}

std::vector<SceneNode*> FindNodes(SceneNode& scope, std::string_view path)
{
    return path.empty() ? std::vector{&scope} : FindNodes(scope.Children(), path);
}

std::string PathOf(const SceneNode& node, const SceneNode* scope)
{
    if (&node == scope)
        return {};
    auto* parent = node.Parent().Get();
    return !parent || parent == scope ? node.Name() : PathOf(*parent, scope) + "/" + node.Name();
}

}
