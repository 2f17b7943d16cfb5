#include "core/logging/debug_logger.h"

namespace Lib::Engine::Logging
{

static FormatArgument OrNull(FormatArgument message)
{
    bool hasValue = !std::holds_alternative<std::monostate>(message.Value());
    return hasValue ? std::move(message) : FormatArgument("Null");
}

bool DebugLogger::IsLogTypeAllowed(LogType type)
{
    if (!LogEnabled)
        return false;
    if (type == LogType::Exception)
        return true;

    // "Exception" is the last type, yet as a filter it passes nothing else
    LogType filter = FilterLogType;
    return filter != LogType::Exception && type <= filter;
}

void DebugLogger::LogError(FormatArgument message)
{
    if (IsLogTypeAllowed(LogType::Error))
        EngineLog::Error("[{0}]", OrNull(std::move(message)));
}

void DebugLogger::LogError(std::string_view tag, FormatArgument message, const ILogContext* context)
{
    Log(LogType::Error, tag, std::move(message), context);
}

void DebugLogger::LogException(const std::exception_ptr& error, const ILogContext* context)
{
    if (LogEnabled)
        EngineLog::Exception(error, context);
}

void DebugLogger::Log(LogType type, FormatArgument message, const ILogContext* context)
{
    if (IsLogTypeAllowed(type))
        EngineLog::Write(type, context, "{0}", {OrNull(std::move(message))});
}

void DebugLogger::Log(LogType type, std::string_view tag, FormatArgument message, const ILogContext* context)
{
    if (IsLogTypeAllowed(type))
        EngineLog::Write(type, context, "[{0}]: {1}", {tag, OrNull(std::move(message))});
}

void ObjectExtensions::LogError(const ILogContext& object, FormatArgument message, const ILogContext* context)
{
    DebugLogger::LogError(object.Text(), std::move(message), context ? context : &object);
}

void ObjectExtensions::Log(const ILogContext& object, FormatArgument message, const ILogContext* context)
{
    DEBUG_LOG(object.Text(), std::move(message), context ? context : &object);
}

void ObjectExtensions::LogWarning(const ILogContext& object, FormatArgument message, const ILogContext* context)
{
    DEBUG_LOG_WARNING(object.Text(), std::move(message), context ? context : &object);
}

}
