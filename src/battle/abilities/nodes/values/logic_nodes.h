/*
 * Declares nodes that give a yes or no, or choose between two numbers, when their output is read.
 * Comparing and choosing come in two layers: a template that owns the ports and the reading, and a
 * final class for float or int that adds the name and, for comparisons, the test. The templates
 * are abstract, so a graph can hold only the final classes.
 */
#pragma once

#include "battle/abilities/effects/data_ports.h"

#include <cstdint>

// Yes and no, and choices between numbers. An input that can't change the answer isn't read: a random node behind it
// draws nothing.
namespace Mechanic::Battle::Impl::Shared::Graph
{

class AndNode final : public NodeConfig
{
public:
    DataInputPort<bool> A;
    DataInputPort<bool> B;
    DataOutputPort<bool> Value;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<AndNode>& type);
};

class OrNode final : public NodeConfig
{
public:
    DataInputPort<bool> A;
    DataInputPort<bool> B;
    DataOutputPort<bool> Value;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<OrNode>& type);
};

// Draws anew at each read.
class RandomNode final : public NodeConfig
{
public:
    // Read again for each draw, so it may change while the effect runs.
    DataInputPort<float> Probability;
    DataOutputPort<bool> Value;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<RandomNode>& type);
};

// Reads from left to right: Less means that ValueA is less than ValueB.
enum class CompareType : std::int32_t
{
    Greater = 0,
    GreaterOrEqual = 1,
    Equal = 2,
    LessOrEqual = 3,
    Less = 4,
};
// An enum can't have a static Describe as the classes do, so it gets a free one beside it.
void Describe(Lib::Engine::EnumBuilder<CompareType>& values);

template <class T>
class CompareNode : public NodeConfig
{
public:
    DataInputPort<T> ValueA;
    DataInputPort<T> ValueB;
    CompareType Type = CompareType::Greater;
    DataOutputPort<bool> Result;

    void OnEnable() override;
    // "Compare >="
    std::string TypeName() const override;
    static void Describe(Lib::Engine::TypeBuilder<CompareNode>& type);

protected:
    // Gets both values already read. An override has to apply Type itself, since its answer goes
    // out unchanged as Result.
    virtual bool Compare(T a, T b) const = 0;
};

// Numbers that differ by less than a millionth are equal.
class CompareFloatNode final : public CompareNode<float>
{
public:
    std::string TypeName() const override;
    static void Describe(Lib::Engine::TypeBuilder<CompareFloatNode>& type);

protected:
    bool Compare(float a, float b) const override;
};

// Exact, with no tolerance.
class CompareIntNode final : public CompareNode<int>
{
public:
    std::string TypeName() const override;
    static void Describe(Lib::Engine::TypeBuilder<CompareIntNode>& type);

protected:
    bool Compare(int a, int b) const override;
};

// Only the chosen value is read, so the other may hang on something that makes sense only when
// Input says so.
template <class T>
class IfValueNode : public NodeConfig
{
public:
    DataInputPort<bool> Input;
    DataInputPort<T> TrueValue;
    DataInputPort<T> FalseValue;
    DataOutputPort<T> Result;

    void OnEnable() override;
    // Pure, so that each concrete class must give its own name.
    std::string TypeName() const override = 0;
    static void Describe(Lib::Engine::TypeBuilder<IfValueNode>& type);
};

class IfFloatNode final : public IfValueNode<float>
{
public:
    std::string TypeName() const override { return "If (float)"; }
    static void Describe(Lib::Engine::TypeBuilder<IfFloatNode>& type);
};

class IfIntNode final : public IfValueNode<int>
{
public:
    std::string TypeName() const override { return "If (int)"; }
    static void Describe(Lib::Engine::TypeBuilder<IfIntNode>& type);
};

}
