#pragma once

#include "engine/assets/asset.h"
#include "engine/describe/type_builder.h"

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

// A network of authored tasks. All bots share it, so nothing here changes while a battle runs.
namespace Mechanic::Battle::Impl::Server::Bots
{

using Lib::Engine::TypeBuilder;

template <class TContext>
class ACondition
{
public:
    virtual ~ACondition() = default;
    virtual bool IsTrue(const TContext& context) const = 0;

    static void Describe(TypeBuilder<ACondition>& type) { type.Define({}); }
};

template <class TContext>
using Conditions = std::vector<std::unique_ptr<ACondition<TContext>>>;

template <class TContext>
bool AllHold(const Conditions<TContext>& conditions, const TContext& context)
{
    return std::ranges::all_of(conditions, [&](auto& condition) { return condition->IsTrue(context); });
}

// Acts on the planner's copy of the world state, and again when its task has run.
template <class TContext>
class IEffect
{
public:
    virtual ~IEffect() = default;
    virtual void ApplyEffects(TContext& context) const = 0;

    static void Describe(TypeBuilder<IEffect>& type) { type.Define({}); }
};

enum class OperatorFinishResult
{
    Running = 0,
    Completed = 1,
    Failed = 2,
};

// What an operator remembers of one execution: a time, if anything.
struct OperatorState
{
    double Seconds = 0;
};

// Does a task's work, one step in each tick.
template <class TContext>
class IOperator
{
public:
    virtual ~IOperator() = default;

    virtual OperatorState Start(TContext&) const { return {}; }
    virtual void Update(TContext&, OperatorState&) const {}
    virtual OperatorFinishResult IsFinished(const TContext&, const OperatorState&) const
    {
        return OperatorFinishResult::Completed;
    }

    static void Describe(TypeBuilder<IOperator>& type) { type.Define({}); }
};

// Compound or primitive.
template <class TContext>
class ITask : public Lib::Engine::Asset
{
public:
    static void Describe(TypeBuilder<ITask>& type) { type.template Define<Lib::Engine::Asset>({}); }

protected:
    ITask() = default;
};

template <class TContext>
class APrimitiveTask : public ITask<TContext>
{
public:
    Conditions<TContext> Preconditions;
    std::unique_ptr<IOperator<TContext>> Operator;
    std::unique_ptr<IEffect<TContext>> Effect;

    bool ConditionsMet(const TContext& context) const { return AllHold(Preconditions, context); }

    void ApplyEffects(TContext& context) const
    {
        if (Effect)
            Effect->ApplyEffects(context);
    }

    static void Describe(TypeBuilder<APrimitiveTask>& type)
    {
        type.template Define<ITask<TContext>>({
            FIELD(Preconditions, .Json = "_preconditions"),
            FIELD(Operator, .Json = "_operator"),
            FIELD(Effect, .Json = "_effect"),
        });
    }
};

// One way to do a compound task.
template <class TContext>
struct Method
{
    std::string Name; // for authors
    Conditions<TContext> Preconditions;
    std::vector<ITask<TContext>*> SubTasks;

    bool IsSatisfying(const TContext& context) const { return AllHold(Preconditions, context); }

    static void Describe(TypeBuilder<Method>& type)
    {
        type.Define(
            {FIELD(Name), FIELD(Preconditions, .Json = "_preConditions"), FIELD(SubTasks, .Json = "_subtasks")});
    }
};

template <class TContext>
class ACompoundTask : public ITask<TContext>
{
public:
    // the earlier, the better
    std::vector<Method<TContext>> Methods;

    // The first from that one on, after which the next search goes on. Without one it begins anew.
    const Method<TContext>* FindSatisfiedMethod(const TContext& context, std::int32_t& startMethodId) const
    {
        while (startMethodId < std::ssize(Methods))
            if (auto& method = Methods[std::size_t(startMethodId++)]; method.IsSatisfying(context))
                return &method;
        startMethodId = 0;
        return nullptr;
    }

    static void Describe(TypeBuilder<ACompoundTask>& type)
    {
        type.template Define<ITask<TContext>>({FIELD(Methods, .Json = "_methods")});
    }
};

}
