#include "tests/support/headless/series.h"

#include "bench/bar.h"
#include "config/ab/ab_testing_context.h"
#include "engine/base/random.h"
#include "engine/loop/clock.h"
#include "server/world/battle_world.h"
#include "tests/support/headless/local_server.h"
#include "tests/support/ticked_wall_clock.h"

#include <algorithm>
#include <malloc.h>

namespace Headless
{

using namespace Lib::Engine;

// By then every pool and table has its size. All kinds of match come round in so many.
static constexpr int WarmingMatches = 20;

static double HeapMegabytes()
{
    auto heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / (1 << 20);
}

static bool PlayMatch(LocalServer& server, int number)
{
    constexpr double cutAfter = 20, longest = 15 * 60;
    const int squad = number % 2 == 0 ? 3 : 1;
    const bool isCutShort = number % 15 != 0;
    const bool isSlower = number % 10 >= 3 && number % 10 < 8;

    std::vector<Guid> ids(6);
    std::ranges::generate(ids, &Guid::New);
    server.Fleet.NextBattle = server.Fleet.MakeBattle(ids, squad);
    if (isSlower)
        server.Fleet.NextBattle->Flags = {std::string(App::Client::Shared::ABTesting::ABFlags::SLOWER_GAMEPLAY)};
    std::vector<Player*> players;
    for (auto& id : ids)
        players.push_back(&server.Join(id));

    auto& manager = server.Manager();
    server.TickUntil([&] { return manager.CurrentBattle() != nullptr; });
    const double start = Clock::Now();
    server.TickUntil(
        [&] {
            auto* battle = manager.CurrentBattle();
            if (battle && isCutShort && Clock::Now() > start + cutAfter)
                for (auto& id : ids)
                    if (!manager.IsPlayerFinished(id))
                        server.StrikeDown(id);
            return !battle;
        },
        longest);

    std::string places;
    bool isSound = true;
    for (auto* player : players)
    {
        isSound &= player->Results.size() == 1 && player->DecodingFailures() == 0;
        places += player->Results.empty() ? " none" : Format(" {0}", int(player->Results[0].Place));
    }
    for (auto& id : ids)
        server.Forget(id);
    std::printf("match %d, %s%s: %.0f s, places%s; heap %.2f MB%s\n", number, squad > 1 ? "squads" : "solo",
                isSlower ? ", slower" : "", Clock::Now() - start, places.c_str(), HeapMegabytes(),
                isSound ? "" : "; WRONG");
    return isSound;
}

bool PlaySeries(int matches)
{
    TickedWallClock clock;
    LocalServer server;

    bool isSound = true;
    double warmHeap = 0;
    for (int number = 1; number <= matches; ++number)
    {
        isSound &= PlayMatch(server, number);
        if (number == WarmingMatches)
            warmHeap = HeapMegabytes();
    }

    // only after the same kind of match is the same map open
    if (matches > WarmingMatches && matches % WarmingMatches == 0)
        isSound &= PrintBar(Format("heap in use after match {0} against match {1}", matches, WarmingMatches).c_str(),
                            HeapMegabytes() - warmHeap, 1, "MB more");
    return isSound;
}

}
