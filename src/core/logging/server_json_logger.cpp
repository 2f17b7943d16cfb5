#include "core/logging/server_json_logger.h"

#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/process.h"
#include "engine/base/text.h"

#include <csignal>
#include <cstdlib>
#include <sys/stat.h>
#include <unistd.h>

namespace Lib::Engine::Logging
{

static JsonValue::Object Entry(LogType type, std::string message, const ILogContext* context)
{
    constexpr std::int64_t mebibyte = 1 << 20;
    auto memory = CurrentMemoryUse();

    JsonValue::Object entry{{"logLevel", LogTypeName(type)}, {"message", std::move(message)}};
    if (context)
        entry.push_back({"context", context->Text()});
    entry.push_back({"usedMemory", memory.Used / mebibyte});
    entry.push_back({"reservedMemory", memory.Reserved / mebibyte});
    return entry;
}

// As systemd tells it: "DEVICE:INODE" of the stream that leads there.
static bool IsJournal(int file)
{
    const char* journal = std::getenv("JOURNAL_STREAM");
    struct stat status{};
    return journal && fstat(file, &status) == 0 && journal == Format("{0}:{1}", status.st_dev, status.st_ino);
}

ServerJsonLogger::ServerJsonLogger() : _lineEnd(IsJournal(STDOUT_FILENO) ? "\n" : "\n\r")
{
    // the end of the program that reads our log must not be the server's
    std::signal(SIGPIPE, SIG_IGN);
}

void ServerJsonLogger::LogFormat(LogType type, const ILogContext* context, std::string_view format,
                                 const std::vector<FormatArgument>& arguments)
{
    Write(Entry(type, EntryText(format, arguments), context));
}

void ServerJsonLogger::LogException(const std::exception_ptr& error, const ILogContext* context)
{
    std::string message, stack;
    try
    {
        std::rethrow_exception(error);
    }
    catch (const Error& known)
    {
        message = known.Message();
        stack = known.StackText();
    }
    catch (const std::exception& foreign)
    {
        message = foreign.what();
    }
    catch (...)
    {
        message = DescribeError(error);
    }

    auto entry = Entry(LogType::Exception, std::move(message), context);
    entry.push_back({"stackTrace", stack.empty() ? JsonValue() : JsonValue(std::move(stack))});
    entry.push_back({"toString", DescribeError(error)});
    Write(entry);
}

void ServerJsonLogger::Write(const JsonValue::Object& entry)
{
    auto line = ToValidUtf8(WriteJson(entry, JsonLayout::Compact)) + _lineEnd;

    std::lock_guard lock(_lock);
    if (!WriteAll(STDOUT_FILENO, line))
        WriteAll(STDERR_FILENO, line);
}

}
