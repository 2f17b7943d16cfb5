// Runs the frame loop for ten seconds without a window and logs what happens: earlier starts, messages, changes of
// a list, a pooled object that jumps and returns by itself, labels that turn from English to Russian.
//
//   core_demo [-server] [-logToFile]
//
// With -server the log is that of a battle server, JSON lines on standard output. Developers
// (PLATFORM_KIND=developer) may ask for a log file. The content must have been built by the program `content`.

#include "core/basis/command_line_parser.h"
#include "core/basis/process_services.h"
#include "core/bus/message_pub_sub.h"
#include "core/bus/reactive_collection.h"
#include "core/logging/debug_logger.h"
#include "engine/assets/catalogue.h"
#include "engine/base/process.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/loop/fiber.h"
#include "engine/scene/scene_loading.h"
#include "engine/scene/scene_search.h"
#include "engine/tween/tween.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localization_manager.h"
#include "engine_support/pooling/object_pool_manager.h"
#include "engine_support/prefs/player_preference.h"
#include "engine_support/timing/glidex_extension.h"
#include "start_up.h"

using namespace Lib::Engine;
using Lib::Basis::CommandLineParser;
using Lib::Basis::MessagePubSub;
using Lib::Localization::LocalizationManager;

namespace
{

struct SparkLandedMessage
{
    int Number;
    float Place;
};

struct NoCrashNotes : LogHandler
{
    void LogFormat(LogType, const ILogContext*, std::string_view, const std::vector<FormatArgument>&) override {}
    void LogException(const std::exception_ptr&, const ILogContext*) override {}
};

// What the application shell decides in the game.
void FillProcessServices()
{
    const bool isServer = CommandLineParser::HasArgument("-server");
    const bool logsToFile = Platform() == PlatformKind::Developer && CommandLineParser::HasArgument("-logToFile");

    auto& services = Lib::Basis::ProcessServices::Instance();
    services.ShouldRunClient = [isServer] { return !isServer; };
    services.ShouldRunOnlyServer = [isServer] { return isServer; };
    services.IsReleaseBuild = [] { return false; };
    services.IsLogToFile = [logsToFile] { return logsToFile; };
    services.GetSentryUri = [] { return "https://errors.invalid"; };
    services.GetInstallGuid = [] { return Guid(); };
    services.MakeCrashlyticsLogHandler = [] { return std::make_shared<NoCrashNotes>(); };
}

void CountStart()
{
    Prefs::PlayerPreference<std::int32_t> starts("CoreDemo#Starts", 0);
    EngineLog::Info("Earlier starts: {0}", starts.Value());
    starts.SetValue(starts + 1);
    DEBUG_LOG("CoreDemo", "Release builds lack this text.");
}

void LogLabels()
{
    std::vector<TextLabel*> labels;
    FindAll(labels);
    for (auto* label : labels)
        EngineLog::Info("Label {0}: {1}", label->Name(), label->Caption());
}

// Jumps two metres to the right and goes back into its pool a second after that.
Fiber LetSparkJump(SceneNode& blueprint, int number)
{
    auto& spark = Pooling::ObjectPool::Take(&blueprint, nullptr);
    const auto& pool = Pooling::ObjectPoolManager::Instance().GetPool(&blueprint);
    EngineLog::Info("Spark {0} starts at {1}; its pool has made {2}", number, spark.GetTransform().Position().x,
                    pool.NumTotal());

    Pooling::ObjectPool::ReturnOrDestroy(spark, 2);
    auto jump = GlidexExtension::DOJump(spark.GetTransform(), {1, 0, 0}, 0.5f, 2, 1);
    co_await Until([&] { return spark.GetTransform().Position().y > 0.1f || !jump.IsActive(); });
    EngineLog::Info("Spark {0} is {1}", number, jump.IsActive() ? "in the air" : "still on the ground");
    co_await jump;
    MessagePubSub::Instance().Publish<SparkLandedMessage>({number, spark.GetTransform().Position().x});

    co_await Until([&] { return pool.NumAvailable() == pool.NumTotal(); });
    EngineLog::Info("Spark {0} is back in its pool", number);
}

Fiber RunDemo()
{
    // the log handlers come with the first scene
    co_await LoadScene(BootScene, SceneMode::Single);
    CountStart();

    auto config = Catalogue::Load<Lib::Localization::LocalizationConfig>("LocalizationConfig");
    co_await config;
    LocalizationManager::Instance().SetConfig(*config.Result());
    co_await LoadScene("Scenes/CoreDemo", SceneMode::Single);
    co_await NextFrame();
    LogLabels();

    Lib::Basis::ReactiveCollection<int> landed;
    landed.AddEvent.Add([](auto& added) { EngineLog::Info("List: {0} added at {1}", added.Value, added.Index); });
    landed.CountChangedEvent.Add([](int count) { EngineLog::Info("List: {0} in it", count); });
    auto subscription = MessagePubSub::Instance().Subscribe<SparkLandedMessage>([&](auto& message) {
        EngineLog::Info("Message: spark {0} landed at {1}", message.Number, message.Place);
        landed.Add(message.Number);
    });

    auto blueprint = Catalogue::Load<SceneNode>("Demo/Spark");
    co_await blueprint;
    for (int number : {1, 2})
        co_await LetSparkJump(*blueprint.Result(), number);
    landed.Clear();
    subscription.Dispose();

    LocalizationManager::Instance().SetCurrentLanguage(SystemLanguage::Russian);
    LogLabels();
}

Fiber QuitAfter(double seconds)
{
    co_await RealSeconds(seconds);
    EngineLog::Info("The end");
    RequestQuit();
}

}

int main(int count, char** arguments)
{
    SetHeadless(true);
    StartProgram(count, arguments);
    FillProcessServices();
    StartGameContent();

    StartFiber(ProcessHost(), RunDemo());
    StartFiber(ProcessHost(), QuitAfter(10));
    return RunLoop();
}
