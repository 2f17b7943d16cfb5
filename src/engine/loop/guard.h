#pragma once

#include "engine/base/engine_log.h"

#include <exception>

namespace Lib::Engine
{

// Logs an error that left program code, together with the object concerned. A CancelledError is no news.
void LogEscapedError(const std::exception_ptr& error, const ILogContext* context = nullptr);

// Every call of program code by the engine: a callback, a system's update, a hook, a handler. An error
// ends this call and nothing else.
template <class Call>
void Guard(const ILogContext* context, Call&& call)
{
    try
    {
        call();
    }
    catch (...)
    {
        LogEscapedError(std::current_exception(), context);
    }
}

}
