/*
 * Keeps unfinished routines in one list and awaiters of ended tasks in another. Complete() only
 * moves awaiters to `ready`; RunContinuations resumes them later, outside the completing call.
 */
#include "engine/loop/task.h"

#include "engine/base/process.h"
#include "engine/loop/guard.h"
#include "engine/loop/wait_list.h"

#include <cassert>

namespace Lib::Engine
{
namespace
{

// Never destroyed: objects with static lifetime may still hold tasks.
[[clang::no_destroy]] constinit Link unfinished;
[[clang::no_destroy]] constinit Link ready;

}

TaskState::~TaskState()
{
    if (_error && !_isSeen)
        LogEscapedError(_error);
}

void TaskState::Complete(std::exception_ptr error)
{
    assert(IsMainThread());
    _error = std::move(error);
    _isDone = true;
    ready.TakeAll(_awaiters);
}

void TaskState::ThrowIfFailed()
{
    if (!_error)
        return;
    // Marked before throwing, so the destructor doesn't log it again.
    _isSeen = true;
    std::rethrow_exception(_error);
}

TaskRoutine::TaskRoutine(std::coroutine_handle<> frame) : Waiter(taskWaits), _frame(frame)
{
    assert(IsMainThread());
    JoinEnd(unfinished);
}

void TaskRoutine::Advance()
{
    if (!IsWaitOver())
        return;
    EndWait();
    _frame.resume();
}

void RunContinuations()
{
    while (!ready.IsAlone())
    {
        auto& awaiter = static_cast<TaskEnd&>(*ready.Next());
        // Leaves first, because resuming may destroy the awaiter along with its routine. Tasks
        // completed meanwhile add theirs to the same loop.
        awaiter.Leave();
        awaiter.GoOn();
    }
}

void DropTasks()
{
    while (!unfinished.IsAlone())
        static_cast<TaskRoutine&>(*unfinished.Previous()).Drop();
}

}
