#pragma once

#include "engine/loop/guard.h"

#include <utility>

namespace Lib::Engine
{

// As Guard, for a call that comes again in every frame: only its first error is logged.
template <class Call>
void GuardOnce(bool& hasFailed, const ILogContext* context, const Call& call)
{
    try
    {
        call();
    }
    catch (...)
    {
        if (!std::exchange(hasFailed, true))
            LogEscapedError(std::current_exception(), context);
    }
}

}
