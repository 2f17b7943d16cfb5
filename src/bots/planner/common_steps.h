/*
 * Supplies the building blocks that planning domains share, as templates over the domain's
 * context: conditions that combine or negate others, fixed answers, and a timed wait. CheckTasks
 * walks the authored tasks and reports empty slots, using HasGap to descend through nested
 * conditions. That matters because evaluation follows the child pointers without testing them.
 * RegisterPlannerTypes makes the blocks and the planner's own types known for one context.
 */
#pragma once

#include "bots/planner/task.h"
#include "core/struct/ranges.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"

// Conditions and an operator that serve every domain.
namespace Mechanic::Battle::Impl::Server::Bots
{

// An empty list holds, so a task or method without preconditions is open to all.
template <class TContext>
struct ConditionAnd final : ACondition<TContext>
{
    Conditions<TContext> _conditions;

    bool IsTrue(const TContext& context) const override { return AllHold(_conditions, context); }

    static void Describe(TypeBuilder<ConditionAnd>& type)
    {
        type.template Define<ACondition<TContext>>({FIELD(_conditions)});
    }
};

// An empty list is false here, the opposite of ConditionAnd. The search stops at the first
// condition that is true.
template <class TContext>
struct ConditionOr final : ACondition<TContext>
{
    Conditions<TContext> _conditions;

    bool IsTrue(const TContext& context) const override
    {
        return std::ranges::any_of(_conditions, [&](auto& condition) { return condition->IsTrue(context); });
    }

    static void Describe(TypeBuilder<ConditionOr>& type)
    {
        type.template Define<ACondition<TContext>>({FIELD(_conditions)});
    }
};

template <class TContext>
struct ConditionNot final : ACondition<TContext>
{
    std::unique_ptr<ACondition<TContext>> _condition;

    bool IsTrue(const TContext& context) const override { return !_condition->IsTrue(context); }

    static void Describe(TypeBuilder<ConditionNot>& type)
    {
        type.template Define<ACondition<TContext>>({FIELD(_condition)});
    }
};

template <class TContext>
struct ConditionTrue final : ACondition<TContext>
{
    bool IsTrue(const TContext&) const override { return true; }

    static void Describe(TypeBuilder<ConditionTrue>& type) { type.template Define<ACondition<TContext>>({}); }
};

// The answer comes from the authored data and is false unless set there.
template <class TContext>
struct ConditionManualSwitch final : ACondition<TContext>
{
    bool _result = false;

    bool IsTrue(const TContext&) const override { return _result; }

    static void Describe(TypeBuilder<ConditionManualSwitch>& type)
    {
        type.template Define<ACondition<TContext>>({FIELD(_result)});
    }
};

// Its first tick counts already.
template <class TContext>
struct OperatorWait final : IOperator<TContext>
{
    Lib::Struct::FloatRange _waitTime;

    // Draws a new duration for each execution. It goes into the caller's state, since the operator
    // itself is shared and must not change.
    OperatorState Start(TContext&) const override { return {_waitTime.RandomInRange()}; }
    void Update(TContext&, OperatorState& left) const override { left.Seconds -= Lib::Engine::Clock::FixedStep(); }

    // The runner updates before it asks. With 1 second drawn and a step of 0.25, the rest is 0.75,
    // 0.5, 0.25 and 0, so the wait completes in its fourth tick. A draw of 0 completes in the
    // first.
    OperatorFinishResult IsFinished(const TContext&, const OperatorState& left) const override
    {
        return left.Seconds > 0 ? OperatorFinishResult::Running : OperatorFinishResult::Completed;
    }

    static void Describe(TypeBuilder<OperatorWait>& type)
    {
        type.template Define<IOperator<TContext>>({FIELD(_waitTime)});
    }
};

template <class TContext>
bool HasGap(const Conditions<TContext>& conditions);

// A null pointer fails every cast and reaches the last line, which reports the gap. So a Not
// around an And with one empty slot gives true, while an And with an empty list has no gap. A new
// condition type that holds others needs its own branch here, or gaps inside it go unnoticed.
template <class TContext>
bool HasGap(const std::unique_ptr<ACondition<TContext>>& condition)
{
    if (auto* negation = dynamic_cast<const ConditionNot<TContext>*>(condition.get()))
        return HasGap(negation->_condition);
    if (auto* all = dynamic_cast<const ConditionAnd<TContext>*>(condition.get()))
        return HasGap(all->_conditions);
    if (auto* any = dynamic_cast<const ConditionOr<TContext>*>(condition.get()))
        return HasGap(any->_conditions);
    return !condition;
}

// Whether a condition is missing, at any depth.
template <class TContext>
bool HasGap(const Conditions<TContext>& conditions)
{
    return std::ranges::any_of(conditions, [](auto& condition) { return HasGap(condition); });
}

// The planner trusts that nothing is missing.
template <class TContext>
void CheckTasks(Lib::Engine::ContentInspection& content)
{
    // Operator and Effect aren't checked, since both may be absent: the runner counts a task
    // without an operator as completed, and ApplyEffects skips a missing effect.
    content.ForEach<APrimitiveTask<TContext>>([&](APrimitiveTask<TContext>& task) {
        if (HasGap(task.Preconditions))
            content.Report(task, "_preconditions", "a condition", "none");
    });
    content.ForEach<ACompoundTask<TContext>>([&](ACompoundTask<TContext>& task) {
        for (auto& method : task.Methods)
        {
            if (HasGap(method.Preconditions))
                content.Report(task, "_methods", "a condition in " + method.Name, "none");
            // One report for each method, however many subtasks are missing. An empty list passes,
            // and such a method simply adds no tasks to the plan.
            if (std::ranges::count(method.SubTasks, nullptr) > 0)
                content.Report(task, "_methods", "a subtask in " + method.Name, "none");
        }
    });
}

template <class TContext>
void RegisterPlannerTypes(Lib::Engine::TypeTable& types)
{
    types.Add<ACondition<TContext>>();
    types.Add<IEffect<TContext>>();
    types.Add<IOperator<TContext>>();
    types.Add<ITask<TContext>>();
    types.Add<APrimitiveTask<TContext>>();
    types.Add<Method<TContext>>();
    types.Add<ACompoundTask<TContext>>();

    types.Add<ConditionAnd<TContext>>();
    types.Add<ConditionOr<TContext>>();
    types.Add<ConditionNot<TContext>>();
    types.Add<ConditionTrue<TContext>>();
    types.Add<ConditionManualSwitch<TContext>>();
    types.Add<OperatorWait<TContext>>();
}

}
