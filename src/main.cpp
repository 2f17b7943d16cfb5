#include "app/main_object.h"
#include "engine/base/error.h"
#include "engine/loop/application.h"
#include "engine/scene/scene_loading.h"
#include "start_up.h"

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

int main(int count, char** arguments)
{
    QuitOnSignals();
    try
    {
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
