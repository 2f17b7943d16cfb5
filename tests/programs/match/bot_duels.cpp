#include "tests/programs/match/bot_duels.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/base/error.h"
#include "engine/base/random.h"
#include "engine/loop/clock.h"
#include "tests/programs/match/yardsticks.h"
#include "tests/support/staged/match.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared::Component;
using Lib::Engine::Pathfinding::BakedGraphProvider;

// in units
static constexpr float ClearingRadius = 7;
// in seconds; who flees meets his enemy again when the zone has shrunk
static constexpr double LongestDuel = 10 * 60;

static Vector2 FindClearing(const BakedGraphProvider& graph)
{
    auto isClear = [&](Vector2 center) {
        for (float x = -ClearingRadius; x <= ClearingRadius; x += 0.5f)
            for (float y = -ClearingRadius; y <= ClearingRadius; y += 0.5f)
                if (!graph.IsTraversable(center + Vector2(x, y)))
                    return false;
        return true;
    };
    for (int i = 0; i < 10'000; ++i)
        if (auto center = Vector2(600, 600) + 80.0f * Lib::Engine::Random::InsideUnitCircle(); isClear(center))
            return center;
    throw Lib::Engine::Error("The map has no clearing for a duel.");
}

// An empty preset stands for the novice.
static bool DoesFirstWin(const BakedGraphProvider& graph, int seed, const std::string& first, const std::string& second)
{
    Lib::Engine::Random::Reseed(std::uint64_t(seed));
    Impl::Server::NoBattleStatistics statistics;
    Match match({.Humans = 2, .Duel = {{{first, seed}, {second, seed / 3}}}}, graph, statistics);
    auto& entities = match.Battle().Entities();

    auto place = FindClearing(graph) - Vector2(ClearingRadius / 2, 0);
    std::vector<Entity> fighters;
    for (auto& [id, fighter] : match.Battle().Players())
    {
        fighters.push_back(fighter.Entity);
        entities.Remove<Stats::InAstralWorld>(fighter.Entity);
        entities.Add<Stats::InRealWorld>(fighter.Entity);
        entities.Get<Space::TransformComponent>(fighter.Entity).SetWorldPosition(entities, place);
        place.x += ClearingRadius;
    }

    // summons come later than the map's own actors
    ECS::Query others = entities.MakeQuery().All<Actor::ActorIdComponent>().IncludeDisabled();
    ECS::Query loot = entities.MakeQuery().All<Space::TransformComponent, Loot::LootComponent>().IncludeDisabled();
    entities.DestroyEntities(others);
    for (double now = 0; now < LongestDuel && !match.IsOver(); now += Lib::Engine::Clock::FixedStep())
    {
        match.Tick();
        // off the island, so that the gear stays equal
        loot.ForEach([&](Space::TransformComponent& transform) { transform.SetWorldPosition(entities, {10, 10}); });
    }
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
