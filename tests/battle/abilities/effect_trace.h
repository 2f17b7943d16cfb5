/*
 * Listens in on a graph: to each action or trigger output it connects an input of its own that
 * passes "node.port" to a callback. Watch has to come before the outputs of interest are invoked,
 * and the EffectTrace must outlive the links and stay in place, since its listeners point back to
 * it.
 */
#pragma once

#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/graph/action_ports.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

// Tells which outputs of a graph's nodes are invoked, each ahead of what it causes: "delay.OnStart".
class EffectTrace
{
public:
    explicit EffectTrace(std::function<void(const std::string&)> tell) : _tell(std::move(tell)) {}

    // until the graph is linked anew
    void Watch(const Configs::EffectConfig& graph)
    {
        for (auto& [guid, node] : graph.Nodes)
            for (auto* port : node->OutputPorts)
                if (dynamic_cast<ActionOutputPort*>(port))
                    Listen<ActionInputPort, const EffectContext&>(*port);
                else if (dynamic_cast<TriggerOutputPort*>(port))
                    Listen<TriggerInputPort, const EffectContext&, Entity>(*port);
    }

private:
    struct Listener
    {
        EffectTrace& Trace;
        std::string Text;
        std::unique_ptr<InputPort> Input;
    };

    template <class TInput, class... Args>
    void Listen(OutputPort& port)
    {
        auto input = std::make_unique<TInput>();
        // Held by unique_ptr, so that the address caught by the callback survives growth of the
        // vector.
        auto* listener = _listeners
                             .emplace_back(std::make_unique<Listener>(
                                 *this, port.Owner->Guid() + "." + std::string(port.Name()), nullptr))
                             .get();
        input->Bind([listener](Args...) { listener->Trace._tell(listener->Text); });
        port.Deserialize();
        // The own input is connected first and the graph's edges again after it; otherwise an
        // output would be told after everything it sets off.
        port.Connect(*input);
        for (auto* edge : port.GetEdges())
            port.Connect(*edge->InputPort);
        listener->Input = std::move(input);
    }

    std::function<void(const std::string&)> _tell;
    std::vector<std::unique_ptr<Listener>> _listeners;
};

}
