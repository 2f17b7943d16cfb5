#pragma once

#include "engine/describe/class_info.h"

#include <cstddef>
#include <vector>

namespace Lib::NodeGraph
{

class NodeConfig;

// What the graph needs to know about a class of nodes or parts. Made once per class, at first need.
struct NodeTypeInfo
{
    // All described members: the class's own before inherited ones, public before non-public ones.
    std::vector<Engine::PlacedField> Members;

    // Those that are ports or contain some, by their order numbers.
    std::vector<Engine::PlacedField> PortMembers;
};

const NodeTypeInfo& GetNodeTypeInfo(const Engine::ClassInfo& type);

// how many classes were asked for
std::size_t CountNodeTypeInfos();

// Fills the node's lists with its ports and those of its parts, and tells the ports where they stand.
void ListPorts(NodeConfig& node);

}
