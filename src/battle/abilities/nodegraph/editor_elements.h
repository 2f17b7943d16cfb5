#pragma once

#include "engine/base/color.h"
#include "engine/base/rect.h"
#include "engine/base/vectors.h"
#include "engine/describe/class_info.h"
#include "engine/describe/forward.h"

#include <string>
#include <utility>
#include <vector>

// What a graph stores for whoever edits it.

namespace Lib::NodeGraph
{

class EdgeConfig;
class GraphConfig;
class NodeConfig;

// A titled frame around nodes.
struct Group
{
    std::string Title;
    Engine::Color Color{0, 0, 0, 0.3f};
    Engine::Rect Position;
    Engine::Vector2 Size{0, 0};
    std::vector<std::string> InnerNodeGuiDs;

    Group() = default;
    Group(std::string title, Engine::Vector2 position) : Title(std::move(title)), Position{position.x, position.y} {}

    // gives a new frame its size
    void Created();

    static void Describe(Engine::TypeBuilder<Group>& type);
};

// A view that stays open over the graph.
struct PinnedElement
{
    static constexpr Engine::Vector2 DEFAULT_SIZE{150, 200};

    const Engine::ClassInfo* EditorType = nullptr;
    bool Opened = false;
    Engine::Rect Position;

    PinnedElement() = default;
    explicit PinnedElement(const Engine::ClassInfo& editorType)
        : EditorType(&editorType),
          Opened(true),
          Position{0, 0, DEFAULT_SIZE.x, DEFAULT_SIZE.y}
    {}

    static void Describe(Engine::TypeBuilder<PinnedElement>& type);
};

// One edit: what was added or removed. Nothing when a node got other ports.
struct GraphChanges
{
    GraphConfig* Graph = nullptr;
    const EdgeConfig* AddedEdge = nullptr;
    const Group* AddedGroups = nullptr;
    NodeConfig* AddedNode = nullptr;
    const EdgeConfig* RemovedEdge = nullptr;
    const Group* RemovedGroups = nullptr;
    NodeConfig* RemovedNode = nullptr;
};

}
