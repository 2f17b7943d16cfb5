#include "core/logging/debug_logger_setup.h"

#include "core/basis/process_services.h"
#include "core/logging/debug_logger.h"
#include "core/logging/error_report_client.h"
#include "core/logging/server_json_logger.h"
#include "core/logging/sized_log_file_handler.h"
#include "engine/assets/json.h"
#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/folders.h"
#include "engine/base/process.h"
#include "engine/base/text.h"
#include "engine/loop/posted_work.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/scenes.h"
#include "tests/core/core_types.h"

#include <sys/stat.h>
#include <thread>
#include <unistd.h>

using namespace Lib::Engine;
using namespace Lib::Engine::Logging;
using App::SentryIntegration::ErrorReport;
using App::SentryIntegration::ErrorReportClient;
using App::SentryIntegration::SentrySdkAdderComponent;
using Lib::Basis::ProcessServices;

namespace
{

struct Sky : ILogContext
{
    std::string Text() const override { return "Sky (Node)"; }
};

struct CrashNotes : LogHandler
{
    void LogFormat(LogType, const ILogContext*, std::string_view, const std::vector<FormatArgument>&) override
    {
        ++Count;
    }
    void LogException(const std::exception_ptr&, const ILogContext*) override { ++Count; }

    int Count = 0;
};

// A process that logs into its own folder and sends its reports into a list.
class LogHandlers : public testing::Test
{
protected:
    LogHandlers()
    {
        AddCoreTypes();
        Types().Seal();

        char name[] = "/tmp/logs-XXXXXX";
        Folder = mkdtemp(name);
        SetFolders({Folder, Folder, Folder});
        ErrorReportClient::Sender = [this](const ErrorReport& report) { Reports.push_back(report); };

        auto& services = ProcessServices::Instance();
        services.ShouldRunOnlyServer = [this] { return IsServer; };
        services.ShouldRunClient = [this] { return !IsServer; };
        services.IsLogToFile = [this] { return IsLogToFile; };
        services.GetSentryUri = [this] { return Endpoint; };
        services.GetInstallGuid = [] { return Guid::Parse("00000000-0000-0000-0000-00000000000a"); };
        services.MakeCrashlyticsLogHandler = [this] { return Crashes; };
    }

    ~LogHandlers() override
    {
        EngineLog::SetHandler(nullptr);
        DestroyAllScenes();
        SetHeadless(false);
        ErrorReportClient::Sender = nullptr;
        ProcessServices::Instance() = {};
        std::filesystem::remove_all(Folder);
    }

    void StartReports()
    {
        auto scene = MakeScene("Boot", SceneMode::Single);
        ActivateSceneNow(scene);
        MakeNode("Reports").AddComponent<SentrySdkAdderComponent>();
    }

    std::filesystem::path Folder;
    std::vector<ErrorReport> Reports;
    std::shared_ptr<CrashNotes> Crashes = std::make_shared<CrashNotes>();
    std::optional<std::string> Endpoint = "http://reports";
    bool IsServer = false, IsLogToFile = false;
};

// the lines of a text that the server wrote
std::vector<JsonValue> ParseLines(const std::string& text)
{
    std::vector<JsonValue> lines;
    for (auto line : Split(text, '\n'))
        if (!Trim(line).empty())
            lines.push_back(ParseJson(line));
    return lines;
}

}

TEST_F(LogHandlers, FollowTheRole)
{
    struct
    {
        bool IsServer, IsHeadless, IsLogToFile;
        std::string Heard;
    } cases[] = {
        {false, false, false, "console crashes "},
        {false, false, true, "console file crashes "},
        {true, false, false, "console "},
        {true, true, false, "json "},
    };
    for (auto& c : cases)
    {
        IsServer = c.IsServer;
        IsLogToFile = c.IsLogToFile;
        SetHeadless(c.IsHeadless);
        Crashes->Count = 0;

        testing::internal::CaptureStdout();
        testing::internal::CaptureStderr();
        DebugLoggerSetup::SetupLogging();
        EngineLog::Error("hello");
        std::string heard;
        if (!testing::internal::GetCapturedStderr().empty())
            heard += "console ";
        if (!testing::internal::GetCapturedStdout().empty())
            heard += "json ";
        if (SizedLogFileHandler::Instance())
            heard += "file ";
        if (Crashes->Count)
            heard += "crashes ";
        EXPECT_EQ(heard, c.Heard);
    }
}

TEST_F(LogHandlers, ServersWriteJsonLines)
{
    testing::internal::CaptureStdout();
    EngineLog::SetHandler(std::make_shared<ServerJsonLogger>());
    Sky sky;
    EngineLog::Error(&sky, "{0} \"{1}\"\n", "bad \xFF byte", 1);
    EngineLog::Warning("{0} {1}", "too few");
    EngineLog::Exception(TimeoutError("{slow}"));
    EngineLog::Exception(std::runtime_error("foreign"));
    auto text = testing::internal::GetCapturedStdout();
    EXPECT_TRUE(text.ends_with("}\n\r")) << "collectors rely on it";

    auto lines = ParseLines(text);
    ASSERT_EQ(lines.size(), 4u);
    std::string names;
    for (auto& member : *lines[0].AsObject())
        names += member.Name + " ";
    for (auto& member : *lines[2].AsObject())
        names += member.Name + " ";
    EXPECT_EQ(names, "logLevel message context usedMemory reservedMemory "
                     "logLevel message usedMemory reservedMemory stackTrace toString ");
    EXPECT_EQ(*lines[0].Find("message"), "bad \xEF\xBF\xBD byte \"1\"\n");
    EXPECT_EQ(*lines[0].Find("context"), "Sky (Node)");
    EXPECT_EQ(*lines[1].Find("message"), "{0} {1}");
    EXPECT_EQ(*lines[2].Find("logLevel"), "Exception");
    EXPECT_EQ(*lines[2].Find("message"), "{slow}");
    EXPECT_TRUE(lines[3].Find("stackTrace")->IsNull());
}

