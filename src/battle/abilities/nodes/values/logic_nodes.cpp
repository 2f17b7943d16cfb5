/*
 * Works out yes-or-no values and picks between numbers when an output is read. Each OnEnable binds
 * the output to a lambda that pulls its inputs, so a read runs backwards through the graph from
 * the node that asks. CompareNode fetches both values and leaves the test to its subclass; the
 * float and int versions each establish greater, equal and less, and let Holds pick by the type.
 */
#include "battle/abilities/nodes/values/logic_nodes.h"

#include "core/basis/string_enum.h"
#include "core/math/vector_extension.h"
#include "engine/base/error.h"
#include "engine/base/random.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Lib::Engine::TypeBuilder;
using Lib::Engine::Mathematics::VectorExtension;

namespace
{

// Close numbers are equal, whichever is greater.
bool Holds(CompareType type, bool isGreater, bool isEqual, bool isLess)
{
    // More than one flag can be true. For 1.0000001 against 1, isGreater and isEqual both hold:
    // Greater says no, while GreaterOrEqual, Equal and LessOrEqual say yes.
    switch (type)
    {
    case CompareType::Greater:
        return isGreater && !isEqual;
    case CompareType::GreaterOrEqual:
        return isGreater || isEqual;
    case CompareType::Equal:
        return isEqual;
    case CompareType::LessOrEqual:
        return isLess || isEqual;
    case CompareType::Less:
        return isLess && !isEqual;
    }
    // Reached by a number that is none of the enumerators. With no default in the switch, a
    // compiler can still warn when a new one isn't handled.
    throw Lib::Engine::OutOfRangeError("Unknown comparison", "Type");
}

}

void AndNode::OnEnable()
{
    NodeConfig::OnEnable();
    // A is read first, so B is the input that may stay unread.
    Value.Bind([this](const EffectContext& context) { return A.GetValue(context) && B.GetValue(context); });
}

void OrNode::OnEnable()
{
    NodeConfig::OnEnable();
    Value.Bind([this](const EffectContext& context) { return A.GetValue(context) || B.GetValue(context); });
}

void RandomNode::OnEnable()
{
    NodeConfig::OnEnable();
    // Strictly less, so that a draw of exactly 0 doesn't pass at a probability of 0.
    Value.Bind(
        [this](const EffectContext& context) { return Lib::Engine::Random::Float() < Probability.GetValue(context); });
}

template <class T>
void CompareNode<T>::OnEnable()
{
    NodeConfig::OnEnable();
    Result.Bind([this](const EffectContext& context) {
        // Read into a local first, as C++ leaves the order of two arguments open. With random
        // nodes behind both inputs, that order decides which draws first.
        auto a = ValueA.GetValue(context);
        return Compare(a, ValueB.GetValue(context));
    });
}

template <class T>
std::string CompareNode<T>::TypeName() const
{
    // A type without a text shows as "?", so a node can still be named where Holds would throw.
    return "Compare " + Lib::Basis::StringEnum::GetStringValue(Type).value_or("?");
}

// The base gives both versions the same name; the suffix tells them apart, as in "Compare >=
// (float)".
std::string CompareFloatNode::TypeName() const { return CompareNode::TypeName() + " (float)"; }
std::string CompareIntNode::TypeName() const { return CompareNode::TypeName() + " (int)"; }

bool CompareFloatNode::Compare(float a, float b) const
{
    // Order is tested exactly and equality loosely, which is why Holds must settle the overlap.
    return Holds(Type, a > b, VectorExtension::AreApproximatelyEqual(a, b), a < b);
}
bool CompareIntNode::Compare(int a, int b) const { return Holds(Type, a > b, a == b, a < b); }

template <class T>
void IfValueNode<T>::OnEnable()
{
    NodeConfig::OnEnable();
    Result.Bind([this](const EffectContext& context) {
        return Input.GetValue(context) ? TrueValue.GetValue(context) : FalseValue.GetValue(context);
    });
}

void AndNode::Describe(TypeBuilder<AndNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(A),
        FIELD(B),
        FIELD(Value),
    });
}

void OrNode::Describe(TypeBuilder<OrNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(A),
        FIELD(B),
        FIELD(Value),
    });
}

void RandomNode::Describe(TypeBuilder<RandomNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Probability),
        FIELD(Value),
    });
}

void Describe(Lib::Engine::EnumBuilder<CompareType>& values)
{
    // TypeName puts these texts behind "Compare".
    values.Define({
        VALUE(Greater, ">"),
        VALUE(GreaterOrEqual, ">="),
        VALUE(Equal, "=="),
        VALUE(LessOrEqual, "<="),
        VALUE(Less, "<"),
    });
}

template <class T>
void CompareNode<T>::Describe(TypeBuilder<CompareNode>& type)
{
    // The word template is needed because the type of the builder depends on T; without it the <
    // would be read as less-than.
    type.template Define<NodeConfig>({
        FIELD(ValueA, .Tooltip = "Value to compare."),
        FIELD(ValueB, .Tooltip = "Value to compare the first value with."),
        FIELD(Type, .Tooltip = "Type of comparison."),
        FIELD(Result, .Tooltip = "The result of the comparison."),
    });
}

// The list is empty because the ports and the type of comparison are described by the base.
void CompareFloatNode::Describe(TypeBuilder<CompareFloatNode>& type) { type.Define<CompareNode<float>>({}); }
void CompareIntNode::Describe(TypeBuilder<CompareIntNode>& type) { type.Define<CompareNode<int>>({}); }

template <class T>
void IfValueNode<T>::Describe(TypeBuilder<IfValueNode>& type)
{
    type.template Define<NodeConfig>({
        FIELD(Input, .Tooltip = "The input boolean value."),
        FIELD(TrueValue, .Tooltip = "Value to return if Input is True."),
        FIELD(FalseValue, .Tooltip = "Value to return if Input is False."),
        FIELD(Result, .Tooltip = "The selected value."),
    });
}

void IfFloatNode::Describe(TypeBuilder<IfFloatNode>& type) { type.Define<IfValueNode<float>>({}); }
void IfIntNode::Describe(TypeBuilder<IfIntNode>& type) { type.Define<IfValueNode<int>>({}); }

// The bodies of the templates are visible only here, so other files can't instantiate them. A node
// for a further T needs its line here, too.
template class CompareNode<float>;
template class CompareNode<int>;
template class IfValueNode<float>;
template class IfValueNode<int>;

}
