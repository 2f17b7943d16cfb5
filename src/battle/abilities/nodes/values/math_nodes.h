/*
 * Declares the arithmetic nodes of a graph: operations on two numbers, blending, limits, a travel
 * time, passing a number on and changing its type. Each takes numbers from its input ports and
 * gives the result on an output port when that is read. The operations on two numbers derive from
 * one base that owns ports and reading, so a new one needs only its Compute and its Describe. The
 * other nodes stand alone.
 */
#pragma once

#include "battle/abilities/effects/data_ports.h"

#include <cstdint>
#include <optional>

// Numbers made from other numbers.
namespace Mechanic::Battle::Impl::Shared::Graph
{

class ABinaryMathNode : public NodeConfig
{
public:
    DataInputPort<float> A;
    DataInputPort<float> B;
    DataOutputPort<float> Result;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<ABinaryMathNode>& type);

protected:
    // Gets A and B in that order, already read. The context isn't passed, so an override can't
    // read ports here.
    virtual float Compute(float a, float b) const = 0;
};

class AddNode final : public ABinaryMathNode
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AddNode>& type);

protected:
    float Compute(float a, float b) const override { return a + b; }
};

class SubtractNode final : public ABinaryMathNode
{
public:
    static void Describe(Lib::Engine::TypeBuilder<SubtractNode>& type);

protected:
    // The order counts: 3 and 5 give -2.
    float Compute(float a, float b) const override { return a - b; }
};

class MultiplyNode final : public ABinaryMathNode
{
public:
    static void Describe(Lib::Engine::TypeBuilder<MultiplyNode>& type);

protected:
    float Compute(float a, float b) const override { return a * b; }
};

// By 0 it is infinite, or no number.
class DivideNode final : public ABinaryMathNode
{
public:
    static void Describe(Lib::Engine::TypeBuilder<DivideNode>& type);

protected:
    float Compute(float a, float b) const override { return a / b; }
};

class MinNode final : public ABinaryMathNode
{
public:
    static void Describe(Lib::Engine::TypeBuilder<MinNode>& type);

protected:
    // If either is no number, the comparison is false and B comes back. So a NaN in A is dropped,
    // while one in B stays.
    float Compute(float a, float b) const override { return a < b ? a : b; }
};

class MaxNode final : public ABinaryMathNode
{
public:
    static void Describe(Lib::Engine::TypeBuilder<MaxNode>& type);

protected:
    // Falls back to B as MinNode does; std::fmax would pick whichever is a number.
    float Compute(float a, float b) const override { return a > b ? a : b; }
};

// A at 0, B at 1 and beyond.
class LerpNode final : public NodeConfig
{
public:
    DataInputPort<float> A;
    DataInputPort<float> B;
    // Below 0 it counts as 0, so the result doesn't run past A either.
    DataInputPort<float> T;
    DataOutputPort<float> Result;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<LerpNode>& type);
};

// The limits are inputs as well, so they can be computed and may differ from read to read.
class ClampNode final : public NodeConfig
{
public:
    DataInputPort<float> Value;
    DataInputPort<float> Min;
    DataInputPort<float> Max;
    DataOutputPort<float> Result;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<ClampNode>& type);
};

// How long something flies.
class DurationCalcNode final : public NodeConfig
{
public:
    // Must use the same unit of length as Distance; Duration then comes out in the unit of time
    // that Speed uses.
    DataInputPort<float> Speed;
    DataInputPort<float> Distance;
    DataOutputPort<float> Duration;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<DurationCalcNode>& type);
};

// One number for several inputs.
class FloatNode final : public NodeConfig
{
public:
    DataInputPort<float> Value;
    DataOutputPort<float> Result;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<FloatNode>& type);
};

// Keeps whole numbers out of float, which holds all of them exactly only up to 16777216.
class IntNode final : public NodeConfig
{
public:
    DataInputPort<int> Value;
    DataOutputPort<int> Result;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<IntNode>& type);
};

class ConvertToIntNode final : public NodeConfig
{
public:
    // The ways differ in direction, which shows below 0: -2.5 becomes -3 by Floor and -2 by Ceil,
    // while 2.5 becomes 2 and 3.
    enum class ConvertionType : std::int32_t
    {
        Floor = 0,
        Ceil = 1,
        Round = 2, // halves to the even number
    };

    DataInputPort<float> Input;
    DataOutputPort<int> Result;
    // Unless set otherwise, 2.9 becomes 2.
    ConvertionType Type = ConvertionType::Floor;

    std::string TypeName() const override;
    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<ConvertToIntNode>& type);
};
void Describe(Lib::Engine::EnumBuilder<ConvertToIntNode::ConvertionType>& values);

// For the power of a status, which may be missing; this one never is.
class ConvertToFloatNullableNode final : public NodeConfig
{
public:
    DataInputPort<float> Input;
    DataOutputPort<std::optional<float>> Result;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<ConvertToFloatNullableNode>& type);
};

}
