#pragma once

#include "battle/abilities/nodegraph/edge_config.h"
#include "battle/abilities/nodegraph/node_port.h"
#include "engine/base/rect.h"
#include "engine/base/vectors.h"
#include "engine/describe/class_info.h"

#include <memory>
#include <ranges>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::NodeGraph
{

class GraphConfig;

// Marks classes whose ports count as ports of the node that has them as a member: type.Define<PortContainer>({...}).
struct PortContainer
{
    static void Describe(Engine::TypeBuilder<PortContainer>& type);
};

// The base of all nodes. A node class has its ports and parts as members, names them in its description and binds what
// they do when it is enabled:
//
//   class AddNode final : public NodeConfig
//   {
//   public:
//       DataInputPort<float> A;
//       DataInputPort<float> B = 1;
//       DataOutputPort<float> Result;
//
//       void OnEnable() override
//       {
//           Result.Bind([this](const EffectContext& context) { return A.GetValue(context) + B.GetValue(context); });
//       }
//       static void Describe(TypeBuilder<AddNode>& type);
//   };
//
//   void AddNode::Describe(TypeBuilder<AddNode>& type)
//   {
//       type.Define<NodeConfig>({
//           FIELD(A),
//           FIELD(B, .Tooltip = "What is added to A."),
//           FIELD(Result),
//       });
//   }
//
// Its ports are listed in this order, then those of its bases; FIELD(Start, .Order = -1000) comes before all with a
// higher number. A node is data: what differs between two runs of a graph never stands in it.
class NodeConfig
{
public:
    NodeConfig() = default;
    NodeConfig(const NodeConfig&) = delete;
    NodeConfig& operator=(const NodeConfig&) = delete;
    virtual ~NodeConfig() = default;

    GraphConfig* BaseGraph = nullptr;

    // in the order listed, once the node was initialized
    std::vector<InputPort*> InputPorts;
    std::vector<OutputPort*> OutputPorts;

    // for whoever edits graphs
    std::string CustomName;
    Engine::Rect Position;
    bool Debug = false;
    bool Expanded = true;
    bool NodeLock = false;

    // its key in the graph
    const std::string& Guid() const { return _guid; }

    // "Wait | before the burst"
    virtual std::string DisplayName() const;
    // the class's name without "Node"
    virtual std::string TypeName() const;
    virtual std::string_view LayoutStyle() const { return {}; }
    virtual bool Unlockable() const { return true; }
    virtual bool IsLocked() const { return NodeLock; }

    // Binds the calls of the node's ports. They are listed and reset, no edge is wired yet.
    virtual void OnEnable() {}

    virtual std::string ToString() const;

    // A new node with an identity of its own; none for a class that is no node.
    static std::unique_ptr<NodeConfig> CreateFromType(const Engine::ClassInfo& nodeType, Engine::Vector2 position);

    template <class T>
    static std::unique_ptr<T> CreateFromType(Engine::Vector2 position)
    {
        return std::unique_ptr<T>(static_cast<T*>(CreateFromType(*Engine::TypePointer<T>->Class, position).release()));
    }
    void NodeCreated();

    // `guid` is its key in the graph, for nodes from files, which have no other identity
    void Initialize(GraphConfig& graph, const std::string& guid);

    // For nodes that have replaced a part: links the graph anew. The old part must live until then.
    void ReInitialize();

    void EnablePorts();

    // A port by its name, or by "Part.Port". None for a name that two ports share.
    InputPort* FindInput(std::string_view name) const;
    OutputPort* FindOutput(std::string_view name) const;

    // The nodes at the other ends of all edges, once for each edge.
    std::vector<NodeConfig*> GetInputNodes(bool dependenciesOnly) const;
    std::vector<NodeConfig*> GetOutputNodes(bool dependentsOnly) const;

    // The node itself and all that it depends on, or that depend on it, in the order found.
    std::vector<NodeConfig*> GetAllDependencies();
    std::vector<NodeConfig*> GetAllDependents();

    // An error entry about the node's graph. The tag may be empty.
    void LogError(std::string_view tag, std::string message) const;

    static void Describe(Engine::TypeBuilder<NodeConfig>& type);

private:
    void InitializePorts();

    std::string _guid;
};

}
