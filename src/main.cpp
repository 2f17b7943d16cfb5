#include "app/main_object.h"
#include "engine/base/error.h"
#include "engine/base/process.h"
#include "engine/loop/application.h"
#include "engine/scene/scene_loading.h"
#include "start_up.h"
#include "tools/benchmarks/benchmark_command.h"

#include <cstdio>

using namespace Lib::Engine;

// The boot scene brings the error reports; nothing there needs to be waited for.
static Fiber OpenMainScene()
{
    for (auto address : {BootScene, App::Main::SceneAddress})
    {
        auto scene = LoadScene(address, SceneMode::Single);
        co_await Until([&] { return scene.IsDone(); });
        if (scene.HasSucceeded())
            continue;
        EngineLog::Error("The scene {0} can't be opened.", address);
        co_return RequestQuit(1);
    }
}

static int RunBenchmark(int count, char** arguments)
{
    const auto command = App::Benchmarks::BenchmarkCommand::FromCommandLine();
    if (!command)
        return 2;
    StartProgram(count, arguments, command->Graphics());
    StartGameContent();
    return command->Run();
}

int main(int count, char** arguments)
{
    QuitOnSignals();
    try
    {
        SetArguments(count, arguments);
        if (App::Benchmarks::BenchmarkCommand::IsOnCommandLine())
            return RunBenchmark(count, arguments);

        StartProgram(count, arguments);
        StartGameContent();
        StartFiber(ProcessHost(), OpenMainScene());
        return RunLoop();
    }
    catch (...)
    {
        std::fprintf(stderr, "game: %s\n", DescribeError(std::current_exception()).c_str());
        return 1;
    }
}
