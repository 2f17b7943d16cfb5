#include "core/logging/debug_logger.h"

#include "core/logging/log_handlers_list.h"
#include "engine/base/error.h"
#include "tests/support/recorded_log.h"

using namespace Lib::Engine;
using namespace Lib::Engine::Logging;

namespace
{

struct Named : ILogContext
{
    explicit Named(std::string name) : Name(std::move(name)) {}
    std::string Text() const override { return Name; }

    std::string Name;
};

// Writes entries into a text that several of them share.
struct Recorder : LogHandler
{
    Recorder(std::string& text, std::string name) : Text(text), Name(std::move(name)) {}

    void LogFormat(LogType, const ILogContext* context, std::string_view format,
                   const std::vector<FormatArgument>& arguments) override
    {
        Text += Name + " " + FormatList(format, arguments) + (context ? " by " + context->Text() : "") + "\n";
        if (Name == "failing")
            throw Error("no disk");
        if (Name == "talking")
            DebugLogger::LogError("from inside");
    }

    void LogException(const std::exception_ptr&, const ILogContext*) override { Text += Name + " exception\n"; }

    std::string& Text;
    std::string Name;
};

}

TEST(DebugLogger, WritesTagsAndMessages)
{
    RecordedLog log;
    DebugLogger::LogError("{braces}");
    DebugLogger::LogError(nullptr);
    DebugLogger::LogError("Shop", 5.5);
    DebugLogger::Log("plain");
    DebugLogger::LogWarning("Shop", "late");
    DebugLogger::AssertFormat(true, "never");
    DebugLogger::AssertFormat(false, "{0} of {1}", 1, 2);
    EXPECT_FALSE(DebugLogger::LogErrorWithType(false, "Shop", "no prices"));
    EXPECT_EQ(log.Lines(),
              (std::vector<std::string>{"Error: [{braces}]", "Error: [Null]", "Error: [Shop]: 5.5", "Log: plain",
                                        "Warning: [Shop]: late", "Assert: 1 of 2", "Error: [Shop]: no prices"}));
}

TEST(DebugLogger, FiltersByType)
{
    struct
    {
        bool Enabled;
        LogType Filter;
        std::string Passing;
    } cases[] = {
        {true, LogType::Log, "Error Assert Warning Log Exception "},
        {true, LogType::Warning, "Error Assert Warning Exception "},
        {true, LogType::Error, "Error Exception "},
        {true, LogType::Exception, "Exception "},
        {false, LogType::Log, ""},
    };
    for (auto& c : cases)
    {
        RecordedLog log;
        DebugLogger::LogEnabled = c.Enabled;
        DebugLogger::FilterLogType = c.Filter;
        for (auto type : {LogType::Error, LogType::Assert, LogType::Warning, LogType::Log})
            DebugLogger::Log(type, "");
        DebugLogger::LogException(Error(""));

        std::string passing;
        for (auto& line : log.Lines())
            passing += line.substr(0, line.find(':')) + " ";
        EXPECT_EQ(passing, c.Passing);
    }
    DebugLogger::LogEnabled = true;
    DebugLogger::FilterLogType = LogType::Log;
}

TEST(DebugLogger, MacrosEvaluateNothingWithoutTheirSwitch)
{
    RecordedLog log;
    int evaluated = 0;
    DEBUG_LOG("Shop", ++evaluated);
    DEBUG_LOG_WARNING("Shop", ++evaluated);
    EXPECT_EQ(evaluated, HAS_DEBUG_LOGGING ? 2 : 0);
    DEBUG_ASSERT_FORMAT(++evaluated < 0, "{0}", 1);
    EXPECT_EQ(log.Lines().size(), (HAS_DEBUG_LOGGING ? 2u : 0u) + (HAS_DEBUG_ASSERTIONS ? 1u : 0u));
}

TEST(DebugLogger, TagsEntriesWithTheirObject)
{
    std::string text;
    auto before = EngineLog::SetHandler(std::make_shared<Recorder>(text, "-"));
    Named star("Star0"), sky("Sky");
    ObjectExtensions::LogError(star, "fell");
    ObjectExtensions::LogError(star, "fell", &sky);
    EngineLog::SetHandler(before);
    EXPECT_EQ(text, "- [Star0]: fell by Star0\n- [Star0]: fell by Sky\n");
}

TEST(LogHandlersList, ReachesAllHandlersWhateverOneDoes)
{
    std::string text;
    auto list = std::make_shared<LogHandlersList>();
    for (auto name : {"first", "failing", "talking", "last"})
        list->AddHandler(std::make_shared<Recorder>(text, name));

    testing::internal::CaptureStderr();
    auto before = list->SwapWithDefault();
    DebugLogger::LogError("program");
    EngineLog::Warning("engine");
    DebugLogger::LogException(Error("thrown"));
    EXPECT_EQ(EngineLog::SetHandler(before), list);
    auto console = testing::internal::GetCapturedStderr();

    EXPECT_EQ(text, "first [program]\nfailing [program]\ntalking [program]\nlast [program]\n"
                    "first engine\nfailing engine\ntalking engine\nlast engine\n"
                    "first exception\nfailing exception\ntalking exception\nlast exception\n");
    EXPECT_NE(console.find("no disk"), std::string::npos) << console;
    EXPECT_NE(console.find("[from inside]"), std::string::npos) << console;
}
