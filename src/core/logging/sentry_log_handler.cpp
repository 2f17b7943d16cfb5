#include "core/logging/sentry_log_handler.h"

#include "core/basis/process_services.h"
#include "core/logging/error_report_client.h"
#include "engine/base/error.h"
#include "engine/base/process.h"
#include "engine/loop/posted_work.h"

namespace App::SentryIntegration
{

using namespace Lib::Engine;

// An error in here goes to the console only: a logged one would be reported, and fail again.
static void SendEvent(const std::string& message)
{
    try
    {
        if (auto client = ErrorReportClient::Instance())
            client->Capture(message, Lib::Basis::ProcessServices::Instance().GetInstallGuid().ToString());
    }
    catch (...)
    {
        MakeConsoleLogHandler()->LogException(std::current_exception(), nullptr);
    }
}

static void Report(LogType type, const std::string& text)
{
    // call stacks take long to write
    if (IsMainThread() && !ErrorReportClient::Instance())
        return;

    // the call stack is that of the thread that logs
    auto message = Format("[{0}] {1}\n{2}", LogTypeName(type), text, EngineLog::StackText(type));
    if (IsMainThread())
        SendEvent(message);
    else
        PostToMain([message] { SendEvent(message); });
}

void SentryLogHandler::LogFormat(LogType type, const ILogContext*, std::string_view format,
                                 const std::vector<FormatArgument>& arguments)
{
    if (type != LogType::Warning && type != LogType::Log)
        Report(type, EntryText(format, arguments));
}

void SentryLogHandler::LogException(const std::exception_ptr& error, const ILogContext*)
{
    Report(LogType::Exception, DescribeError(error));
}

}
