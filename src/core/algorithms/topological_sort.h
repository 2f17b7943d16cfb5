#pragma once

#include "engine/base/error.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <ranges>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Lib::Algorithms
{

// Orders the nodes of a graph so that each comes after those it depends on. Both callbacks take a node and give a
// range of nodes: those it depends on, and those that depend on it. A loop is an InvalidOperationError.
//
// Of two independent branches the one that is searched last comes first. The search starts at nodes without
// dependencies, in the given order. It keeps its path in a list, so long chains don't exhaust the stack.
template <class TNode, class GetDependencies, class GetChildren>
std::vector<TNode> TopologicalSort(std::vector<TNode> nodes, GetDependencies getDependencies, GetChildren getChildren)
{
    constexpr int onPath = -1;
    constexpr auto loop = "Found a loop! Can't sort a graph with loops";

    struct Visit
    {
        TNode Node;
        std::vector<TNode> Children;
        std::size_t Next = 0;
    };
    std::unordered_map<TNode, int> exitTimes;
    std::vector<Visit> path;
    int time = 0;

    auto enter = [&](TNode node) {
        auto [exitTime, isNew] = exitTimes.try_emplace(node, onPath);
        if (!isNew && exitTime->second == onPath)
            throw Engine::InvalidOperationError(loop);
        if (!isNew)
            return;
        auto&& children = getChildren(node);
        std::vector<TNode> copies(std::ranges::begin(children), std::ranges::end(children));
        path.push_back({std::move(node), std::move(copies)});
    };

    for (const TNode& root : nodes)
    {
        if (!std::ranges::empty(getDependencies(root)))
            continue;
        enter(root);
        while (!path.empty())
        {
            Visit& visit = path.back();
            if (visit.Next < visit.Children.size())
            {
                enter(visit.Children[visit.Next++]);
                continue;
            }
            exitTimes[visit.Node] = time++;
            path.pop_back();
        }
    }

    // whatever no root leads to lies on a loop or behind one
    for (const TNode& node : nodes)
        if (!exitTimes.contains(node))
            throw Engine::InvalidOperationError(loop);

    std::ranges::sort(nodes, std::greater(), [&](const TNode& node) { return exitTimes.at(node); });
    return nodes;
}

}
