#pragma once

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/effect_config.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

// Tells which outputs of a graph's nodes are invoked, each ahead of what it causes: "delay.OnStart". A span begins with
// "mark.While" and ends with "end:mark.While".
class EffectTrace
{
public:
    explicit EffectTrace(std::function<void(const std::string&)> tell) : _tell(std::move(tell)) {}

    // Until the graph is linked anew. The name of the graph may stand before each line.
    void Watch(const Configs::EffectConfig& graph, const std::string& prefix = "")
    {
        for (auto& [guid, node] : graph.Nodes)
            for (auto* port : node->OutputPorts)
                if (dynamic_cast<ActionOutputPort*>(port))
                    Listen<ActionInputPort, const EffectContext&>(*port, prefix);
                else if (dynamic_cast<TriggerOutputPort*>(port))
                    Listen<TriggerInputPort, const EffectContext&, Entity>(*port, prefix);
                else if (dynamic_cast<WhileOutputPort*>(port))
                    Listen<WhileInputPort, const EffectContext&, Entity>(*port, prefix);
    }

private:
    struct Listener
    {
        EffectTrace& Trace;
        std::string Text;
        std::unique_ptr<InputPort> Input;
    };

    template <class TInput, class... Args>
    void Listen(OutputPort& port, const std::string& prefix)
    {
        auto input = std::make_unique<TInput>();
        auto* listener = _listeners
                             .emplace_back(std::make_unique<Listener>(
                                 *this, prefix + port.Owner->Guid() + "." + std::string(port.Name()), nullptr))
                             .get();
        auto tell = [listener](Args...) { listener->Trace._tell(listener->Text); };
        if constexpr (std::same_as<TInput, WhileInputPort>)
            input->Bind(tell, [listener](Args...) { listener->Trace._tell("end:" + listener->Text); });
        else
            input->Bind(tell);
        port.Deserialize();
        port.Connect(*input);
        for (auto* edge : port.GetEdges())
            port.Connect(*edge->InputPort);
        listener->Input = std::move(input);
    }

    std::function<void(const std::string&)> _tell;
    std::vector<std::unique_ptr<Listener>> _listeners;
};

}
