#include "tests/programs/match/story.h"

#include "battle/actors/actor_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/deaths/killer.h"
#include "config/classes/player_class_config.h"
#include "config/items/wearable_item_config.h"
#include "engine/base/format.h"
#include "engine/base/ordered_map.h"
#include "engine/loop/clock.h"
#include "tests/support/staged/participants.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>
#include <cstdio>
#include <numeric>
#include <set>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared::Component;
using namespace Impl::Shared::Component::Stats;
using Events::Payload::DeathEvent;
using Lib::Engine::Format;
using Zone = Impl::Shared::Component::DeathZone::DeathZone;

static void PrintLine(const std::string& line) { std::puts(line.c_str()); }

Story::Story(Match& match, const Reporter& reporter)
    : _match(match),
      _entities(match.Battle().Entities()),
      _reporter(reporter),
      _monsters(_entities.MakeQuery().All<Mob::TagMonster, TagAlive>().IncludeDisabled()),
      _deaths(_entities.MakeQuery().All<DeathEvent>())
{}

std::string Story::NameOf(Entity entity) const
{
    if (auto* playerClass = _entities.Find<Impl::Shared::Component::Inventory::PlayerClassComponent>(entity))
        return Format("{0} {1}", playerClass->Config()->Name(), _entities.Get<Identity>(entity).Value);
    auto* actor = _entities.Find<Actor::ActorIdComponent>(entity);
    return actor ? actor->Value.Resource()->Name() : "somebody who is gone";
}

void Story::Observe(double now, double tickSeconds)
{
    _now = now;
    _tickSeconds.push_back(tickSeconds);
    _deaths.ForEach([&](DeathEvent& death) { _chestsBroken += _entities.Has<Mob::TagChest>(death.Subject); });
    for (auto& players = _match.Battle().Players(); _lives.size() < players.Count();)
    {
        auto fighter = players.EntryAt(_lives.size()).Value.Entity;
        _lives.push_back({fighter, NameOf(fighter)});
    }
    for (auto& life : _lives)
        Follow(life);

    if (std::size_t(_entities.GetSingleton<Zone>().CurrentIteration) == _stages.size())
        _stages.push_back(MeasureStage());
}

void Story::Follow(Life& life)
{
    auto place = _entities.Get<Space::TransformComponent>(life.Fighter).Position;
    if (life.Path.empty() || life.Path.back() != place)
    {
        life.Path.push_back(place);
        life.Goals.push_back(_match.GoalOf(life.Fighter));
    }
    if (_entities.Has<InAstralWorld>(life.Fighter))
        life.AstralSteps = life.Path.size();

    if (_entities.Has<TagAlive>(life.Fighter))
        life.FallTime.reset();
    else if (!life.FallTime)
        NoteFall(life);
    life.IsDead = _entities.Has<TagDead>(life.Fighter);

    _hash.AddInt(std::bit_cast<std::int32_t>(place.x));
    _hash.AddInt(std::bit_cast<std::int32_t>(place.y));
    _hash.AddInt(_entities.Get<Health>(life.Fighter).Value);
}

// The rules credit the zone's kills to whoever hit the victim last, however long ago. The story tells them apart.
void Story::NoteFall(Life& life)
{
    constexpr double JustNow = 5;

    auto killer = Impl::Shared::GetKillerEntity(_entities, life.Fighter);
    bool wasJustHit = Lib::Engine::Clock::Now() - _entities.Get<LastActingOnMe>(life.Fighter).Time < JustNow;

    life.FallTime = _now;
    if (!wasJustHit && _entities.GetSingleton<Zone>().Contains(life.Path.back()))
    {
        life.FallCause = Cause::Zone;
        life.Killer = "the zone";
        return;
    }
    life.FallCause = _entities.Has<Snapshot::TagPlayer>(killer) ? Cause::Fighter : Cause::Monster;
    life.Killer = NameOf(killer);
}

