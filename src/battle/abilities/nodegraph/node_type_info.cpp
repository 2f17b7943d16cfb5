/*
 * Finds the ports of a node, those inside its parts included, from the described members of its
 * class. The members of a class are collected and sorted at first need and kept in one shared map.
 * ListPorts then walks a concrete node by these lists, turns offsets into addresses and enters
 * what it finds in the node. Parts are walked the same way, each by its own class.
 */
#include "battle/abilities/nodegraph/node_type_info.h"

#include "battle/abilities/nodegraph/node_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_table.h"
#include "engine/describe/values.h"

#include <algorithm>
#include <unordered_map>

namespace Lib::NodeGraph
{

namespace
{

using Engine::PlacedField;

std::unordered_map<const Engine::ClassInfo*, NodeTypeInfo>& Infos()
{
    // Made with new and not deleted, so the map outlives all other statics.
    static auto& infos = *new std::unordered_map<const Engine::ClassInfo*, NodeTypeInfo>;
    return infos;
}

std::vector<PlacedField> ListMembers(const Engine::ClassInfo& type)
{
    std::vector<PlacedField> members;
    // `offset` is where the owner starts in the whole object: a field at 8 of an ancestor at 16 is
    // placed at 24.
    auto add = [&](const Engine::ClassInfo& owner, std::uint32_t offset) {
        for (auto& field : owner.Fields)
            if (!field.Property)
                members.push_back({&field, offset + field.Offset, &owner, offset});
    };
    add(type, 0);
    for (auto& ancestor : type.Ancestors)
        if (!ancestor.IsMarker)
            add(*ancestor.Class, ancestor.Offset);
    // Must be stable: within the public and the non-public members, the class's own stay before
    // the inherited ones.
    std::ranges::stable_partition(members, [](const PlacedField& member) { return !member.Row->NonPublic; });
    return members;
}

bool IsPort(const Engine::TypeInfo& type) { return type.Class && type.Class->Is(Engine::TypeOf<NodePort>()); }

// Parts are members, or owned by one when their class is chosen by the author.
bool IsContainer(const Engine::TypeInfo& type)
{
    // For an owned part the declared class decides here. Which object is really in it matters only
    // in the walk.
    auto* info = type.Kind == Engine::TypeKind::Owned ? type.Element->Class : type.Class;
    return info && info->Is(Engine::TypeOf<PortContainer>());
}

NodeTypeInfo MakeInfo(const Engine::ClassInfo& type)
{
    NodeTypeInfo info{ListMembers(type), {}};
    std::ranges::copy_if(info.Members, std::back_inserter(info.PortMembers), [](const PlacedField& member) {
        return IsPort(*member.Row->Type) || IsContainer(*member.Row->Type);
    });
    // Equal order numbers keep the order of Members: orders 0, -1000, 0 put the second member
    // first and leave the other two as they were.
    std::ranges::stable_sort(info.PortMembers, {}, [](const PlacedField& member) { return member.Row->Order; });
    return info;
}

class PortLister
{
public:
    explicit PortLister(NodeConfig& node) : _node(node) {}

    // `part` is the member that holds the object; none for the node itself
    void Walk(const Engine::WholeObject& object, const Engine::Field* part)
    {
        for (auto& member : GetNodeTypeInfo(*object.Class).PortMembers)
        {
            auto& type = *member.Row->Type;
            void* data = static_cast<char*>(object.Object) + member.Offset;
            if (IsPort(type))
            {
                auto* port = static_cast<NodePort*>(Engine::Cast({data, type.Class}, Engine::TypeOf<NodePort>()));
                Add(*port, *member.Row, part);
                continue;
            }
            if (type.Kind != Engine::TypeKind::Owned)
            {
                Walk({data, type.Class}, member.Row);
                continue;
            }
            // one that the file left empty starts as a new node has it
            if (!type.Pointer->Get(data))
                Engine::CopyValue(data, static_cast<const char*>(Engine::DefaultOf(*object.Class)) + member.Offset,
                                  type);
            // Still empty if the default has no part either; then there are no ports to list.
            // Otherwise the walk goes by the class of the body, not by that of the member.
            if (auto body = Engine::Pointed(data, type); body.Object && body.Class)
                Walk(body, member.Row);
        }
    }

private:
    void Add(NodePort& port, const Engine::Field& row, const Engine::Field* part)
    {
        port.Owner = &_node;
        port.MemberInfo = &row;
        port.Part = part;
        port.RemoveEdges();
        if (auto* input = dynamic_cast<InputPort*>(&port))
            _node.InputPorts.push_back(input);
        else if (auto* output = dynamic_cast<OutputPort*>(&port))
            _node.OutputPorts.push_back(output);
        else
            Engine::Logging::DebugLogger::LogError(
                Engine::Format("Located a port of an unexpected type: {0} in {1}", port, row.Name));
    }

    NodeConfig& _node;
};

}

const NodeTypeInfo& GetNodeTypeInfo(const Engine::ClassInfo& type)
{
    // References into an unordered_map survive insertions. Walk relies on it: while it goes
    // through the PortMembers of one class, a part inside may add the info of another.
    auto found = Infos().find(&type);
    return found != Infos().end() ? found->second : Infos().emplace(&type, MakeInfo(type)).first->second;
}

std::size_t CountNodeTypeInfos() { return Infos().size(); }

void ListPorts(NodeConfig& node)
{
    // Add only appends, so a second listing without this would have each port twice.
    node.InputPorts.clear();
    node.OutputPorts.clear();
    // Member offsets count from the start of the whole object, so the node is resolved to that
    // first.
    PortLister(node).Walk(Engine::Resolve(&node, *Engine::TypePointer<NodeConfig>), nullptr);
}

}
