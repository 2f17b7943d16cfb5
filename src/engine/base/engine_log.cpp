#include "engine/base/engine_log.h"

#include "engine/base/call_stack.h"
#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/log_watcher.h"

#include <array>
#include <atomic>
#include <mutex>
#include <unistd.h>

namespace Lib::Engine
{

std::string_view LogTypeName(LogType type)
{
    static constexpr std::array<std::string_view, 5> names = {"Error", "Assert", "Warning", "Log", "Exception"};
    return names.at(static_cast<std::size_t>(type));
}

namespace
{

// When nobody reads it there is no better place left to tell that.
void WriteToStandardError(std::string_view text) { WriteAll(STDERR_FILENO, text); }

class ConsoleLogHandler final : public LogHandler
{
public:
    void LogFormat(LogType type, const ILogContext* context, std::string_view format,
                   const std::vector<FormatArgument>& arguments) override
    {
        WriteEntry(type, context, EntryText(format, arguments));
    }

    void LogException(const std::exception_ptr& error, const ILogContext* context) override
    {
        WriteEntry(LogType::Exception, context, DescribeError(error));
    }

private:
    static void WriteEntry(LogType type, const ILogContext* context, const std::string& text)
    {
        std::string line;
        line.append("[").append(LogTypeName(type)).append("] ");
        if (context)
            line.append(context->Text()).append(": ");
        line += text;
        if (!line.ends_with('\n'))
            line += '\n';
        WriteToStandardError(line);
    }
};

struct State
{
    std::mutex Lock;
    std::shared_ptr<LogHandler> Handler = MakeConsoleLogHandler();
    std::shared_ptr<LogHandler> Watcher;
    std::array<std::atomic<LogStack>, 5> Stacks = {LogStack::ProgramFrames, LogStack::ProgramFrames,
                                                   LogStack::ProgramFrames, LogStack::None, LogStack::ProgramFrames};
};

// never destroyed: the ends of static objects may still log
State& TheState()
{
    static auto* state = new State;
    return *state;
}

std::shared_ptr<LogHandler> Watcher()
{
    std::lock_guard lock(TheState().Lock);
    return TheState().Watcher;
}

thread_local bool isInsideHandler = false;

// Hands an entry to the handler, or to the console when it comes from inside the handler or the handler fails.
template <class Entry>
void Deliver(Entry entry) noexcept
{
    try
    {
        ConsoleLogHandler console;
        if (isInsideHandler)
            return entry(console);

        auto handler = EngineLog::Handler();
        isInsideHandler = true;
        try
        {
            if (auto watcher = Watcher())
                entry(*watcher);
            entry(*handler);
            isInsideHandler = false;
        }
        catch (...)
        {
            isInsideHandler = false;
            WriteToStandardError("[Error] A log handler failed: " + DescribeError(std::current_exception()) + "\n");
            entry(console);
        }
    }
    catch (...)
    {
        // the context can't tell its name, or there is no memory left
        WriteToStandardError("[Error] A log entry could not be written.\n");
    }
}

}

std::string EntryText(std::string_view format, const std::vector<FormatArgument>& arguments)
{
    try
    {
        return FormatList(format, arguments);
    }
    catch (const FormatError&)
    {
        return std::string(format);
    }
}

std::shared_ptr<LogHandler> MakeConsoleLogHandler() { return std::make_shared<ConsoleLogHandler>(); }

void EngineLog::Write(LogType type, const ILogContext* context, std::string_view format,
                      const std::vector<FormatArgument>& arguments)
{
    Deliver([&](LogHandler& handler) { handler.LogFormat(type, context, format, arguments); });
}

void EngineLog::Exception(const std::exception_ptr& error, const ILogContext* context)
{
    Deliver([&](LogHandler& handler) { handler.LogException(error, context); });
}

std::shared_ptr<LogHandler> EngineLog::Handler()
{
    std::lock_guard lock(TheState().Lock);
    return TheState().Handler;
}

std::shared_ptr<LogHandler> EngineLog::SetHandler(std::shared_ptr<LogHandler> handler)
{
    if (!handler)
        handler = MakeConsoleLogHandler();
    std::lock_guard lock(TheState().Lock);
    return std::exchange(TheState().Handler, std::move(handler));
}

void SetLogWatcher(std::shared_ptr<LogHandler> watcher)
{
    std::lock_guard lock(TheState().Lock);
    TheState().Watcher.swap(watcher);
}

LogStack EngineLog::StackSetting(LogType type) { return TheState().Stacks.at(static_cast<std::size_t>(type)); }

void EngineLog::SetStackSetting(LogType type, LogStack setting)
{
    TheState().Stacks.at(static_cast<std::size_t>(type)) = setting;
}

std::string EngineLog::StackText(LogType type)
{
    auto setting = StackSetting(type);
    if (setting == LogStack::None)
        return {};
    return CallStack::Capture(1).Text(setting == LogStack::Full ? StackFrames::All : StackFrames::Program);
}

}
