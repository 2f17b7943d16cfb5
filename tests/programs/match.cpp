// Plays whole matches of bots on a map of the built content. Of one match it tells what happened; of several it prints
// the yardsticks. The options stand in match/options.h. The exit code is 1 when an error was logged or a yardstick is
// not met, and 2 when the program can't go on.

#include "tests/support/staged/match.h"
#include "bench/bar.h"
#include "config/scenarios/game_mode_config.h"
#include "engine/base/format.h"
#include "engine/base/random.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/scenes.h"
#include "server/world/debug_display_system.h"
#include "tests/programs/match/bot_duels.h"
#include "tests/programs/match/bot_watch.h"
#include "tests/programs/match/match_picture.h"
#include "tests/programs/match/mind_viewer.h"
#include "tests/programs/match/monster_trial.h"
#include "tests/programs/match/options.h"
#include "tests/programs/match/reporter.h"
#include "tests/programs/match/story.h"
#include "tests/programs/match/tutorial_lesson.h"
#include "tests/programs/match/yardsticks.h"
#include "tests/support/content_demo.h"
#include "tests/support/headless/series.h"
#include "tests/support/staged/client.h"
#include "tests/support/staged/match_world.h"
#include "tests/support/ticked_wall_clock.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <vector>

using namespace Lib::Engine;
using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Staged;

