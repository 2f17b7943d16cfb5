/*
 * Does the arithmetic of a graph when an output is read: OnEnable binds the result to a lambda
 * that pulls the inputs, applies the formula and stores nothing. The operations on two numbers
 * share the binding and the description in ABinaryMathNode and differ in the Compute they
 * override. The other nodes bind their own formula, with Clamp and ToInt as helpers.
 */
#include "battle/abilities/nodes/values/math_nodes.h"

#include "engine/base/format.h"
#include "engine/base/numbers.h"

#include <cmath>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Lib::Engine::TypeBuilder;

namespace
{

// The first limit wins where they are in the wrong order. What is no number stays so.
float Clamp(float value, float min, float max)
{
    // The lower limit is tested first. With limits of 5 and 2, a 3 gives 5, but a 7 gets past this
    // test and gives 2. std::clamp would be undefined for such limits.
    if (value < min)
        return min;
    return value > max ? max : value;
}

int ToInt(float value, ConvertToIntNode::ConvertionType type)
{
    switch (type)
    {
        using enum ConvertToIntNode::ConvertionType;
    case Floor:
        // Floor and ceil come before the conversion, so TruncTo gets a number that is already
        // whole and has no fraction to cut.
        return Lib::Engine::TruncTo<int>(std::floor(value));
    case Ceil:
        return Lib::Engine::TruncTo<int>(std::ceil(value));
    case Round:
        return Lib::Engine::RoundTo<int>(value);
    }
    // Reached only by a number that is none of the three ways.
    throw Lib::Engine::OutOfRangeError("Unknown way to round", "Type");
}

}

void ABinaryMathNode::OnEnable()
{
    NodeConfig::OnEnable();
    Result.Bind([this](const EffectContext& context) {
        // A local fixes the order, A before B. As two arguments of one call they could be read
        // either way round, which matters if both draw random numbers.
        auto a = A.GetValue(context);
        return Compute(a, B.GetValue(context));
    });
}

void LerpNode::OnEnable()
{
    NodeConfig::OnEnable();
    Result.Bind([this](const EffectContext& context) {
        auto a = A.GetValue(context);
        auto b = B.GetValue(context);
        // Only T is clamped, so A may be the greater one: from 10 to 4, a T of 0.5 gives 7, and
        // 1.5 gives 4 just as 1 does. A T that is no number makes the result no number.
        return a + (b - a) * Clamp(T.GetValue(context), 0, 1);
    });
}

void ClampNode::OnEnable()
{
    NodeConfig::OnEnable();
    Result.Bind([this](const EffectContext& context) {
        auto value = Value.GetValue(context);
        auto min = Min.GetValue(context);
        // Clamp takes its limits as they come; nothing sorts them on the way.
        return Clamp(value, min, Max.GetValue(context));
    });
}

void DurationCalcNode::OnEnable()
{
    NodeConfig::OnEnable();
    // A distance of 12 at a speed of 4 gives 3. A speed of 0 gives infinity, or no number if the
    // distance is 0 as well, and the reader gets that as it is.
    Duration.Bind(
        [this](const EffectContext& context) { return Distance.GetValue(context) / Speed.GetValue(context); });
}

void FloatNode::OnEnable()
{
    NodeConfig::OnEnable();
    // Value is pulled at each read. Inputs that share this node agree only as long as what feeds
    // Value does.
    Result.Bind([this](const EffectContext& context) { return Value.GetValue(context); });
}

void IntNode::OnEnable()
{
    NodeConfig::OnEnable();
    Result.Bind([this](const EffectContext& context) { return Value.GetValue(context); });
}

// The way of rounding is part of the name, so the name follows Type.
std::string ConvertToIntNode::TypeName() const { return Lib::Engine::Format("{0} to Int", Type); }

void ConvertToIntNode::OnEnable()
{
    NodeConfig::OnEnable();
    Result.Bind([this](const EffectContext& context) { return ToInt(Input.GetValue(context), Type); });
}

void ConvertToFloatNullableNode::OnEnable()
{
    NodeConfig::OnEnable();
    // Wrapped whatever the number is: an input of 0 arrives as a present 0, not as an empty
    // optional.
    Result.Bind([this](const EffectContext& context) { return std::optional(Input.GetValue(context)); });
}

void ABinaryMathNode::Describe(TypeBuilder<ABinaryMathNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(A),
        FIELD(B),
        FIELD(Result),
    });
}

// These six add no fields; A, B and Result come from the base's description.
void AddNode::Describe(TypeBuilder<AddNode>& type) { type.Define<ABinaryMathNode>({}); }
void SubtractNode::Describe(TypeBuilder<SubtractNode>& type) { type.Define<ABinaryMathNode>({}); }
void MultiplyNode::Describe(TypeBuilder<MultiplyNode>& type) { type.Define<ABinaryMathNode>({}); }
void DivideNode::Describe(TypeBuilder<DivideNode>& type) { type.Define<ABinaryMathNode>({}); }
void MinNode::Describe(TypeBuilder<MinNode>& type) { type.Define<ABinaryMathNode>({}); }
void MaxNode::Describe(TypeBuilder<MaxNode>& type) { type.Define<ABinaryMathNode>({}); }

void LerpNode::Describe(TypeBuilder<LerpNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(A),
        FIELD(B),
        FIELD(T),
        FIELD(Result),
    });
}

void ClampNode::Describe(TypeBuilder<ClampNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Value),
        FIELD(Min),
        FIELD(Max),
        FIELD(Result),
    });
}

void DurationCalcNode::Describe(TypeBuilder<DurationCalcNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Speed),
        FIELD(Distance),
        FIELD(Duration),
    });
}

void FloatNode::Describe(TypeBuilder<FloatNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Value),
        FIELD(Result),
    });
}

void IntNode::Describe(TypeBuilder<IntNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Value),
        FIELD(Result),
    });
}

void ConvertToIntNode::Describe(TypeBuilder<ConvertToIntNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Input, .Tooltip = "The input float value."),
        FIELD(Result, .Tooltip = "The integer value after rounding."),
        FIELD(Type, .Tooltip = "The method of rounding to use."),
    });
}

void Describe(Lib::Engine::EnumBuilder<ConvertToIntNode::ConvertionType>& values)
{
    // Single choices and not bits, since ToInt applies exactly one.
    values.Define({VALUE(Floor), VALUE(Ceil), VALUE(Round)});
}

void ConvertToFloatNullableNode::Describe(TypeBuilder<ConvertToFloatNullableNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Input, .Tooltip = "The input float value."),
        FIELD(Result, .Tooltip = "The power value."),
    });
}

}
