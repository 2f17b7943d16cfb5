#pragma once

#include "battle/abilities/effects/effect_context.h"
#include "battle/abilities/nodegraph/node_config.h"
#include "battle/abilities/nodegraph/port_call.h"

#include <vector>

// Nodes tell each other that something happened by push: an output calls, at once and in the order of the edges, what
// the nodes at the other ends have bound to their inputs.
//
//     Start.Bind([this](const EffectContext& context) { OnStarted(context); });
//     OnStart.Invoke(context);
//
// - Actions are bare signals, triggers are about one entity, and while ports tell the begin and the end of a span.
// - Nodes bind their inputs when they are enabled: outputs copy the handlers when edges are wired.
// - A handler may invoke the same output again. One that throws ends the call; the error reaches whoever invoked.

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Lib::NodeGraph::InputPort;
using Lib::NodeGraph::NodeConfig;
using Lib::NodeGraph::NodePort;
using Lib::NodeGraph::OutputPort;

template <class... Args>
using PushHandler = Lib::NodeGraph::PortCall<void(const EffectContext&, Args...)>;

template <class... Args>
class PushHandlers
{
public:
    void Add(PushHandler<Args...> handler) { _handlers.push_back(handler); }
    void Add(const PushHandlers& others)
    {
        _handlers.insert(_handlers.end(), others._handlers.begin(), others._handlers.end());
    }
    void Clear() { _handlers.clear(); }
    bool IsEmpty() const { return _handlers.empty(); }

    void Invoke(const EffectContext& context, Args... args) const
    {
        for (auto& handler : _handlers)
            handler(context, args...);
    }

private:
    std::vector<PushHandler<Args...>> _handlers;
};

class ActionInputPort : public InputPort
{
public:
    PushHandlers<> OnTriggered;

    void Bind(PushHandler<> onTriggered) { OnTriggered.Add(onTriggered); }

    const Lib::Engine::TypeInfo& PortType() const override;
    bool CanConnect(const NodePort& other) const override;
    void Connect(OutputPort&) override {}
    void Deserialize() override { OnTriggered.Clear(); }

    static void Describe(Lib::Engine::TypeBuilder<ActionInputPort>& type);
};

class ActionOutputPort : public OutputPort
{
public:
    void Invoke(const EffectContext& context) const { _connections.Invoke(context); }

    bool AcceptMultipleEdges() const override { return true; }
    const Lib::Engine::TypeInfo& PortType() const override;
    bool CanConnect(const NodePort& other) const override;
    void Connect(InputPort& port) override;
    void Deserialize() override { _connections.Clear(); }

    static void Describe(Lib::Engine::TypeBuilder<ActionOutputPort>& type);

private:
    PushHandlers<> _connections;
};

// Stops a node. Takes any number of edges, from triggers too, and none of them makes the node depend on another one:
// two nodes may stop each other.
class InterruptInputPort : public ActionInputPort
{
public:
    bool AcceptMultipleEdges() const override { return true; }
    bool CreatesDependency() const override { return false; }
    const Lib::Engine::TypeInfo& PortType() const override;

    static void Describe(Lib::Engine::TypeBuilder<InterruptInputPort>& type);
};

class TriggerInputPort : public InputPort
{
public:
    PushHandlers<Entity> OnTriggered;

    void Bind(PushHandler<Entity> onTriggered) { OnTriggered.Add(onTriggered); }

    bool AcceptMultipleEdges() const override { return true; }
    const Lib::Engine::TypeInfo& PortType() const override;
    void Connect(OutputPort&) override {}
    void Deserialize() override { OnTriggered.Clear(); }

    static void Describe(Lib::Engine::TypeBuilder<TriggerInputPort>& type);
};

// Feeds while inputs as well, with a span that ends at once, and interrupts.
class TriggerOutputPort : public OutputPort
{
public:
    void Invoke(const EffectContext& context, Entity entity) const { _connections.Invoke(context, entity); }

    bool AcceptMultipleEdges() const override { return true; }
    const Lib::Engine::TypeInfo& PortType() const override;
    bool CanConnect(const NodePort& other) const override;
    void Connect(InputPort& port) override;
    void Deserialize() override { _connections.Clear(); }

    static void Describe(Lib::Engine::TypeBuilder<TriggerOutputPort>& type);

private:
    PushHandlers<Entity> _connections;
};

class WhileInputPort : public InputPort
{
public:
    PushHandlers<Entity> OnStart;
    PushHandlers<Entity> OnFinish;

    void Bind(PushHandler<Entity> onStart, PushHandler<Entity> onFinish)
    {
        OnStart.Add(onStart);
        OnFinish.Add(onFinish);
    }

    const Lib::Engine::TypeInfo& PortType() const override;
    bool CanConnect(const NodePort& other) const override;
    void Connect(OutputPort&) override {}
    void Deserialize() override;

    static void Describe(Lib::Engine::TypeBuilder<WhileInputPort>& type);
};

// Spans of several entities may overlap. Who needs to know which ones are open keeps a list.
class WhileOutputPort : public OutputPort
{
public:
    void Start(const EffectContext& context, Entity entity) const { _onStart.Invoke(context, entity); }
    void Finish(const EffectContext& context, Entity entity) const { _onFinish.Invoke(context, entity); }

    bool AcceptMultipleEdges() const override { return true; }
    const Lib::Engine::TypeInfo& PortType() const override;
    bool CanConnect(const NodePort& other) const override;
    void Connect(InputPort& port) override;
    void Deserialize() override;

    static void Describe(Lib::Engine::TypeBuilder<WhileOutputPort>& type);

private:
    PushHandlers<Entity> _onStart;
    PushHandlers<Entity> _onFinish;
};

}
