/*
 * Resolves a parameter by name when an effect runs, and exchanges the typed half of the node when
 * another parameter is chosen in the graph. SetParameterName looks the name up in the graph's own
 * bag, finds the implementation described for its value type and hands it to Replace. Later the
 * port bound by that implementation calls FindParameter, which asks the root ability's bag first
 * and the effect's second. Both paths compare types by address, so a value is never converted from
 * one type to another.
 */
#include "battle/abilities/nodes/values/parameter_node.h"

#include "battle/abilities/effects/effect_config.h"
#include "config/abilities/ability_config.h"
#include "core/logging/debug_logger.h"
#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/values.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Lib::Engine::Format;
using Lib::Engine::TypeInfo;
using Lib::Engine::Logging::DebugLogger;
using Lib::NodeGraph::IParameter;
using Lib::NodeGraph::ParameterBag;
using Lib::NodeGraph::PrettyName;

namespace
{

// Returns null for a missing name without a log, so that the caller can try the next bag. A
// parameter of another type is logged here and then counts as missing.
const IParameter* FindIn(const ParameterBag& bag, std::string_view name, const TypeInfo& type)
{
    auto* parameter = bag.TryGetParameter(name);
    if (!parameter || &parameter->GetValueType() == &type)
        return parameter;
    DebugLogger::LogError("ParameterImpl", Format("Parameter {0} expected to be of type {1} but is {2}", name,
                                                  PrettyName(type), PrettyName(parameter->GetValueType())));
    return nullptr;
}

void LogNotFound(std::string_view tag, std::string_view name, const Lib::Engine::Asset* graph)
{
    DebugLogger::LogError(tag, Format("Parameter not found {0} for effect {1}", name, graph ? graph->Text() : ""),
                          graph);
}

}

const IParameter* ParameterNode::FindParameter(const EffectContext& context, std::string_view name,
                                               const TypeInfo& type)
{
    // A mismatch in the ability's bag doesn't end the search: the effect's own parameter of that
    // name can still answer.
    if (auto* ability = context.EffectComponent.RootAbility.Resource())
        if (auto* parameter = FindIn(ability->Parameters, name, type))
            return parameter;
    auto* parameter = FindIn(context.EffectConfig.Parameters, name, type);
    // A mismatch in the effect's bag leaves two log entries, the one from FindIn and this one.
    if (!parameter)
        LogNotFound("ParameterImpl", name, &context.EffectConfig);
    return parameter;
}

std::string ParameterNode::TypeName() const
{
    auto* type = GetValueType();
    return type ? PrettyName(*type) : "Parameter";
}

// Has to spell the name just as ParameterImpl::Describe registers it, since SetParameterName finds
// the implementation by this string.
std::string ParameterNode::ImplName(const TypeInfo& valueType)
{
    return "ParameterImpl<" + PrettyName(valueType) + ">";
}

void ParameterNode::Replace(std::unique_ptr<IParameterImpl> impl)
{
    // the graph's wiring leads to the old one until it is linked anew
    auto old = std::exchange(_impl, std::move(impl));
    // The old implementation is destroyed only on return, after the node has been initialized with
    // the new one.
    ReInitialize();
}

void ParameterNode::SetParameterName(const std::string& parameterName, const std::function<void()>& onTypeChanged)
{
    if (Lib::Engine::Trim(parameterName).empty())
        return Replace(std::make_unique<PlaceholderParameterImpl>());

    auto* parameter = BaseGraph ? BaseGraph->Parameters.TryGetParameter(parameterName) : nullptr;
    if (!parameter)
        return LogNotFound(ToString(), parameterName, BaseGraph);
    CustomName = parameterName;
    // With the same type the ports stay as they are, so a new name is enough. The placeholder's
    // type is null and matches no parameter, so the first choice goes on to create an
    // implementation.
    if (&parameter->GetValueType() == GetValueType())
        return _impl->SetParameterName(parameterName);

    auto* type = Lib::Engine::Types().Find(ImplName(parameter->GetValueType()));
    if (!type)
        throw Lib::Engine::KeyNotFoundError("No parameter node gives a " + PrettyName(parameter->GetValueType()));
    // The created object is known only by its described type. Cast leads it to its IParameterImpl
    // base before static_cast gives the pointer that type.
    std::unique_ptr<IParameterImpl> impl(static_cast<IParameterImpl*>(
        Lib::Engine::Cast({Lib::Engine::Create(*type), type}, Lib::Engine::TypeOf<IParameterImpl>())));
    // Named before Replace, so that the node is never initialized with a nameless implementation.
    impl->SetParameterName(parameterName);
    // The node still holds the old implementation here, so the callback finds the old type and
    // ports.
    if (onTypeChanged)
        onTypeChanged();
    Replace(std::move(impl));
}

void ParameterNode::Describe(Lib::Engine::TypeBuilder<ParameterNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(_impl),
    });
}

void ParameterNode::IParameterImpl::Describe(Lib::Engine::TypeBuilder<IParameterImpl>& type)
{
    type.Define<Lib::NodeGraph::PortContainer>({});
}

void ParameterNode::PlaceholderParameterImpl::Describe(Lib::Engine::TypeBuilder<PlaceholderParameterImpl>& type)
{
    type.Define<IParameterImpl>({});
}

}
