#pragma once

#include "bots/planner/task.h"
#include "core/logging/debug_logger.h"
#include "engine/base/format.h"

#include <optional>
#include <span>

// Turns a compound task into a row of primitive ones, and runs that.
//
// - The search goes depth first, and back to its latest choice when a task fails.
// - It works on copies of the world state, so going back undoes effects.
// - Plans and states are reused, and have room from the start: in a battle nothing here allocates.
namespace Mechanic::Battle::Impl::Server::Bots
{

// more than plans have of tasks and of choices
constexpr std::size_t UsualPlanLength = 32;

template <class TContext>
class Plan
{
public:
    using Task = const APrimitiveTask<TContext>*;

    Plan()
    {
        _tasks.reserve(UsualPlanLength);
        _record.reserve(UsualPlanLength);
    }

    bool Failed = false;

    bool Finished() const { return Failed || _next == _tasks.size(); }
    const APrimitiveTask<TContext>& GetCurrentTaskToDo() const { return *_tasks[_next]; }
    void RemoveCurrentTaskToDo() { ++_next; }

    // the method chosen at each decomposition, the root's first
    std::span<const std::int32_t> Record() const { return _record; }

    bool IsTheSamePlan(const Plan& other) const { return _record == other._record; }

    // Another plan, and at no step by a later method. An earlier method at the root doesn't make up for that.
    bool IsBetterThan(const Plan& other) const
    {
        for (std::size_t step = 0; step < std::min(_record.size(), other._record.size()); ++step)
            if (_record[step] > other._record[step])
                return false;
        return !IsTheSamePlan(other);
    }

    // the tasks that are still to do
    std::string GetPlanDescription() const
    {
        std::string text;
        for (auto* task : std::span(_tasks).subspan(_next))
            text += (text.empty() ? "" : " -> \n") + task->Name();
        return text;
    }

private:
    template <class>
    friend class Planner;
    template <class>
    friend class Runner;

    std::vector<Task> _tasks;
    std::size_t _next = 0;
    std::vector<std::int32_t> _record;

    // tells it from the plans that its planner made before; 0 before the first
    std::uint64_t _number = 0;
};

template <class TContext>
class Planner
{
public:
    // Tasks that name each other could go on for ever.
    static constexpr int MAX_STEPS = 1000;

    Planner() : _decompositionHistory(UsualPlanLength) {}

    // Valid until the next call. It is empty when the root can't be done.
    const Plan<TContext>& GeneratePlan(TContext& context, const ITask<TContext>& rootTask)
    {
        _state.TasksToProcess.assign(1, &rootTask);
        _state.FinalTasks.clear();
        _state.DecomposedCompoundTask = nullptr;
        _state.WorldState = *context.WorldState;
        context.WorldState = &_state.WorldState;
        _depth = 0;

        for (int steps = 0; !_state.TasksToProcess.empty(); ++steps)
            if (steps == MAX_STEPS)
            {
                Lib::Engine::Logging::DebugLogger::LogError(
                    Lib::Engine::Format("Planning {0} doesn't end after {1} steps.", rootTask.Name(), MAX_STEPS));
                GiveUp();
            }
            else if (!TryNextTask(context))
                RestoreToLastDecomposedTask();

        _plan._tasks = _state.FinalTasks;
        _plan._record.clear();
        for (auto& choice : std::span(_decompositionHistory).first(_depth))
            _plan._record.push_back(choice.DecomposedCompoundTaskMethodId - 1);
        ++_plan._number;
        return _plan;
    }

private:
    struct State
    {
        State()
        {
            TasksToProcess.reserve(UsualPlanLength);
            FinalTasks.reserve(UsualPlanLength);
        }

        std::vector<const ITask<TContext>*> TasksToProcess; // the next one last
        std::vector<const APrimitiveTask<TContext>*> FinalTasks;
        TContext::WorldStateType WorldState{};

        // The same task again, with only primitive ones between, goes on after the method that it had.
        const ACompoundTask<TContext>* DecomposedCompoundTask = nullptr;
        std::int32_t DecomposedCompoundTaskMethodId = 0;
    };

    bool TryNextTask(TContext& context)
    {
        auto* task = _state.TasksToProcess.back();
        _state.TasksToProcess.pop_back();
        if (auto* compound = dynamic_cast<const ACompoundTask<TContext>*>(task))
            return TryDecompose(context, *compound);

        auto& primitive = dynamic_cast<const APrimitiveTask<TContext>&>(*task);
        if (!primitive.ConditionsMet(context))
            return false;
        primitive.ApplyEffects(context);
        _state.FinalTasks.push_back(&primitive);
        return true;
    }

    bool TryDecompose(const TContext& context, const ACompoundTask<TContext>& task)
    {
        if (std::exchange(_state.DecomposedCompoundTask, &task) != &task)
            _state.DecomposedCompoundTaskMethodId = 0;
        auto* method = task.FindSatisfiedMethod(context, _state.DecomposedCompoundTaskMethodId);
        if (!method)
            return false;

        RecordDecompositionOfTask(task);
        _state.TasksToProcess.insert(_state.TasksToProcess.end(), method->SubTasks.rbegin(), method->SubTasks.rend());
        return true;
    }

    void RecordDecompositionOfTask(const ACompoundTask<TContext>& task)
    {
        if (_depth == _decompositionHistory.size())
            _decompositionHistory.emplace_back();
        auto& choice = _decompositionHistory[_depth++] = _state;
        choice.TasksToProcess.push_back(&task);
    }

    void RestoreToLastDecomposedTask()
    {
        if (_depth == 0)
            GiveUp();
        else
            _state = _decompositionHistory[--_depth];
    }

    void GiveUp()
    {
        _state.TasksToProcess.clear();
        _state.FinalTasks.clear();
        _depth = 0;
    }

    State _state;

    // the choices of the present path; the entries beyond keep their memory
    std::vector<State> _decompositionHistory;
    std::size_t _depth = 0;

    Plan<TContext> _plan;
};

// Runs the plans of one planner for one owner.
template <class TContext>
class Runner
{
public:
    // One tick: all tasks that complete at once, up to one that takes time or fails.
    void RunPlan(TContext& context, Plan<TContext>& plan)
    {
        if (std::exchange(_planNumber, plan._number) != plan._number)
            _operatorState.reset();

        while (!plan.Finished())
        {
            auto& task = plan.GetCurrentTaskToDo();
            if (!task.ConditionsMet(context))
            {
                plan.Failed = true;
                return;
            }

            auto result = task.Operator ? Operate(context, *task.Operator) : OperatorFinishResult::Completed;
            if (result == OperatorFinishResult::Running)
                return;

            // a failed operator has its task's effects too
            if (result == OperatorFinishResult::Failed)
                plan.Failed = true;
            else
                plan.RemoveCurrentTaskToDo();
            task.ApplyEffects(context);
            _operatorState.reset();
        }
    }

private:
    OperatorFinishResult Operate(TContext& context, const IOperator<TContext>& work)
    {
        if (!_operatorState)
            _operatorState = work.Start(context);
        work.Update(context, *_operatorState);
        return work.IsFinished(context, *_operatorState);
    }

    std::uint64_t _planNumber = 0;
    std::optional<OperatorState> _operatorState;
};

}
