#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Paths of nodes, as "Buy/Label". A step is looked for among the children, and then among all descendants, where it
// must be the only one: so a path holds when somebody wraps its node into another. "Row[1]" is the second of that name.

namespace Lib::Engine
{

class SceneNode;

// What a path finds below one of these nodes or among them: one node, none, or all that an unclear step may mean.
std::vector<SceneNode*> FindNodes(std::span<const std::unique_ptr<SceneNode>> nodes, std::string_view path);

// The same from a node on. An empty path is the node itself.
std::vector<SceneNode*> FindNodes(SceneNode& scope, std::string_view path);

// Every step from the scope to a node below it; without a scope the first step is the root's name.
std::string PathOf(const SceneNode& node, const SceneNode* scope = nullptr);

}
