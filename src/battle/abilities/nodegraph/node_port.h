#pragma once

#include "engine/describe/forward.h"

#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

struct Field;
struct TypeInfo;

}

namespace Lib::NodeGraph
{

class EdgeConfig;
class NodeConfig;

// Where edges meet nodes. Node classes have ports as plain members; see NodeConfig.
//
// Ports belong to the authored graph: all that run it share them, so they hold wiring and defaults, never the state
// of a run.
class NodePort
{
public:
    NodePort() = default;
    NodePort(const NodePort&) = delete;
    NodePort& operator=(const NodePort&) = delete;
    virtual ~NodePort() = default;

    // Set when the node lists its ports. The port of a part belongs to the node, too.
    NodeConfig* Owner = nullptr;
    const Engine::Field* MemberInfo = nullptr;
    // the member that holds the part; none for the node's own ports
    const Engine::Field* Part = nullptr;

    std::string_view Name() const;
    // empty without one
    std::string_view Tooltip() const;

    // for the graph's Connect
    virtual bool AcceptMultipleEdges() const { return false; }

    // what it carries
    virtual const Engine::TypeInfo& PortType() const = 0;

    // whether an author may connect them; loading doesn't ask
    virtual bool CanConnect(const NodePort& other) const { return &other.PortType() == &PortType(); }

    // forgets all wiring, before nodes bind their calls and edges are wired
    virtual void Deserialize() {}

    // when all edges of the graph are wired
    virtual void OnEnable() {}

    void Add(EdgeConfig& edge) { _edges.push_back(&edge); }
    void Remove(const EdgeConfig& edge) { std::erase(_edges, &edge); }
    void RemoveEdges() { _edges.clear(); }
    // Changes with Add and Remove. Copy it to disconnect while walking.
    const std::vector<EdgeConfig*>& GetEdges() const { return _edges; }

    // the port's class, for messages
    std::string ToString() const;

    static void Describe(Engine::TypeBuilder<NodePort>& type);

private:
    std::vector<EdgeConfig*> _edges;
};

class OutputPort;

class InputPort : public NodePort
{
public:
    // whether the node at the other end of an edge must come before this one
    virtual bool CreatesDependency() const { return true; }

    // Wires an edge. Of the two ends the input is called first.
    virtual void Connect(OutputPort& port) = 0;

    static void Describe(Engine::TypeBuilder<InputPort>& type);
};

class OutputPort : public NodePort
{
public:
    virtual void Connect(InputPort& port) = 0;

    static void Describe(Engine::TypeBuilder<OutputPort>& type);
};

}
