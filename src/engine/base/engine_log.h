#pragma once

#include "engine/base/format.h"
#include "engine/base/log_context.h"

#include <concepts>
#include <exception>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace Lib::Engine
{

// In the order of the level filters: a filter passes its own type and those before it.
enum class LogType
{
    Error,
    Assert,
    Warning,
    Log,
    Exception
};

std::string_view LogTypeName(LogType type);

// Receives entries from any thread, one call each. The text is still to be formatted (FormatList): the
// arguments own what they hold, so they can be kept and handed on.
class LogHandler
{
public:
    virtual ~LogHandler() = default;
    virtual void LogFormat(LogType type, const ILogContext* context, std::string_view format,
                           const std::vector<FormatArgument>& arguments) = 0;
    virtual void LogException(const std::exception_ptr& error, const ILogContext* context) = 0;
};

// The text of an entry, for handlers. A format that doesn't fit its arguments stands as it is: better that than none.
std::string EntryText(std::string_view format, const std::vector<FormatArgument>& arguments);

// Which call stack handlers shall add to an entry.
enum class LogStack
{
    None,
    ProgramFrames,
    Full
};

// The default logger of engine and libraries, callable from any thread. Logging never fails its caller:
// an error of the handler is noted on standard error, as is an entry made inside the handler.
class EngineLog
{
public:
    template <class... Args>
    static void Error(std::string_view format, const Args&... args)
    {
        Write(LogType::Error, nullptr, format, FormatArguments(args...));
    }

    template <class... Args>
    static void Error(const ILogContext* context, std::string_view format, const Args&... args)
    {
        Write(LogType::Error, context, format, FormatArguments(args...));
    }

    template <class... Args>
    static void Warning(std::string_view format, const Args&... args)
    {
        Write(LogType::Warning, nullptr, format, FormatArguments(args...));
    }

    template <class... Args>
    static void Warning(const ILogContext* context, std::string_view format, const Args&... args)
    {
        Write(LogType::Warning, context, format, FormatArguments(args...));
    }

    template <class... Args>
    static void Info(std::string_view format, const Args&... args)
    {
        Write(LogType::Log, nullptr, format, FormatArguments(args...));
    }

    template <class... Args>
    static void Info(const ILogContext* context, std::string_view format, const Args&... args)
    {
        Write(LogType::Log, context, format, FormatArguments(args...));
    }

    // In a catch block: EngineLog::Exception(std::current_exception(), this).
    static void Exception(const std::exception_ptr& error, const ILogContext* context = nullptr);

    // For an error made here and not thrown. A caught one must not come this way: it would lose its class.
    template <class E>
        requires(std::derived_from<E, std::exception> && !std::is_reference_v<E>)
    static void Exception(E&& error, const ILogContext* context = nullptr)
    {
        Exception(std::make_exception_ptr(std::move(error)), context);
    }

    static void Write(LogType type, const ILogContext* context, std::string_view format,
                      const std::vector<FormatArgument>& arguments);

    // The first handler is the console. SetHandler returns the one before; none means the console.
    static std::shared_ptr<LogHandler> Handler();
    static std::shared_ptr<LogHandler> SetHandler(std::shared_ptr<LogHandler> handler);

    // Begins as ProgramFrames, for the type Log as None.
    static LogStack StackSetting(LogType type);
    static void SetStackSetting(LogType type, LogStack setting);

    // The current call stack as that type wants it; empty for None.
    static std::string StackText(LogType type);
};

// Writes entries to standard error, because standard output may belong to the program's own records. Leaves
// out call stacks, except those of exceptions.
std::shared_ptr<LogHandler> MakeConsoleLogHandler();

}