namespace
{

// The closed zone kills everybody long before.
constexpr double LongestMatch = 15 * 60;

// Shown must have a value, which Play checks before the call.
void AddDebugDisplay(ECS::World& world, const Pathfinding::BakedGraphProvider& graph, const MatchOptions& options)
{
    auto& display = world.AddSystem<Impl::Shared::System::DebugDisplaySystem>(graph, *options.Shown);
    if (options.Around)
        display.ViewWithoutCamera = {*options.Around, 1};
}

// Plays one match tick by tick, with the observers looking on after each tick, and adds its
// results to the tally. The caller sets tally.Seed beforehand.
void Play(const MatchOptions& options, const Pathfinding::BakedGraphProvider& graph, Tally& tally, bool isDrawn)
{
    // Each match starts from its own seed, so it doesn't depend on the matches played before it in
    // the same process.
    Random::Reseed(std::uint64_t(tally.Seed));
    Reporter reporter(options.PrintsEvents);
    Client client;
    client.OnNotice = [&](auto& notice) { reporter.Hear(notice); };
    Match match(options.Settings, graph, reporter, [&](ECS::World& world) {
        if (isDrawn && options.Shown)
            AddDebugDisplay(world, graph, options);
    });
    bool isTold = options.Matches == 1;
    if (isTold)
        std::printf("seed %d, %s, mode %s\n", tally.Seed, options.Map.c_str(),
                    match.Parameters().GetGameMode().MetaId.c_str());

    // it logs what doesn't fit to the packets before
    if (options.Settings.Humans > 0)
        match.Battle().AddPlayerBattleHandler(IdOfPlayer(0), client);

    // These observers are given the match and the reporter, so they are declared after both and
    // destroyed before them.
    Story story(match, reporter);
    BotWatch watch(match, story, tally);
    MindViewer mind(match, story, std::size_t(options.Mind.value_or(0)));
    do
    {
        // The time moves on before the tick, so what the reporter hears during the tick belongs to
        // the new time.
        reporter.Now += Clock::FixedStep();
        // Only the tick stands between the two readings, so the cost of the observers isn't
        // counted.
        auto start = ThreadSeconds();
        match.Tick();
        story.Observe(reporter.Now, ThreadSeconds() - start);
        watch.Observe();
        if (options.Mind)
            mind.Observe();
        client.TakeNews();
    } while (!match.IsOver() && reporter.Now < options.At.value_or(LongestMatch));
    if (isTold)
        story.Print(client.Hash());

    // A match that was stopped early by At is unfinished on purpose and isn't searched for faults.
    // One that reaches LongestMatch without At is.
    auto fault = options.At && !match.IsOver() ? "" : story.FindFault();
    if (!fault.empty())
        std::printf("WRONG: seed %d: %s\n", tally.Seed, fault.c_str());
    // Added for every match, sound or not, so that the yardstick knows both outcomes.
    tally.Add(Yardsticks::Sound, fault.empty());
    if (match.IsOver())
        watch.Finish();
    if (isDrawn && !WriteMatchPicture(options, match, story))
        throw Error(Format("Can't write {0}.", *options.PictureFile));
}

bool Judge(const MatchOptions& options, const Tally& tally)
{
    return Yardsticks::Print(tally, options.Matches == 1 && !options.PlaysDuels);
}

// Each job is this program once more, and leaves its output in a file without a name.
bool PlayInJobs(const MatchOptions& options, std::span<char* const> arguments)
{
    // Starts all jobs before waiting for the first, so they run side by side. Their tallies are
    // then read back in order and judged as one.
    std::vector<std::pair<pid_t, std::FILE*>> jobs;
    for (int job = 0; job < options.Jobs; ++job)
    {
        std::string option = "--job", number = std::to_string(job);
        std::vector<char*> line(arguments.begin(), arguments.end());
        // execv takes writable strings and a null at the end. The two strings live until the end
        // of this round, and the child has its own copy of them.
        line.insert(line.end(), {option.data(), number.data(), nullptr});

        // Without a file there is no fork either, and -1 marks the job as failed. The other jobs
        // still run and are still judged.
        auto* output = std::tmpfile();
        pid_t process = output ? fork() : -1;
        if (process == 0)
        {
            dup2(fileno(output), STDOUT_FILENO);
            // Returns only if it fails. _exit then leaves without writing out the buffers copied
            // from the parent, which would print their text twice.
            execv("/proc/self/exe", line.data());
            _exit(2);
        }
        jobs.emplace_back(process, output);
    }

    Tally tally;
    bool isSound = true;
    for (auto [process, output] : jobs)
    {
        int status = -1;
        // With &= the right side is evaluated even after a failure, so the remaining children are
        // still waited for. A status other than 0 covers both an error code and a death by signal.
        isSound &= process > 0 && waitpid(process, &status, 0) == process && status == 0;
        if (!output)
            continue;
        // The child wrote through the same open file, so the position stands at the end of its
        // output.
        std::rewind(output);
        tally.Read(output);
        std::fclose(output);
    }
    // Judge comes first, so the yardsticks are printed even if a job failed.
    return Judge(options, tally) && isSound;
}

bool PlayMatches(const MatchOptions& options)
{
    TickedWallClock clock;
    // The battle assigned for an unknown name carries another mode, so the ids are compared. This
    // is done before the map is opened.
    if (auto mode = options.Settings.Mode; mode && AssignBattle(*mode, 0, 0, 1)->GetGameMode().MetaId != *mode)
        throw Error(Format("There is no mode {0}.", *mode));
    OpenMap(options.Map);
    const Pathfinding::BakedGraphProvider graph(options.Map);

    Tally tally;
    // Job 1 of 4 plays the matches 1, 5 and 9 of ten. The seed follows from the match's number, so
    // the split into jobs doesn't change which seeds are played. Without a job the loop starts at
    // 0. A picture is drawn of the last match alone.
    for (int i = options.Job.value_or(0); i < options.Matches; i += options.Jobs)
    {
        tally.Seed = options.Seed + i;
        if (options.PlaysDuels)
            PlayDuels(graph, tally);
        else
            Play(options, graph, tally, options.PictureFile && i + 1 == options.Matches);
    }
    // Goes to the file that the parent reads with Tally::Read.
    if (options.Job)
        tally.Write(stdout);
    // A job leaves the judging to its parent, which has the whole tally. Job 0 counts as a job
    // too, since the test asks whether there is a value, not what it is.
    return options.Job || Judge(options, tally);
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

    // The special runs come before the jobs, so they take place in this process whatever Jobs
    // says.
    if (options.TriesMonsters)
        return RunContentDemo(
            count, arguments,
            [&] {
                TickedWallClock clock;
                OpenMap(options.Map);
                return Duels::TryMonsters(Pathfinding::BakedGraphProvider(options.Map)) == 0;
            },
            DemoContent::Built);
    if (options.PlaysTutorial)
        return RunContentDemo(count, arguments, Headless::PlayTutorials, DemoContent::Built);
    if (options.Series)
        return RunContentDemo(
            count, arguments, [&] { return Headless::PlaySeries(*options.Series); }, DemoContent::Built);
    // A job was given the same arguments and sees the same Jobs, so without the second test it
    // would start jobs of its own. The parent doesn't load the content itself.
    if (options.Jobs > 1 && !options.Job)
        return PlayInJobs(options, {arguments, arguments + count}) ? 0 : 1;
    int code = RunContentDemo(count, arguments, [&] { return PlayMatches(options); }, DemoContent::Built);
    if (code == 2)
        std::fputs(Format("{0}\n", MatchOptions::Help).c_str(), stderr);
    return code;
}
