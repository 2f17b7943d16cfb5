/*
 * Runs one benchmark scene, chosen on the command line, in place of the usual loop. Run starts a
 * fiber that loads the scene, finds its benchmark, follows it to its end and asks the loop to
 * quit. The Vfx scene is driven by taps and leaves pictures, while the others run by themselves
 * and have their label printed. Failure shows in two ways: a logged exception requests the exit
 * code 1, and a flag owned by Run stays false unless the fiber came to its end.
 */
#include "tools/benchmarks/benchmark_command.h"

#include "core/basis/command_line_parser.h"
#include "engine/base/log_watcher.h"
#include "engine/base/numbers.h"
#include "engine/device/screen.h"
#include "engine/input/input.h"
#include "engine/loop/application.h"
#include "engine/render/graphics.h"
#include "engine/scene/scene_loading.h"
#include "engine/scene/scene_search.h"
#include "engine/ui/text_label.h"
#include "tools/benchmarks/base_benchmark.h"
#include "tools/benchmarks/cached_picture.h"
#include "tools/benchmarks/vfx_benchmark.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <sstream>

using namespace Lib::Engine;
using Lib::Basis::CommandLineParser;

namespace App::Benchmarks
{

namespace
{

constexpr std::string_view Option = "-benchmark";
constexpr std::string_view Vfx = "Vfx";
constexpr std::string_view Names[] = {
    "CharacterController2D", "ColliderOverlap", "CustomSerialization", "Serialization", "Reactive", "PathFinding", Vfx,
};

// The loop guards every call, so an error shows only in the log.
class QuitOnException final : public LogHandler
{
    void LogFormat(LogType, const ILogContext*, std::string_view, const std::vector<FormatArgument>&) override {}
    void LogException(const std::exception_ptr&, const ILogContext*) override { RequestQuit(1); }
};

const TextLabel& LabelOf(const Component& benchmark) { return *benchmark.Node().FindComponent<TextLabel>(); }

Fiber PrintCases(Ref<BaseBenchmark> benchmark)
{
    // The parameter lives in the fiber's frame, so the reference that the wait holds stays valid
    // across frames.
    co_await Until([&] { return benchmark->HasFinished(); });

    std::istringstream lines(LabelOf(*benchmark).Caption());
    // Pairs the first caption line with the first mean and so on, which relies on RunBenchmark
    // adding one of each per case.
    for (double mean : benchmark->MeanMicroseconds())
        if (std::string line; std::getline(lines, line))
            fmt::print("{} ({:.1f} µs)\n", line, mean);
}

Fiber TapThroughEffects(Ref<VfxBenchmark> benchmark)
{
    while (benchmark->HasNextEffect())
    {
        Input::Queue({.Kind = InputKind::MouseDown});
        Input::Queue({.Kind = InputKind::MouseUp});
        // Waits for the start first. The effect may not run yet right after the tap, and the wait
        // for its end would then pass at once.
        co_await Until([&] { return benchmark->IsRunning(); });
        co_await Until([&] { return !benchmark->IsRunning(); });
        co_await EndOfFrame();

        // a window keeps no picture that it has shown
        DrawFrameNow();
        WriteCachedPicture("Vfx_" + benchmark->EffectName(), RoundTo<int>(Screen::Width), RoundTo<int>(Screen::Height),
                           ReadScreen());
        fmt::print("{}\n", LabelOf(*benchmark).ShownText());
        // Brings each effect's line out at once, even when the output is a pipe and a later effect
        // ends the run.
        std::fflush(stdout);
    }
}

// The name is a copy, since the fiber goes on after the call that made it. The flag belongs to Run
// and must outlive the fiber.
Fiber RunScene(std::string name, bool& hasFinished)
{
    const auto address = "Benchmarks/" + name;
    auto scene = LoadScene(address, SceneMode::Single);
    co_await Until([&] { return scene.IsDone(); });
    if (!scene.HasSucceeded())
        throw InvalidOperationError(Format("The scene {0} can't be opened.", address));

    if (name == Vfx)
        co_await TapThroughEffects(FindFirst<VfxBenchmark>());
    else
        co_await PrintCases(FindFirst<BaseBenchmark>());
    hasFinished = true;
    RequestQuit();
}

}

bool BenchmarkCommand::IsOnCommandLine() { return CommandLineParser::HasArgument(Option); }

std::optional<BenchmarkCommand> BenchmarkCommand::FromCommandLine()
{
    auto name = CommandLineParser::GetArgumentValue(Option).value_or("");
    // Names must match letter for letter, so "vfx" is refused.
    if (std::ranges::find(Names, name) != std::end(Names))
        return BenchmarkCommand(std::move(name));

    fmt::print(stderr, "The benchmarks are: {}\n", fmt::join(Names, ", "));
    return {};
}

// The effects are read back from the screen and need a window. The other scenes only need their
// label's text.
GraphicsMode BenchmarkCommand::Graphics() const { return _name == Vfx ? GraphicsMode::Window : GraphicsMode::None; }

int BenchmarkCommand::Run() const
{
    // Set before the fiber starts, so that no exception of the run goes unseen.
    SetLogWatcher(std::make_shared<QuitOnException>());
    bool hasFinished = false;
    const auto run = StartFiber(ProcessHost(), RunScene(_name, hasFinished));
    const int code = RunLoop();
    // The fiber refers to the local flag and must not go on once this returns.
    run.Stop();
    // A loop that ends early may still return 0, so the flag has the last word.
    return hasFinished ? code : 1;
}

}