TEST_F(LogHandlers, TheJournalTakesLinesForText)
{
    testing::internal::CaptureStdout();
    struct stat output{};
    ASSERT_EQ(fstat(STDOUT_FILENO, &output), 0);
    setenv("JOURNAL_STREAM", Format("{0}:{1}", output.st_dev, output.st_ino).c_str(), 1);
    EngineLog::SetHandler(std::make_shared<ServerJsonLogger>());
    unsetenv("JOURNAL_STREAM");
    EngineLog::Info("one");
    EngineLog::Info("two");
    EXPECT_EQ(testing::internal::GetCapturedStdout().find('\r'), std::string::npos);
}

TEST_F(LogHandlers, JsonLinesOfThreadsStayWhole)
{
    testing::internal::CaptureStdout();
    EngineLog::SetHandler(std::make_shared<ServerJsonLogger>());
    {
        std::vector<std::jthread> threads;
        for (int thread = 0; thread < 4; ++thread)
            threads.emplace_back([] {
                for (int i = 0; i < 1000; ++i)
                    EngineLog::Info("{0}", std::string(static_cast<std::size_t>(i), 'x'));
            });
    }
    EXPECT_EQ(ParseLines(testing::internal::GetCapturedStdout()).size(), 4000u);
}

TEST_F(LogHandlers, AServerOutlivesTheReaderOfItsLog)
{
    testing::internal::CaptureStderr();
    EngineLog::SetHandler(std::make_shared<ServerJsonLogger>());
    int output = dup(STDOUT_FILENO), ends[2];
    ASSERT_EQ(pipe(ends), 0);
    dup2(ends[1], STDOUT_FILENO);
    close(ends[0]);
    close(ends[1]);
    EngineLog::Error("still here");
    dup2(output, STDOUT_FILENO);
    close(output);
    EXPECT_NE(testing::internal::GetCapturedStderr().find("still here"), std::string::npos);
}

TEST_F(LogHandlers, LogFilesAreNamedAfterTheirContent)
{
    auto handler = std::make_shared<SizedLogFileHandler>();
    EngineLog::SetHandler(handler);
    for (int i = 0; i < 3; ++i)
        EngineLog::Error("[{0}]: {1}", "Net", "timeout");
    DebugLogger::LogAssertion("odd");
    EngineLog::Warning("{0}");
    EngineLog::Info("{braces}");

    auto scene = MakeScene("Boot", SceneMode::Single);
    ActivateSceneNow(scene);
    MakeNode("Log").AddComponent<SizedLogFileFinalizer>();
    UnloadSceneNow(*scene);
    EXPECT_EQ(Files::List(Folder / "AutoLogs").size(), 1u);
    DestroyAllScenes();
    EngineLog::Info("after the end");

    auto files = Files::List(Folder / "AutoLogs");
    ASSERT_EQ(files.size(), 1u);
    EXPECT_TRUE(files[0].native().ends_with("_E4_W1_L1.txt")) << files[0];
    auto text = Files::ReadText(files[0]);
    EXPECT_EQ(text.substr(13, 24), "][Error] [Net]: timeout\n") << text;
    EXPECT_NE(text.find("[Log] {braces}\n"), std::string::npos) << text;
    EXPECT_TRUE(text.ends_with("[Log] after the end\n")) << text;
}

TEST_F(LogHandlers, ErrorsAreReported)
{
    testing::internal::CaptureStderr();
    StartReports();
    DebugLoggerSetup::SetupLogging();
    EngineLog::Warning("no report");
    DebugLogger::LogError("Shop", "{closed}");
    ASSERT_EQ(Reports.size(), 1u);
    EXPECT_EQ(Reports[0].Endpoint, "http://reports");
    EXPECT_EQ(Reports[0].UserEmail, "00000000-0000-0000-0000-00000000000a");
    EXPECT_TRUE(Reports[0].Message.starts_with("[Error] [Shop]: {closed}\n")) << Reports[0].Message;

    std::jthread([] { DebugLogger::LogException(TimeoutError("{slow}")); }).join();
    EXPECT_EQ(Reports.size(), 1u) << "only the main thread reports";
    RunPostedWork();
    ASSERT_EQ(Reports.size(), 2u);
    EXPECT_NE(Reports[1].Message.find("{slow}"), std::string::npos);

    // what fails in the reporter must not become the next report
    ErrorReportClient::Sender = [&](const ErrorReport&) { throw IoError("no network"); };
    std::jthread([] { DebugLogger::LogError("lost"); }).join();
    RunPostedWork();
    EXPECT_NE(testing::internal::GetCapturedStderr().find("no network"), std::string::npos);
}

TEST_F(LogHandlers, WithoutAnEndpointNothingIsReported)
{
    testing::internal::CaptureStderr();
    Endpoint = std::nullopt;
    StartReports();
    EXPECT_FALSE(ErrorReportClient::Instance());
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "[Error] [SENTRY]: Sentry SDK failed to start: no URI\n");
}
