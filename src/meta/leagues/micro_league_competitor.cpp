#include "meta/leagues/micro_league_competitor.h"

#include "config/game_config/game_config.h"
#include "config/meta/micro_league_config.h"
#include "config/scenarios/micro_league_scenario_config.h"
#include "engine/base/random.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::MicroLeague
{

using namespace Lib::Engine;
using namespace Meta;

MicroLeagueCompetitor::MicroLeagueCompetitor(std::string name, std::int32_t startPoints, const Scenario& scenarioConfig,
                                             RandomStream& random)
    : Name(std::move(name)),
      StartPoints(startPoints),
      BattlesTimeOffset(TimeSpan::FromMinutes(random.Next(-60, 60))),
      ScenarioConfigName(scenarioConfig.Name()),
      CurrentPoints(startPoints)
{}

const Scenario& MicroLeagueCompetitor::ScenarioConfig(const Configs::MicroLeagueConfig& microLeagueConfig)
{
    if (auto* own = microLeagueConfig.GetScenarioByName(ScenarioConfigName))
        return *own;

    auto& others = microLeagueConfig.Scenarios;
    auto& other = Deref(At(others, Random::Int(0, std::int32_t(others.size()))));
    ScenarioConfigName = other.Name();
    return other;
}

const Configs::LeagueConfig::League& MicroLeagueCompetitor::LeagueState(const Configs::LeagueConfig& leagueConfig) const
{
    return Deref(leagueConfig.GetLeagueState(StartPoints, StartPoints).CurrentLeague);
}

MicroLeagueCompetitorTimeline MicroLeagueCompetitor::GetTimeline(std::int32_t playerPoints, TimeSpan now,
                                                                 TimeSpan until)
{
    auto& config = *CurrentConfig().MicroLeagueConfig;
    auto& league = LeagueState(*CurrentConfig().LeagueConfig);
    return {config.Duration(), league, ScenarioConfig(config), *this, now, until, playerPoints};
}

void MicroLeagueCompetitor::UpdateToCurrentTime(std::int32_t playerPoints, TimeSpan now)
{
    if (now < LastTimeUpdate)
    {
        CurrentPoints = StartPoints;
        LastTimeUpdate = TimeSpan::Min();
    }
    // he chases the player's present points from the start on
    if (LastTimeUpdate == TimeSpan::Min() && now > TimeSpan())
        UpdateToCurrentTime(playerPoints, TimeSpan());

    auto timeline = GetTimeline(playerPoints, now, now);
    if (auto frames = timeline.GetListOfNextFrames(); !frames.empty())
        CurrentPoints = frames.back().CurrentPoints;
    Overtakes = timeline.ActiveOvertakes();
    LastTimeUpdate = now;
}

void MicroLeagueCompetitor::Overtake::Describe(TypeBuilder<Overtake>& type)
{
    type.Define({
        FIELD(FinishTimeFromMicroLeagueStart),
        FIELD(ReceivedPointsFromBattle),
    });
}

void MicroLeagueCompetitor::Describe(TypeBuilder<MicroLeagueCompetitor>& type)
{
    type.Define({
        FIELD(Name),
        FIELD(StartPoints),
        FIELD(BattlesTimeOffset),
        FIELD(ScenarioConfigName),
        FIELD(LastTimeUpdate),
        FIELD(CurrentPoints),
        FIELD(Overtakes),
    });
}

MicroLeagueCompetitorTimeline::MicroLeagueCompetitorTimeline(TimeSpan microLeagueDuration,
                                                             const Configs::LeagueConfig::League& leagueState,
                                                             const Scenario& scenarioConfig,
                                                             const MicroLeagueCompetitor& competitor, TimeSpan now,
                                                             TimeSpan until, std::int32_t playerPoints)
    : _leagueState(leagueState),
      _scenarioConfig(scenarioConfig),
      _competitor(competitor),
      _microLeagueDuration(microLeagueDuration),
      _now(now),
      _until(until),
      _playerPoints(playerPoints)
{}

std::vector<MicroLeagueTimelineFrame> MicroLeagueCompetitorTimeline::GetListOfNextFrames()
{
    FightScriptedBattles();
    return _competitorsTimeline;
}

void MicroLeagueCompetitorTimeline::FightScriptedBattles()
{
    for (int day = 0; day <= _microLeagueDuration.Days(); ++day)
        for (auto& battle : _scenarioConfig.BattlesWithOffset(_competitor.BattlesTimeOffset, day))
        {
            // also skips one that his offset has moved before an earlier one of its day
            const auto time = battle.Time + TimeSpan::FromDays(day);
            if (time <= _lastTimeUpdate)
                continue;

            ApplyActiveOvertakes(time);
            if (time > _now)
            {
                ActualizeOvertakes();
                ApplyActiveOvertakes(time);
            }
            if (time > _until)
                return;

            _currentCompetitorPoints += _leagueState.GetPoints(battle.Place);
            RecordFrame(time);
            _lastTimeUpdate = time;
        }
    ApplyActiveOvertakes(_until);
}

void MicroLeagueCompetitorTimeline::ApplyActiveOvertakes(TimeSpan currentTime)
{
    if (!_scenarioConfig.CompetesWithPlayer)
        return;

    if (_playerPoints <= Gained())
        return _activeOvertakes.clear();

    while (!_activeOvertakes.empty())
    {
        const auto [finish, points] = _activeOvertakes.front();
        if (finish < _lastTimeUpdate || finish >= std::min(currentTime, _until))
            return;

        if (_scenarioConfig.Cheater)
            _currentCompetitorPoints = _playerPoints + _competitor.StartPoints;
        _currentCompetitorPoints += points;
        RecordFrame(finish);
        _activeOvertakes.erase(_activeOvertakes.begin());
    }
}

// Plans battles until he would lead. A cheater needs only one.
void MicroLeagueCompetitorTimeline::ActualizeOvertakes()
{
    if (!_scenarioConfig.CompetesWithPlayer || std::exchange(_overtakesActualized, true))
        return;

    if (_playerPoints < Gained())
        return _activeOvertakes.clear();

    std::erase_if(_activeOvertakes, [&](auto& overtake) { return overtake.FinishTimeFromMicroLeagueStart < _now; });
    if (_scenarioConfig.Cheater && _activeOvertakes.size() == 1)
        return;

    std::int64_t projected = Gained();
    for (auto& overtake : _activeOvertakes)
        projected += overtake.ReceivedPointsFromBattle;

    while (projected <= _playerPoints)
    {
        // The points come from the server, so they mustn't decide how much is planned. After the end nothing counts.
        const auto after = _activeOvertakes.empty() ? _now : _activeOvertakes.back().FinishTimeFromMicroLeagueStart;
        if (after > _microLeagueDuration)
            return;

        projected += _activeOvertakes.emplace_back(PlanOvertake(after)).ReceivedPointsFromBattle;
        if (_scenarioConfig.Cheater)
            return;
    }
}

auto MicroLeagueCompetitorTimeline::PlanOvertake(TimeSpan after) const -> Overtake
{
    auto draw = [](Lib::Struct::IntRange range) { return Random::Int(range.Min, range.Max); };
    const auto points = _leagueState.GetPoints(draw(_scenarioConfig.PlacesTakenWhenCompetesWithPlayer));
    return {after + TimeSpan::FromMinutes(draw(_scenarioConfig.OvertakeFinishTimeMinutes)),
            points > 0 ? points : FALLBACK_POINTS_FOR_OVERTAKE_BATTLE};
}

void MicroLeagueCompetitorTimeline::RecordFrame(TimeSpan time)
{
    if (time <= _microLeagueDuration)
        _competitorsTimeline.push_back({&_competitor, time, _currentCompetitorPoints});
}

}
