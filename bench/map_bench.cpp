// The bars of maps, routes and sight. Run it where content/ lies, after the program `content`.

#include "battle/actors/actor_config.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/visibility/add_visibility_systems.h"
#include "battle/match/visibility/visibility_grid_generator.h"
#include "bench/allocations.h"
#include "bench/bar.h"
#include "bots/path_finding/path_finding_job.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/resources/resource_provider.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/physics2d/collision_scene2d.h"
#include "tests/support/arena.h"
#include "tests/support/content_demo.h"
#include "tests/support/own_folders.h"
#include "tests/support/plain_search.h"
#include "tests/support/staged/match.h"

#include <fstream>
#include <pthread.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Lib::Engine;
using namespace Lib::Engine::Pathfinding;
using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl;

namespace
{

// Measures the baking of maps, the loading of their tables, the searches for routes and the sight
// of many actors, all but the baking on this one map. Baking runs in a child process, and the
// memory of the tables is summed over forked processes that meet at a barrier. Searches and sight
// share one provider. Where a bar is about a fresh install, folders of its own keep out what
// earlier steps have written. Each bar is printed even when one before it has failed.
constexpr auto Island = "BattleMap";
constexpr Vector2 Centre{600, 600};

template <class Action>
double SecondsOf(const Action& action)
{
    const double start = ThreadSeconds();
    action();
    return ThreadSeconds() - start;
}

// the processor time of the program `content`; very long when it fails
double ContentSeconds(const std::filesystem::path& build)
{
    // When execl succeeds it doesn't return. When it fails, its -1 becomes the exit code 255, so
    // the status isn't 0 and the time is 1e9, which breaks any bar.
    const auto program = CurrentFolders().Content.parent_path() / "content";
    const pid_t child = fork();
    if (child == 0)
        _exit(execl(program.c_str(), program.c_str(), "content", build.c_str(), nullptr));
    int status = 0;
    rusage use{};
    // Gives the usage of this one child. With 12.3 seconds in user mode and 0.2 in the kernel the
    // result is 12.5.
    wait4(child, &status, 0, &use);
    return status != 0 ? 1e9
                       : double(use.ru_utime.tv_sec + use.ru_stime.tv_sec) +
                             double(use.ru_utime.tv_usec + use.ru_stime.tv_usec) / 1e6;
}

// In a copy of the build, so that what isn't a map is baked already.
bool MeasureContentStep()
{
    OwnFolders own;
    const auto build = own.Root / "build";
    std::filesystem::copy(CurrentFolders().Content, build, std::filesystem::copy_options::recursive);
    // Removes the baked maps and graphs from the copy, so that the first run has just these to
    // make.
    std::filesystem::remove_all(build / "Cache/Maps");
    std::filesystem::remove_all(build / "Graphs");
    // Must come before the next bar: this run writes what the second one finds unchanged.
    const bool holds = PrintBar("map: content step for the four maps", ContentSeconds(build), 20, "s");
    return PrintBar("map: content step when no map has changed", ContentSeconds(build), 1, "s") && holds;
}

bool MeasureProviders()
{
    OwnFolders own;
    const auto queries = CollisionScene2D::Main().QueryCount();
    auto provide = [] { BakedGraphProvider provider(Island); };
    // The declarators are evaluated from left to right, so the first provider meets the empty
    // folders and the second what that one left there.
    const double first = SecondsOf(provide), later = SecondsOf(provide);
    const bool holds = PrintBar("map: physics queries for a provider on a fresh install",
                                double(CollisionScene2D::Main().QueryCount() - queries), 0);
    return PrintBar("map: time of a later provider / of the first", later / first, 1.0 / 20) && holds;
}

// What this process alone holds, and perhaps its share of the shared tables.
double MegabytesHeld(bool withTables)
{
    std::ifstream mappings("/proc/self/smaps");
    double kilobytes = 0;
    bool isOfTables = false;
    for (std::string line; std::getline(mappings, line);)
    {
        // A mapping starts with a line that ends in its path and closes with VmFlags. The flag is
        // raised at a path ending in .tables and holds for the fields up to that closing line.
        isOfTables = (isOfTables || (withTables && line.ends_with(".tables"))) && !line.starts_with("VmFlags:");
        // Pss divides a shared page among the processes that map it: 40 MB of tables mapped by 20
        // processes count as 2 MB in each. Elsewhere only anonymous memory counts, which leaves
        // out program files. The colon keeps out fields such as Pss_Dirty.
        if (line.starts_with(isOfTables ? "Pss:" : "Anonymous:"))
            kilobytes += std::stod(line.substr(line.find(':') + 1));
    }
    return kilobytes / 1024;
}

// of so many processes that start together on a fresh install, each of which reads all of the tables
double MegabytesOfTables(unsigned processes)
{
    // What the processes share: the barrier at which they wait for each other, and the sums to
    // which each adds its part.
    struct Meeting
    {
        pthread_barrier_t Barrier;
        std::atomic<double> Megabytes{0};
        std::atomic<unsigned> Sum{0};
    };
    OwnFolders own;
    // Must be a shared mapping made before the forks. In ordinary memory each child would write to
    // its own copy and the parent would read 0.
    auto& meeting =
        *new (mmap(nullptr, sizeof(Meeting), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Meeting;
    pthread_barrierattr_t shared;
    pthread_barrierattr_init(&shared);
    // Without this attribute a barrier may be used only by threads of one process.
    pthread_barrierattr_setpshared(&shared, PTHREAD_PROCESS_SHARED);
    pthread_barrier_init(&meeting.Barrier, &shared, processes);

    for (unsigned process = 0; process < processes; process++)
    {
        // The parent goes on to the next fork. The child runs the rest of the body and leaves by
        // _exit, so it forks none itself.
        if (fork() != 0)
            continue;
        // none of them waits for ever when another has failed
        alarm(120);
        // Taken before the provider exists, so that the difference below holds its memory alone.
        const double before = MegabytesHeld(true);
        pthread_barrier_wait(&meeting.Barrier);
        BakedGraphProvider provider(Island);
        auto tables = provider.Graph().Tables();
        // A page counts for a process once it has been touched, so the tables are read in steps of
        // 4096. The sum keeps the compiler from dropping the reads.
        for (std::size_t at = 0; at < tables.size(); at += 4096)
            meeting.Sum += tables[at];
        // All must have read the tables before anyone measures, or the early ones would share the
        // pages with too few and count too much.
        pthread_barrier_wait(&meeting.Barrier);
        meeting.Megabytes += MegabytesHeld(true) - before;
        // Nobody leaves before all have measured, as each exit raises the share of those that
        // remain.
        pthread_barrier_wait(&meeting.Barrier);
        // Runs no destructors, so the child doesn't clear away its copies of objects that still
        // belong to the parent, such as the folders.
        _exit(0);
    }
    // Ends when wait returns -1 because no child is left. The sum is complete only then.
    while (wait(nullptr) > 0)
    {
    }
    return meeting.Megabytes;
}

// Draws points in the circle until one is traversable, so there must be free ground within the
// radius of the centre, or it doesn't end.
Vector2 FreePoint(const BakedGraphProvider& ground, float radius)
{
    while (true)
        if (Vector2 point = Centre + radius * Random::InsideUnitCircle(); ground.IsTraversable(point))
            return point;
}

bool MeasureSearches(const BakedGraphProvider& ground)
{
    std::vector<std::pair<Vector2, Vector2>> ends(10'000);
    for (auto& pair : ends)
        pair = {FreePoint(ground, 220), FreePoint(ground, 220)};

    auto searchAll = [](PathFindingJob& job, auto pairs) {
        for (auto [start, finish] : pairs)
            if (job.FindPath(start, finish).empty())
                throw InvalidOperationError("Two free points have no route.");
    };
    // Taken before the job is made, so its own tables count as memory. The allocations are counted
    // from after its construction, so those are the searches' alone.
    const double before = MegabytesHeld(false);
    PathFindingJob job(ground);
    const std::size_t allocations = ThreadAllocationCount;
    searchAll(job, std::span(ends));
    bool holds = PrintBar("map: allocations of 10,000 searches", double(ThreadAllocationCount - allocations), 0);
    holds &= PrintBar("map: private memory of a search job after them", MegabytesHeld(false) - before, 24, "MB");

    // The plain search runs on the first 500 pairs only, and the job is timed on the same ones.
    // With 2 seconds for the plain search the bar lies at 0.4.
    const auto some = std::span(ends).first(500);
    Tests::PlainSearch plain(ground.Graph());
    float costs = 0;
    const double plainSeconds = SecondsOf([&] {
        for (auto [start, finish] : some)
            costs += plain.Cost(ground.GetGridCellByCoords(start).Value, ground.GetGridCellByCoords(finish).Value);
    });
    const double seconds = SecondsOf([&] { searchAll(job, some); });
    std::printf("a search of %.0f units takes %.3f ms\n", costs / 2 / some.size(), seconds * 1000 / some.size());
    return PrintBar("map: time of searches / of a plain A* over cells", seconds / plainSeconds, 1.0 / 5) && holds;
}

struct NoTelemetry final : Server::NoBattleStatistics, Server::IStatisticsDataProvider
{
    Server::ActorInfo GetActorInfo(Entity) override { return {}; }
};

// All run in circles through the middle of the island, in and out of bushes, houses and each other's sight.
bool MeasureSight(const BakedGraphProvider& ground)
{
    // Declared before the arena, whose systems are given references to it, so it is destroyed
    // after them.
    NoTelemetry telemetry;
    Duels::Arena arena("sight", 1, [&](Staged::Battle& battle) {
        Shared::AddVisibilitySystems(battle.World,
                                     &Server::Visibility::BakedVisibility::VisibilityGridProvider::GetVisibilityGrid(),
                                     telemetry, telemetry);
    });
    auto& playerClass = *Shared::Configs::GameConfigProvider::Instance().GetGameConfig().Classes->DefaultClass;
    auto& boar =
        *Resources::ResourceProvider::Instance().FindAtPath<Shared::Configs::Actor::ActorConfig>("Config/Actors/Boar");

    std::vector<std::pair<Entity, Vector2>> runners;
    // The first 30 are fighters and the other 200 are boars.
    for (int i = 0; i < 230; i++)
    {
        Vector2 home = FreePoint(ground, 80);
        runners.emplace_back(
            i < 30 ? arena.AddFighter(playerClass, home)
                   : Shared::CreateActorAtPosition(arena.Entities, arena.Battle.Identities, home, 0, boar),
            home);
    }

    auto run = [&](int ticks) {
        for (int tick = 0; tick < ticks; tick++)
        {
            for (auto [runner, home] : runners)
            {
                // The home's x shifts the phase, so that the runners don't move in step. A circle
                // of radius 12 takes 2π * 40, about 251 ticks, so 1,000 ticks are nearly four
                // rounds.
                float angle = float(tick) / 40 + home.x;
                arena.Entities.Get<Shared::Component::Space::TransformComponent>(runner) = {
                    home + 12.0f * Vector2(std::sin(angle), std::cos(angle)), 0};
            }
            RunFrame(Clock::FixedStep());
        }
    };
    // Lets the buffers grow to their size. The second run starts again at tick 0 and repeats the
    // same paths, so it should need no more room.
    run(1000);
    const std::size_t allocations = ThreadAllocationCount;
    run(1000);
    return PrintBar("map: allocations of 1,000 ticks of sight with 30 fighters and 200 monsters",
                    double(ThreadAllocationCount - allocations), 0);
}

bool MeasureAll()
{
    bool holds = MeasureContentStep();
    Staged::OpenMap(Island);
    holds &= MeasureProviders();
    holds &= PrintBar("map: memory of the tables in 20 processes / in one",
                      MegabytesOfTables(20) / MegabytesOfTables(1), 1.2);

    OwnFolders own;
    const BakedGraphProvider ground(Island);
    // Fixes the random points, so that searches and sight get the same ones at every run.
    Random::Reseed(1);
    holds &= MeasureSearches(ground);
    return MeasureSight(ground) && holds;
}

}

int main(int count, char** arguments) { return RunContentDemo(count, arguments, MeasureAll, DemoContent::Built); }
