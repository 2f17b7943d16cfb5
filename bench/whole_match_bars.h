#pragma once

#include "allocations.h"
#include "bar.h"
#include "battle/actors/actor_config.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/factory/create_loot.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "config/forward.h"
#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "config/resources/resource_provider.h"
#include "engine/base/format.h"
#include "engine/base/random.h"
#include "engine/ecs/query.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/scenes.h"
#include "start_up.h"
#include "tests/support/preload.h"
#include "tests/support/staged/client.h"
#include "tests/support/staged/match.h"
#include "tests/support/staged/match_world.h"
#include "tests/support/ticked_wall_clock.h"

#include <algorithm>
#include <cstdio>
#include <numeric>
#include <vector>

// What whole matches of the built content cost.
namespace Mechanic::Battle::Staged::Bars
{

using namespace Impl::Shared;
using Lib::Engine::Clock;
using Lib::Engine::Pathfinding::BakedGraphProvider;

template <class T>
T& ConfigAt(const char* path)
{
    return *Lib::Engine::Resources::ResourceProvider::Instance().FindAtPath<T>(path);
}

// Where nobody comes. Their identities are not the match's, which so stays the same.
inline void AddSleepers(ECS::EntityManager& entities, int count)
{
    Component::IdentityFabric identities(1);
    auto item =
        ResourceId<Configs::LootConfig>::GetId(ConfigAt<Configs::IItemConfig>("Config/Items/LeatherCap").LootConfig());
    for (int i = 0; i < count / 2; ++i)
    {
        Vector2 place(100 + i % 50 * 4, 100 + i / 50 * 4);
        CreateActorAtPosition(entities, identities, place, 0,
                              ConfigAt<Configs::Actor::ActorConfig>("Config/Actors/Boar"));
        CreateStaticLoot(entities, identities, item, {place.x, 0, place.y}, 0, 1);
    }
}

// Plays the one match with one client. Of each tick's seconds it keeps the least so far: others share the machine.
inline void TimeTicks(const BakedGraphProvider& graph, int sleepers, std::vector<double>& fastest)
{
    Lib::Engine::Random::Reseed(1);
    Impl::Server::NoBattleStatistics statistics;
    Client client;
    Match match({}, graph, statistics);
    match.Battle().AddPlayerBattleHandler(IdOfPlayer(0), client);
    AddSleepers(match.Battle().Entities(), sleepers);

    for (std::size_t tick = 0; !match.IsOver(); ++tick)
    {
        auto start = ThreadSeconds();
        match.Tick();
        fastest.resize(std::max(fastest.size(), tick + 1), 1e9);
        fastest[tick] = std::min(fastest[tick], ThreadSeconds() - start);
        client.TakeNews();
    }
}

inline double MeanOf(const std::vector<double>& values)
{
    return std::accumulate(values.begin(), values.end(), 0.0) / double(values.size());
}

// 25 packs of 8 wolves, each with a fighter who comes close, outruns it and waits until it is home.
inline std::size_t AllocationsOfChases(const BakedGraphProvider& graph)
{
    constexpr int Packs = 25, TicksPerRound = 200;
    auto homeOf = [](int pack) { return Vector2(490 + pack % 5 * 50, 500 + pack / 5 * 50); };

    auto parameters = AssignBattle("default", 0, 0, 1);
    Impl::Server::NoBattleStatistics statistics;
    MatchWorld world(*parameters, {graph}, statistics);
    world.Start();
    auto& entities = world.Entities;

    std::vector<Entity> baits;
    for (int pack = 0; pack < Packs; ++pack)
    {
        baits.push_back(world.Deploy(pack, homeOf(pack)));
        entities.Remove<Component::Stats::InAstralWorld>(baits.back());
        entities.Add<Component::Stats::InRealWorld>(baits.back());
        for (int i = 0; i < 8; ++i)
            CreateActorAtPosition(entities, world.Identities, homeOf(pack) + Vector2(0, float(i) * 0.6f - 2), 0,
                                  ConfigAt<Configs::Actor::ActorConfig>("Config/Actors/WildWolf"));
    }

    ECS::Query chasing = entities.MakeQuery().All<Component::Mob::StateBrainChasingOfAim>();
    ECS::Query returning = entities.MakeQuery().All<Component::Mob::StateBrainReturnToSpawner>();
    int mostChasing = 0, mostReturning = 0;
    auto run = [&](int ticks) {
        for (int tick = 0; tick < ticks; ++tick)
        {
            float way = std::clamp(6.5f + 0.42f * float(tick % TicksPerRound - 4), 6.5f, 22.0f);
            for (int pack = 0; pack < Packs; ++pack)
                entities.Get<Component::Space::TransformComponent>(baits[std::size_t(pack)])
                    .SetLocalPosition(homeOf(pack) + Vector2(way, 0));
            Lib::Engine::RunFrame(Clock::FixedStep());
            mostChasing = std::max(mostChasing, chasing.Count());
            mostReturning = std::max(mostReturning, returning.Count());
        }
    };

    run(2 * TicksPerRound);
    auto before = ThreadAllocationCount;
    run(1000);
    if (mostChasing < 200 || mostReturning < 150)
        throw Lib::Engine::Error(
            Lib::Engine::Format("Only {0} monsters chase, and {1} return.", mostChasing, mostReturning));
    return ThreadAllocationCount - before;
}

// Starts the program, and leaves it without content.
inline bool PrintWholeMatchBars(int count, char** arguments)
{
    StartProgram(count, arguments);
    StartGameContent();
    if (!LoadGameConfigs())
        return false;

    TickedWallClock clock;
    OpenMap(UsualMap);
    const BakedGraphProvider graph(UsualMap);

    std::vector<double> ticks, sleepyTicks;
    for (int run = 0; run < 9; ++run)
    {
        TimeTicks(graph, 0, ticks);
        TimeTicks(graph, 5000, sleepyTicks);
    }
    std::ranges::sort(ticks);
    std::printf("%zu ticks of a whole match: %.0f us; %zu with sleepers: %.0f us\n", ticks.size(), MeanOf(ticks) * 1e6,
                sleepyTicks.size(), MeanOf(sleepyTicks) * 1e6);
    // the least of nine runs hardly swings: half as much again tells of a slower program
    const auto percentOfACore = [](double seconds) { return 100 * seconds / Clock::FixedStep(); };
    bool holds = PrintBar("a whole match of 30, in its battle time", percentOfACore(MeanOf(ticks)), 0.3, "% of a core");
    holds &= PrintBar("the 99th percentile of its ticks against their mean",
                      ticks[ticks.size() * 99 / 100] / MeanOf(ticks), 5, "times");
    holds &= PrintBar("what 5,000 more sleeping monsters and items add to it",
                      percentOfACore(MeanOf(sleepyTicks) - MeanOf(ticks)), 0.1, "% of a core");

    // on open ground
    Lib::Engine::DestroyAllScenes();
    holds &= PrintBar("allocations in 1,000 ticks in which 200 monsters chase and return",
                      double(AllocationsOfChases(graph)), 0);

    Preload::End();
    return holds;
}

}
