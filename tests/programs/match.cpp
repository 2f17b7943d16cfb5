// Plays whole matches of scripted fighters on a map of the built content, and tells what happened. The options stand in
// match/options.h. The exit code is 1 when an error was logged or a match has not ended as it should, and 2 when the
// program can't go on.

#include "tests/support/staged/match.h"
#include "bench/bar.h"
#include "config/scenarios/game_mode_config.h"
#include "engine/base/format.h"
#include "engine/base/random.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/scenes.h"
#include "server/world/debug_display_system.h"
#include "tests/programs/match/match_picture.h"
#include "tests/programs/match/monster_trial.h"
#include "tests/programs/match/options.h"
#include "tests/programs/match/reporter.h"
#include "tests/programs/match/story.h"
#include "tests/programs/match/tutorial_lesson.h"
#include "tests/support/content_demo.h"
#include "tests/support/headless/series.h"
#include "tests/support/staged/client.h"
#include "tests/support/staged/match_world.h"
#include "tests/support/ticked_wall_clock.h"

#include <algorithm>
#include <cstdio>
#include <vector>

using namespace Lib::Engine;
using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Staged;

namespace
{

// The closed zone kills everybody long before.
constexpr double LongestMatch = 15 * 60;

// what is kept of a match for the summary
struct Outcome
{
    double Duration;
    std::vector<Story::Stage> Stages;
    Story::DeathCounts Deaths;
    bool IsSound;
};

void AddDebugDisplay(ECS::World& world, const Pathfinding::BakedGraphProvider& graph, const MatchOptions& options)
{
    auto& display = world.AddSystem<Impl::Shared::System::DebugDisplaySystem>(graph, *options.Shown);
    if (options.Around)
        display.ViewWithoutCamera = {*options.Around, 1};
}

Outcome Play(const MatchOptions& options, const Pathfinding::BakedGraphProvider& graph, int seed, bool isDrawn)
{
    Random::Reseed(std::uint64_t(seed));
    Reporter reporter(options.PrintsEvents);
    Client client;
    client.OnNotice = [&](auto& notice) { reporter.Hear(notice); };
    Match match(options.Settings, graph, reporter, [&](ECS::World& world) {
        if (isDrawn && options.Shown)
            AddDebugDisplay(world, graph, options);
    });
    std::printf("seed %d, %s, mode %s\n", seed, options.Map.c_str(), match.Parameters().GetGameMode().MetaId.c_str());

    // it logs what doesn't fit to the packets before
    if (options.Settings.Humans > 0)
        match.Battle().AddPlayerBattleHandler(IdOfPlayer(0), client);

    Story story(match, reporter);
    do
    {
        reporter.Now += Clock::FixedStep();
        auto start = ThreadSeconds();
        match.Tick();
        story.Observe(reporter.Now, ThreadSeconds() - start);
        client.TakeNews();
    } while (!match.IsOver() && reporter.Now < options.At.value_or(LongestMatch));
    story.Print(client.Hash());

    auto fault = options.At && !match.IsOver() ? "" : story.FindFault();
    if (!fault.empty())
        std::printf("WRONG: %s\n", fault.c_str());
    if (isDrawn && !WriteMatchPicture(options, match, story))
        throw Error(Format("Can't write {0}.", *options.PictureFile));
    return {story.Duration(), story.Stages(), story.Deaths(), fault.empty()};
}

// Each stage's means are over the matches that have reached it.
void PrintSummary(std::vector<Outcome> outcomes)
{
    std::ranges::sort(outcomes, {}, &Outcome::Duration);
    std::printf("%zu matches: median %s, from %s to %s\n", outcomes.size(),
                MinutesOf(outcomes[outcomes.size() / 2].Duration).c_str(), MinutesOf(outcomes.front().Duration).c_str(),
                MinutesOf(outcomes.back().Duration).c_str());

    for (std::size_t stage = 0; stage < outcomes.back().Stages.size(); ++stage)
    {
        double count = 0, fighters = 0, grade = 0;
        for (auto& outcome : outcomes)
            if (stage < outcome.Stages.size())
            {
                ++count;
                fighters += outcome.Stages[stage].Fighters;
                grade += outcome.Stages[stage].MeanGrade;
            }
        std::printf("stage %zu begins in %.0f of them, with %.1f fighters and grade %.2f\n", stage, count,
                    fighters / count, grade / count);
    }

    double deaths[3] = {};
    for (auto& outcome : outcomes)
        std::ranges::transform(deaths, outcome.Deaths, deaths, std::plus());
    double percent = std::max(1.0, deaths[0] + deaths[1] + deaths[2]) / 100;
    std::printf("of all deaths: %.1f %% by fighters, %.1f %% by monsters, %.1f %% by the zone\n", deaths[0] / percent,
                deaths[1] / percent, deaths[2] / percent);
}

bool PlayMatches(const MatchOptions& options)
{
    TickedWallClock clock;
    if (auto mode = options.Settings.Mode; mode && AssignBattle(*mode, 0, 0, 1)->GetGameMode().MetaId != *mode)
        throw Error(Format("There is no mode {0}.", *mode));
    OpenMap(options.Map);
    const Pathfinding::BakedGraphProvider graph(options.Map);

    std::vector<Outcome> outcomes;
    for (int i = 0; i < options.Matches; ++i)
    {
        if (i > 0)
            std::puts("");
        outcomes.push_back(Play(options, graph, options.Seed + i, options.PictureFile && i + 1 == options.Matches));
    }
    if (options.Matches > 1)
    {
        std::puts("");
        PrintSummary(outcomes);
    }
    return std::ranges::all_of(outcomes, &Outcome::IsSound);
}

}

int main(int count, char** arguments)
{
    MatchOptions options;
    try
    {
        options = MatchOptions::Read({arguments + 1, arguments + count});
    }
    catch (const Error& error)
    {
        std::fputs(Format("{0}\n{1}\n", error.what(), MatchOptions::Help).c_str(), stderr);
        return 2;
    }

    if (options.TriesMonsters)
        return RunContentDemo(count, arguments, [] { return Duels::TryMonsters() == 0; });
    if (options.PlaysTutorial)
        return RunContentDemo(count, arguments, Headless::PlayTutorials, DemoContent::Built);
    if (options.Series)
        return RunContentDemo(
            count, arguments, [&] { return Headless::PlaySeries(*options.Series); }, DemoContent::Built);
    int code = RunContentDemo(count, arguments, [&] { return PlayMatches(options); }, DemoContent::Built);
    if (code == 2)
        std::fputs(Format("{0}\n", MatchOptions::Help).c_str(), stderr);
    return code;
}
