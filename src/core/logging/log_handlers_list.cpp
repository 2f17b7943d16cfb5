#include "core/logging/log_handlers_list.h"

#include "engine/base/error.h"

namespace Lib::Engine::Logging
{

void LogHandlersList::AddHandler(std::shared_ptr<LogHandler> handler)
{
    if (!handler)
        throw ArgumentNullError("handler");
    _logHandlers.push_back(std::move(handler));
}

std::shared_ptr<LogHandler> LogHandlersList::SwapWithDefault() { return EngineLog::SetHandler(shared_from_this()); }

template <class Entry>
void LogHandlersList::PassOn(Entry entry)
{
    for (auto& handler : _logHandlers)
    {
        try
        {
            entry(*handler);
        }
        catch (...)
        {
            MakeConsoleLogHandler()->LogFormat(LogType::Error, nullptr, "A log handler failed: {0}",
                                               {DescribeError(std::current_exception())});
        }
    }
}

void LogHandlersList::LogFormat(LogType type, const ILogContext* context, std::string_view format,
                                const std::vector<FormatArgument>& arguments)
{
    PassOn([&](LogHandler& handler) { handler.LogFormat(type, context, format, arguments); });
}

void LogHandlersList::LogException(const std::exception_ptr& error, const ILogContext* context)
{
    PassOn([&](LogHandler& handler) { handler.LogException(error, context); });
}

}