Story::Stage Story::MeasureStage()
{
    int fighters = 0, items = 0, grades = 0;
    for (auto& life : _lives)
    {
        if (life.IsDead)
            continue;
        ++fighters;
        auto& worn = _entities.Get<Impl::Shared::Component::Inventory::EquippedItems>(life.Fighter);
        for (auto& item : {worn.Head, worn.Body, worn.Legs, worn.ActiveWeapon(), worn.Ring, worn.Wings})
        {
            ++items;
            grades += item.ItemConfig.Resource()->Grade;
        }
    }

    auto& zone = _entities.GetSingleton<Zone>();
    return {_now,
            zone.CurrentPosition,
            zone.CurrentRadius,
            fighters,
            _monsters.Count(),
            _chestsBroken,
            _reporter.ItemsTaken,
            float(grades) / float(std::max(items, 1))};
}

Story::DeathCounts Story::Deaths() const
{
    DeathCounts counts{};
    for (auto& life : _lives)
        counts[std::size_t(life.FallCause)] += life.IsDead;
    return counts;
}

std::string Story::FindFault() const
{
    auto& results = _match.Results();
    if (results.size() != _lives.size())
        return Format("{0} results for {1} fighters", results.size(), _lives.size());

    Lib::Engine::Map<std::int32_t, std::int32_t> placeOfTeam;
    for (auto& result : results)
    {
        auto team = _entities.Get<Teams::TeamId>(result.Fighter.Entity).Id;
        if (auto* place = placeOfTeam.Find(team); place && *place != result.Place)
            return Format("team {0} has two places", team);
        placeOfTeam.Set(team, result.Place);
    }

    // they come from the last to the first
    auto due = std::int32_t(placeOfTeam.Count());
    for (auto& [team, place] : placeOfTeam)
        if (place != due--)
            return Format("team {0} has place {1}", team, place);
    return {};
}

void Story::Print(std::uint32_t packetHash) const
{
    PrintLine("stage  begins  radius  fighters  monsters  chests broken  items taken  mean grade");
    for (auto& stage : _stages)
        PrintLine(fmt::format("{:>5}  {:>6}  {:>6.0f}  {:>8}  {:>8}  {:>13}  {:>11}  {:>10.2f}",
                              &stage - _stages.data(), MinutesOf(stage.Time), stage.Radius, stage.Fighters,
                              stage.Monsters, stage.ChestsBroken, stage.ItemsTaken, stage.MeanGrade));
    PrintPlaces();

    auto [byFighters, byMonsters, byZone] = Deaths();
    PrintLine(Format("deaths: {0} by fighters, {1} by monsters, {2} by the zone", byFighters, byMonsters, byZone));
    if (_reporter.KnockDowns > 0)
        PrintLine(Format("{0} knock-downs, {1} raises", _reporter.KnockDowns, _reporter.Raises));
    PrintTickTimes();

    auto hash = _hash;
    hash.AddInt(std::int32_t(packetHash));
    std::printf("%s played, hash %08x\n", MinutesOf(_now).c_str(), unsigned(hash.GetHashCode()));
}

void Story::PrintPlaces() const
{
    auto results = _match.Results();
    std::ranges::sort(results, {}, [](auto& result) { return std::pair(result.Place, result.Fighter.Id); });
    for (auto& result : results)
    {
        auto& life = *std::ranges::find(_lives, result.Fighter.Entity, &Life::Fighter);
        std::string end = result.Place == 1 ? "wins" : "";
        if (life.FallTime)
            end += Format("{0}falls at {1} to {2}", end.empty() ? "" : ", ", MinutesOf(*life.FallTime), life.Killer);
        PrintLine(fmt::format("place {:>2}  {:<14}  {:>2} kills  {}", result.Place, life.Name,
                              int(_entities.Get<PlayerKills>(life.Fighter).Value), end));
    }
}

void Story::PrintTickTimes() const
{
    auto times = _tickSeconds;
    std::ranges::sort(times);
    double mean = std::accumulate(times.begin(), times.end(), 0.0) / double(times.size());
    // apart from the story, which has the same bytes each time
    std::fprintf(stderr, "%zu ticks: mean %.2f ms, 99th percentile %.2f ms, longest %.2f ms\n", times.size(),
                 mean * 1e3, times[times.size() * 99 / 100] * 1e3, times.back() * 1e3);
}

}
