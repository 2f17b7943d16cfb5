#include "tests/programs/player/frame_short_cuts.h"

#include "bench/bar.h"
#include "engine/loop/application.h"
#include "tests/programs/player/player.h"
#include "tests/programs/player/words.h"

#include <fmt/format.h>

#include <numeric>
#include <optional>

namespace Walks
{

using namespace Lib::Engine;

namespace
{

constexpr double LeastRate = 29;
constexpr double MostSlowSeconds = 5; // %
constexpr double LongestFrame = 0.1;
constexpr double LongestWayToIsland = 8;

// From one picture to the next, in seconds: as in the game's own loop, where nobody stops to think, and on idle cores.
std::vector<double> frames;

// what has really passed
double passed = 0;

// the seconds that have passed while it ran, and since when it runs
double stopwatch = 0;
std::optional<double> runsSince;

// Of the whole seconds, the part in which pictures were missing. One more or less only tells when the second began.
double ShareOfSlowSeconds(int rate)
{
    int seconds = 0, slow = 0, count = 0;
    double time = 0;
    for (double frame : frames)
    {
        ++count;
        if ((time += frame) < seconds + 1)
            continue;
        slow += count < rate - 1;
        count = 0;
        seconds = int(time);
    }
    return double(slow) / std::max(seconds, 1);
}

void PrintLongFrames()
{
    double time = 0;
    for (double frame : frames)
        if (time += frame; frame > LongestFrame)
            fmt::print("         {:.0f} ms after {:.1f} s\n", frame * 1e3, time);
}

}

Action TimeFrames(Words&)
{
    return [](Player& player) {
        frames.clear();
        passed = 0;
        player.AfterFrame = [&player](double) {
            const double shortest = 1.0 / TargetFrameRate();
            frames.push_back(std::max(player.FrameOnIdleCores, shortest));
            passed += std::max(player.FrameWork, shortest);
            return true;
        };
    };
}

Action SwitchStopwatch(Words&)
{
    return [](Player& player) {
        if (runsSince)
            stopwatch += player.Time.Now() - *std::exchange(runsSince, std::nullopt);
        else
            runsSince = player.Time.Now();
    };
}

Action TellWayToIsland(Words&)
{
    return [](Player&) {
        if (runsSince || stopwatch == 0)
            Fail("the stopwatch has not been stopped");
        PrintBar("from \"Battle\" to the island, without the player's own choice", stopwatch, LongestWayToIsland, "s");
    };
}

Action LengthenFrames(Words& words)
{
    const int times = int(words.Number("how many times as long", 1, 60));
    return [times](Player& player) { player.Time.LengthenFrames(times); };
}

Action TellFrameRate(Words&)
{
    return [](Player& player) {
        player.AfterFrame = {};
        if (frames.empty())
            Fail("no frame has been timed");

        const double time = std::accumulate(frames.begin(), frames.end(), 0.0), count = double(frames.size());
        const int rate = TargetFrameRate();
        fmt::print("         {:.0f} frames in {:.0f} s: {:.2f} a second\n", count, passed, count / passed);
        PrintLongFrames();
        PrintBar("a match in the window: mean frame", time / count * 1e3, 1e3 / LeastRate, "ms");
        PrintBar(fmt::format("its seconds with fewer than {} pictures", rate).c_str(), ShareOfSlowSeconds(rate) * 100,
                 MostSlowSeconds, "%");
        PrintBar("its longest frame", *std::ranges::max_element(frames) * 1e3, LongestFrame * 1e3, "ms");
    };
}

}
