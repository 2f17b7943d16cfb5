/*
 * Starts either a benchmark, when the command line names one, or the game, with a window for a
 * client and without graphics otherwise. The exit code is that of the benchmark or the loop, or 1
 * after an exception.
 */
#include "config/app_settings/app_settings.h"
#include "engine/base/error.h"
#include "engine/base/process.h"
#include "engine/loop/application.h"
#include "engine/scene/scene_loading.h"
#include "start_up.h"
#include "tools/benchmarks/benchmark_command.h"

#include <cstdio>

using namespace Lib::Engine;

static Fiber OpenBootScene()
{
    auto scene = LoadScene(BootScene, SceneMode::Single);
    co_await scene;
    // The wait ends for a failed load too, so success has to be asked for. Without a first scene
    // the program is told to quit with 1.
    if (scene.HasSucceeded())
        co_return;
    EngineLog::Error("The scene {0} can't be opened.", BootScene);
    RequestQuit(1);
}

static int RunBenchmark(int count, char** arguments)
{
    const auto command = App::Benchmarks::BenchmarkCommand::FromCommandLine();
    // Nothing has been started yet at this point; 2 sets this case apart from the 1 of an
    // exception.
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
        // The arguments are set before anything asks what is on the command line.
        SetArguments(count, arguments);
        if (App::Benchmarks::BenchmarkCommand::IsOnCommandLine())
            return RunBenchmark(count, arguments);

        StartProgram(count, arguments,
                     App::Settings::AppSettings::ShouldRunClient() ? GraphicsMode::Window : GraphicsMode::None);
        StartGameContent();
        StartFiber(ProcessHost(), OpenBootScene());
        return RunLoop();
    }
    catch (...)
    {
        std::fprintf(stderr, "game: %s\n", DescribeError(std::current_exception()).c_str());
        return 1;
    }
}
