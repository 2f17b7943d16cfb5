#pragma once

#include "battle/abilities/effects/effect_context.h"
#include "battle/abilities/nodegraph/node_config.h"
#include "battle/abilities/nodegraph/port_call.h"
#include "engine/describe/type_builder.h"

#include <concepts>
#include <optional>
#include <type_traits>
#include <utility>

// Nodes hand values to each other by pull: a node asks its input, the input asks the output at the other end of its
// edge, and that output's node computes the value for the effect of the context, each time anew.

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Lib::NodeGraph::InputPort;
using Lib::NodeGraph::NodeConfig;
using Lib::NodeGraph::NodePort;
using Lib::NodeGraph::OutputPort;

void LogSecondEdge(const InputPort& input);
// `to` is the port that does the wiring, here and in push ports.
void LogWrongEdge(const NodePort& from, const NodePort& to);
void LogUnboundOutput(const OutputPort& output);

template <class TData>
using GetValueCallback = Lib::NodeGraph::PortCall<TData(const EffectContext&)>;

// Gives values of one type. Configs and assets travel as pointers: DataOutputPort<AudioKey*>.
template <class TData>
class DataOutputPort : public OutputPort
{
public:
    // The function that computes the value; the last one bound counts.
    void Bind(GetValueCallback<TData> callback) { _callback = callback; }

    TData GetValue(const EffectContext& context) const
    {
        if (_callback) [[likely]]
            return _callback(context);
        LogUnboundOutput(*this);
        return TData{};
    }

    bool AcceptMultipleEdges() const override { return true; }
    const Lib::Engine::TypeInfo& PortType() const override { return *Lib::Engine::TypePointer<TData>; }
    // the input decides
    bool CanConnect(const NodePort& other) const override
    {
        return dynamic_cast<const InputPort*>(&other) && other.CanConnect(*this);
    }
    void Connect(InputPort&) override {}
    void Deserialize() override { _callback = {}; }

    static void Describe(Lib::Engine::TypeBuilder<DataOutputPort>& type) { type.template Define<OutputPort>({}); }

private:
    GetValueCallback<TData> _callback;
};

// Takes a value from its one edge, or else its default: DataInputPort<float> Duration = 1. Files write the port as
// this default. A float can come from an int output.
template <class TData>
class DataInputPort : public InputPort
{
public:
    TData DefaultValue{};

    DataInputPort() = default;
    template <class T>
        requires std::convertible_to<T, TData>
    DataInputPort(T defaultValue) : DefaultValue(static_cast<TData>(defaultValue))
    {}

    TData GetValue(const EffectContext& context) const { return _callback ? _callback(context) : GetDefault(); }

    // whether values come from another node, through an edge or without one
    bool HasSource() const { return bool(_callback); }
    // whether it has an edge, also one that brings nothing
    bool IsConnected() const { return !GetEdges().empty(); }

    const Lib::Engine::TypeInfo& PortType() const override { return *Lib::Engine::TypePointer<TData>; }

    bool CanConnect(const NodePort& other) const override
    {
        return InputPort::CanConnect(other) ||
               (std::same_as<TData, float> && &other.PortType() == Lib::Engine::TypePointer<int>);
    }

    void Connect(OutputPort& port) override
    {
        if (_callback)
            return LogSecondEdge(*this);
        if (auto* output = dynamic_cast<DataOutputPort<TData>*>(&port))
        {
            _callback = [output](const EffectContext& context) { return output->GetValue(context); };
            return;
        }
        if constexpr (std::same_as<TData, float>)
            if (auto* output = dynamic_cast<DataOutputPort<int>*>(&port))
            {
                _callback = [output](const EffectContext& context) {
                    return static_cast<float>(output->GetValue(context));
                };
                return;
            }
        LogWrongEdge(port, *this);
    }

    void Deserialize() override { _callback = {}; }

    static void Describe(Lib::Engine::TypeBuilder<DataInputPort>& type)
    {
        if constexpr (IsAuthored)
            type.template Define<InputPort>({FIELD(DefaultValue, .IsWhole = true)});
        else
            type.template Define<InputPort>({});
    }

protected:
    // Entities exist in battles only, and so do interfaces and pairs.
    static constexpr bool IsAuthored = std::is_arithmetic_v<TData> || std::is_enum_v<TData> ||
                                       std::same_as<TData, std::optional<float>> || std::is_pointer_v<TData>;

    virtual TData GetDefault() const { return DefaultValue; }

    GetValueCallback<TData> _callback;
};

}
