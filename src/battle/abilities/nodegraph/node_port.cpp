/*
 * Answers for ports from the member row that is set when a node lists its ports; a port not listed
 * yet has an empty name and tooltip.
 */
#include "battle/abilities/nodegraph/node_port.h"

#include "engine/base/type_name.h"
#include "engine/describe/type_builder.h"

namespace Lib::NodeGraph
{

std::string_view NodePort::Name() const { return MemberInfo ? MemberInfo->Name : ""; }

std::string_view NodePort::Tooltip() const { return MemberInfo && MemberInfo->Tooltip ? MemberInfo->Tooltip : ""; }

// typeid looks at the object here, so a derived port gives its own class.
std::string NodePort::ToString() const { return Engine::ShortTypeName(typeid(*this)); }

void NodePort::Describe(Engine::TypeBuilder<NodePort>& type) { type.Define({}); }

void InputPort::Describe(Engine::TypeBuilder<InputPort>& type) { type.Define<NodePort>({}); }

void OutputPort::Describe(Engine::TypeBuilder<OutputPort>& type) { type.Define<NodePort>({}); }

}
