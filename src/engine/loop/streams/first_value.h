#pragma once

#include "engine/loop/streams/stream.h"
#include "engine/loop/task.h"

namespace Lib::Engine
{

// For routines: co_await FirstValue(stream). The result is set inside the delivery, the routine goes on in
// the next "tasks" or "end of frame" step. A stream that completes without a value cancels the task.
template <class T>
Task<T> FirstValue(const Stream<T>& stream)
{
    TaskSource<T> source;
    stream.First().Subscribe([source](const T& value) { source.SetResult(value); },
                             [source] { source.SetCancelled(); });
    return source.GetTask();
}

}
