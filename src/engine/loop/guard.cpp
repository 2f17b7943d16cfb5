/*
 * Sorts escaped errors by rethrowing them, because an exception_ptr shows its type only to a catch
 * clause.
 */
#include "engine/loop/guard.h"

#include "engine/base/error.h"

namespace Lib::Engine
{

void LogEscapedError(const std::exception_ptr& error, const ILogContext* context)
{
    try
    {
        std::rethrow_exception(error);
    }
    catch (const CancelledError&)
    {}
    catch (...)
    {
        EngineLog::Exception(error, context);
    }
}

}
