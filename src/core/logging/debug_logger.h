#pragma once

#include "engine/base/engine_log.h"

#include <atomic>
#include <concepts>
#include <exception>
#include <string_view>
#include <utility>

// The two build switches, options of CMake. Release builds are made without them.
#ifdef ENABLE_DEBUG_LOGGING
inline constexpr bool HAS_DEBUG_LOGGING = true;
#else
inline constexpr bool HAS_DEBUG_LOGGING = false;
#endif

#ifdef ENABLE_DEBUG_ASSERTIONS
inline constexpr bool HAS_DEBUG_ASSERTIONS = true;
#else
inline constexpr bool HAS_DEBUG_ASSERTIONS = false;
#endif

// Without its switch a call is checked by the compiler and then gone, arguments and texts included.
#define CALL_LOGGER_IF(isOn, call)                                                                                     \
    do                                                                                                                 \
    {                                                                                                                  \
        if (isOn)                                                                                                      \
            Lib::Engine::Logging::DebugLogger::call;                                                                   \
    } while (false)

#define DEBUG_LOG(...) CALL_LOGGER_IF(HAS_DEBUG_LOGGING, Log(__VA_ARGS__))
#define DEBUG_LOG_WARNING(...) CALL_LOGGER_IF(HAS_DEBUG_LOGGING, LogWarning(__VA_ARGS__))
#define DEBUG_ASSERT(...) CALL_LOGGER_IF(HAS_DEBUG_ASSERTIONS, Assert(__VA_ARGS__))
#define DEBUG_ASSERT_FORMAT(...) CALL_LOGGER_IF(HAS_DEBUG_ASSERTIONS, AssertFormat(__VA_ARGS__))
#define DEBUG_LOG_ASSERTION(...) CALL_LOGGER_IF(HAS_DEBUG_ASSERTIONS, LogAssertion(__VA_ARGS__))
#define DEBUG_LOG_ASSERTION_FORMAT(...) CALL_LOGGER_IF(HAS_DEBUG_ASSERTIONS, LogAssertionFormat(__VA_ARGS__))

namespace Lib::Engine::Logging
{

// Tags that several features share.
struct LogTag
{
    static constexpr std::string_view SCENE_PROCESSING = "OnProcessScene";
};

// The logger of the whole program, callable from any thread: DebugLogger::LogError("SENTRY", "no URI", this).
//
// - Entries that pass switch and filter go to the handler of EngineLog, so logging never fails its caller.
// - A tag names the feature that reports. The context is the object concerned; it may be none.
// - A message is any value that can be formatted; one without a value reads "Null".
// - Errors and exceptions are logged in every build. For the rest call the macros above, never the operations.
class DebugLogger
{
public:
    static inline std::atomic<bool> LogEnabled = true;

    // passes this type and those before it, and exceptions always
    static inline std::atomic<LogType> FilterLogType = LogType::Log;

    static bool IsLogTypeAllowed(LogType type);

    static void LogError(FormatArgument message);
    static void LogError(std::string_view tag, FormatArgument message, const ILogContext* context = nullptr);

    // In a catch block: LogException(std::current_exception()). The filter does not apply.
    static void LogException(const std::exception_ptr& error, const ILogContext* context = nullptr);

    // for an error made here and not thrown
    template <class E>
        requires(std::derived_from<E, std::exception> && !std::is_reference_v<E>)
    static void LogException(E&& error, const ILogContext* context = nullptr)
    {
        LogException(std::make_exception_ptr(std::move(error)), context);
    }

    // Log and answer in one expression: return DebugLogger::LogErrorWithType(false, "Shop", "no prices").
    template <class T>
    static T LogErrorWithType(T value, FormatArgument message)
    {
        LogError(std::move(message));
        return value;
    }
    template <class T>
    static T LogErrorWithType(T value, std::string_view tag, FormatArgument message,
                              const ILogContext* context = nullptr)
    {
        LogError(tag, std::move(message), context);
        return value;
    }

    static void Log(FormatArgument message) { Log(LogType::Log, std::move(message)); }
    static void Log(std::string_view tag, FormatArgument message, const ILogContext* context = nullptr)
    {
        Log(LogType::Log, tag, std::move(message), context);
    }
    static void Log(LogType type, FormatArgument message, const ILogContext* context = nullptr);
    static void Log(LogType type, std::string_view tag, FormatArgument message, const ILogContext* context = nullptr);

    static void LogWarning(std::string_view tag, FormatArgument message, const ILogContext* context = nullptr)
    {
        Log(LogType::Warning, tag, std::move(message), context);
    }

    // the same for the other levels, silent without debug logging
    template <class T>
    static T LogWithType(T value, FormatArgument message)
    {
        DEBUG_LOG(std::move(message));
        return value;
    }
    template <class T>
    static T LogWithType(T value, std::string_view tag, FormatArgument message, const ILogContext* context = nullptr)
    {
        DEBUG_LOG(tag, std::move(message), context);
        return value;
    }
    template <class T>
    static T LogWarningWithType(T value, std::string_view tag, FormatArgument message,
                                const ILogContext* context = nullptr)
    {
        DEBUG_LOG_WARNING(tag, std::move(message), context);
        return value;
    }

    // The condition is what should hold.
    static void Assert(bool condition, FormatArgument message = "Assertion failed",
                       const ILogContext* context = nullptr)
    {
        if (!condition)
            LogAssertion(std::move(message), context);
    }

    static void LogAssertion(FormatArgument message, const ILogContext* context = nullptr)
    {
        Log(LogType::Assert, std::move(message), context);
    }

    template <class... Args>
    static void AssertFormat(bool condition, std::string_view format, const Args&... args)
    {
        if (!condition)
            LogAssertionFormat(format, args...);
    }
    template <class... Args>
    static void AssertFormat(bool condition, const ILogContext* context, std::string_view format, const Args&... args)
    {
        if (!condition)
            LogAssertionFormat(context, format, args...);
    }

    template <class... Args>
    static void LogAssertionFormat(std::string_view format, const Args&... args)
    {
        LogAssertionFormat(static_cast<const ILogContext*>(nullptr), format, args...);
    }
    template <class... Args>
    static void LogAssertionFormat(const ILogContext* context, std::string_view format, const Args&... args)
    {
        if (IsLogTypeAllowed(LogType::Assert))
            EngineLog::Write(LogType::Assert, context, format, FormatArguments(args...));
    }
};

// Entries about an object: tagged with its text, and with the object as context unless another one is given.
struct ObjectExtensions
{
    static void LogError(const ILogContext& object, FormatArgument message, const ILogContext* context = nullptr);

    // only in builds with debug logging
    static void Log(const ILogContext& object, FormatArgument message, const ILogContext* context = nullptr);
    static void LogWarning(const ILogContext& object, FormatArgument message, const ILogContext* context = nullptr);
};

}
