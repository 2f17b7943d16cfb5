#pragma once

#include "engine/loop/cancel_token.h"
#include "engine/loop/task.h"

#include <string>
#include <vector>

namespace Lib::Basis
{

// Reads an external process's output to its end. `lines.Next()` is awaited for each line and gives none behind the
// last. Both referred objects must outlive the task.
template <class Lines>
Engine::Task<> ToTask(Lines& lines, std::vector<std::string>& output, Engine::CancelToken cancellationToken)
{
    while (auto line = co_await lines.Next())
    {
        cancellationToken.ThrowIfCancelled();
        output.push_back(std::move(*line));
    }
}

}
