/*
 * Checks the path of a log entry from the static log functions to the installed handler, and what
 * happens when that handler fails or logs by itself. The fixture installs a recorder before each
 * test and takes it out afterwards, as the handler is shared by the whole process. Tests compare
 * the recorded text and, for failures, what reached the standard error stream.
 */
#include "engine/base/engine_log.h"

#include "engine/base/error.h"

#include <thread>

using namespace Lib::Engine;

namespace
{

// Writes down what it gets. It may fail, and it may log itself.
struct Recorder : LogHandler
{
    void LogFormat(LogType type, const ILogContext* context, std::string_view format,
                   const std::vector<FormatArgument>& arguments) override
    {
        // The type name is appended before the arguments are formatted. If formatting throws,
        // "Error: " stays behind without a line end.
        Text.append(LogTypeName(type)).append(": ").append(FormatList(format, arguments));
        if (context)
            Text.append(" by ").append(context->Text());
        Text += '\n';
        // The flag is still set during this nested call, so the recorder would recurse without end
        // if the log handed the entry back to it.
        if (LogsItself)
            EngineLog::Warning("inside");
        // Thrown only after the entry is recorded, so a failing call still leaves its line in
        // Text.
        if (Fails)
            throw Error("handler");
    }

    void LogException(const std::exception_ptr& error, const ILogContext*) override
    {
        try
        {
            // Rethrowing is the way to get at the object behind an exception_ptr. Anything but an
            // Error leaves this method again.
            std::rethrow_exception(error);
        }
        catch (const Error& caught)
        {
            Text.append(caught.Kind()).append(": ").append(caught.Message()).append("\n");
        }
    }

    std::string Text;
    bool Fails = false, LogsItself = false;
};

struct Named : ILogContext
{
    std::string Text() const override { return "Star0 (Node)"; }
};

class EngineLogging : public testing::Test
{
protected:
    EngineLogging() { EngineLog::SetHandler(Handler); }
    ~EngineLogging() override { EngineLog::SetHandler(nullptr); }

    std::shared_ptr<Recorder> Handler = std::make_shared<Recorder>();
};

}

TEST_F(EngineLogging, HandsEntriesToTheHandler)
{
    Named named;
    EngineLog::Error("{0} of {1}", 1, "two");
    EngineLog::Warning(&named, "late");
    // Braces inside an argument are plain text and must not be taken for placeholders.
    EngineLog::Info("{0}", "{braces}");
    EngineLog::Exception(TimeoutError("slow"), &named);
    EXPECT_EQ(Handler->Text, "Error: 1 of two\nWarning: late by Star0 (Node)\nLog: {braces}\nTimeoutError: slow\n");
}

TEST_F(EngineLogging, NeverFailsItsCaller)
{
    testing::internal::CaptureStderr();
    Handler->LogsItself = true;
    EngineLog::Error("outer");
    Handler->LogsItself = false;
    Handler->Fails = true;
    EngineLog::Error("first");
    Handler->Fails = false;
    // The missing argument makes the recorder throw in the middle of its line, hence "Error:
    // Error: last" below. The console gets the format text unfilled.
    EngineLog::Error("{0} {1}", "an argument too few");
    EngineLog::Error("last");
    auto console = testing::internal::GetCapturedStderr();

    // what the handler says itself goes to the console only
    EXPECT_EQ(Handler->Text, "Error: outer\nError: first\nError: Error: last\n");
    EXPECT_NE(console.find("[Warning] inside"), std::string::npos) << console;
    EXPECT_NE(console.find("[Error] first"), std::string::npos) << console;
    EXPECT_NE(console.find("[Error] {0} {1}"), std::string::npos) << console;
    EXPECT_NE(console.find("A log handler failed"), std::string::npos) << console;
}

TEST_F(EngineLogging, StacksFollowTheSetting)
{
    EXPECT_EQ(EngineLog::StackText(LogType::Log), "");
    EXPECT_NE(EngineLog::StackText(LogType::Error), "");
    // The setting outlives the test, so the old value is kept and put back.
    auto before = EngineLog::StackSetting(LogType::Error);
    EngineLog::SetStackSetting(LogType::Error, LogStack::None);
    EXPECT_EQ(EngineLog::StackText(LogType::Error), "");
    EngineLog::SetStackSetting(LogType::Error, before);
}
