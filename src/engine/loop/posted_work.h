#pragma once

#include "engine/loop/task.h"

#include <functional>
#include <memory>
#include <optional>
#include <type_traits>

namespace Lib::Engine
{

// Runs the action on the main thread, in the next "posted work" step, in the order of posting. What is
// posted inside that step waits for the next frame. Any thread may post, the main one too.
void PostToMain(std::move_only_function<void()> action);

// Work for a thread of the pool. Made and destroyed on the main thread; only Run() happens elsewhere.
class WorkerJob
{
public:
    virtual ~WorkerJob() = default;
    virtual void Run() = 0;
    virtual void Finish() = 0;
};

void StartJob(std::unique_ptr<WorkerJob> job);

// Calls the function on another thread. It must see only data that was given to it, and no other object of
// the program.
template <class Function>
auto RunOnWorker(Function function) -> Task<std::invoke_result_t<Function&>>
{
    using Result = std::invoke_result_t<Function&>;

    struct Job final : WorkerJob
    {
        explicit Job(Function call) : Call(std::move(call)) {}

        void Run() override
        {
            try
            {
                if constexpr (std::is_void_v<Result>)
                    Call();
                else
                    Value.emplace(Call());
            }
            catch (...)
            {
                Failure = std::current_exception();
            }
        }

        void Finish() override
        {
            if (Failure)
                Source.SetError(std::move(Failure));
            else if constexpr (std::is_void_v<Result>)
                Source.SetResult();
            else
                Source.SetResult(std::move(*Value));
        }

        Function Call;
        std::optional<std::conditional_t<std::is_void_v<Result>, bool, Result>> Value;
        std::exception_ptr Failure;
        TaskSource<Result> Source;
    };

    auto job = std::make_unique<Job>(std::move(function));
    auto task = job->Source.GetTask();
    StartJob(std::move(job));
    return task;
}

void RunPostedWork();

// Sleeps until something is posted, but no longer than so many seconds. For programs that answer at once instead of
// once in a frame.
void WaitForPostedWork(double seconds);

// Sleeps until all jobs have run. For programs that count their time in frames, whatever the machine's speed.
void WaitForWorkers();

// Waits for the jobs that run, and forgets all others together with everything posted.
void StopWorkers();

}
