/*
 * Stages fights between two bots and records for each pairing whether the first one won. A fight
 * reseeds the shared random generator, builds a fresh match of two, empties the map, sets both on
 * a clearing and ticks until the match is over or the time runs out. PlayDuels runs four of them
 * in a row, all from the tally's one seed.
 */
#include "tests/programs/match/bot_duels.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/base/random.h"
#include "engine/loop/clock.h"
#include "tests/programs/match/yardsticks.h"
#include "tests/support/staged/match.h"

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared::Component;
using Lib::Engine::Pathfinding::BakedGraphProvider;

// in units
static constexpr float ClearingRadius = 7;
// in seconds; who flees meets his enemy again when the zone has shrunk
static constexpr double LongestDuel = 10 * 60;

// An empty preset stands for the novice.
static bool DoesFirstWin(const BakedGraphProvider& graph, int seed, const std::string& first, const std::string& second)
{
    // Comes before the match is built, so that any draw made during its construction follows the
    // seed too.
    Lib::Engine::Random::Reseed(std::uint64_t(seed));
    Impl::Server::NoBattleStatistics statistics;
    // Dividing by 3 makes the two class numbers drift apart: seeds 3, 4 and 5 give the first
    // fighter 3, 4 and 5, but the second 1 each time.
    Match match({.Humans = 2, .Duel = {{{first, seed}, {second, seed / 3}}}}, graph, statistics);
    auto& entities = match.Battle().Entities();

    match.ClearMap();
    // Starts half a radius to one side; the loop then steps a full radius, so the fighters stand
    // at -3.5 and +3.5 from the center.
    auto place = FindClearing(graph, ClearingRadius) - Vector2(ClearingRadius / 2, 0);
    std::vector<Entity> fighters;
    for (auto& [id, fighter] : match.Battle().Players())
    {
        fighters.push_back(fighter.Entity);
        match.PutFighter(fighter.Entity, place);
        place.x += ClearingRadius;
    }

    ECS::Query loot = entities.MakeQuery().All<Space::TransformComponent, Loot::LootComponent>().IncludeDisabled();
    for (double now = 0; now < LongestDuel && !match.IsOver(); now += Lib::Engine::Clock::FixedStep())
    {
        match.Tick();
        // off the island, so that the gear stays equal
        loot.ForEach([&](Space::TransformComponent& transform) { transform.SetWorldPosition(entities, {10, 10}); });
    }
    // A fight in which both still live at the time limit, or both have fallen, counts as not won.
    return entities.Has<Stats::TagAlive>(fighters[0]) && !entities.Has<Stats::TagAlive>(fighters[1]);
}

void PlayDuels(const BakedGraphProvider& graph, Tally& tally)
{
    tally.Add(Yardsticks::NoviceAndBeginner, DoesFirstWin(graph, tally.Seed, "", "Beginner"));
    tally.Add(Yardsticks::NoviceAndVeteran, DoesFirstWin(graph, tally.Seed, "", "Veteran"));
    tally.Add(Yardsticks::VeteranAndRegular, DoesFirstWin(graph, tally.Seed, "Veteran", "Regular"));
    tally.Add(Yardsticks::RegularAndBeginner, DoesFirstWin(graph, tally.Seed, "Regular", "Beginner"));
}

}
