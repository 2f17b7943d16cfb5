#pragma once

#include "config/meta/league_config.h"
#include "engine/base/random.h"
#include "engine/describe/forward.h"
#include "meta/names.h"
#include "telemetry/client/micro_league_state.h"

// The rivals of a plain micro-league exist only on this device. Each fights the battles of a scenario, day after day;
// some add battles of their own to overtake the player.
//
// All times count from the start of the micro-league, and so do the player's points.
namespace Mechanic::MicroLeague
{

using Lib::Engine::TimeSpan;
using Scenario = Meta::Configs::MicroLeague::ScenarioConfig;

class MicroLeagueCompetitorTimeline;

struct MicroLeagueCompetitor
{
    // A battle that he plans in order to pass the player.
    struct Overtake
    {
        TimeSpan FinishTimeFromMicroLeagueStart;
        std::int32_t ReceivedPointsFromBattle = 0;

        static void Describe(Lib::Engine::TypeBuilder<Overtake>& type);
    };

    std::string Name;
    std::int32_t StartPoints = 0;
    TimeSpan BattlesTimeOffset; // so that two of one scenario don't fight at the same times
    std::string ScenarioConfigName;
    TimeSpan LastTimeUpdate = TimeSpan::Min();
    std::int32_t CurrentPoints = 0; // at that time
    std::vector<Overtake> Overtakes;

    MicroLeagueCompetitor() = default;
    MicroLeagueCompetitor(std::string name, std::int32_t startPoints, const Scenario& scenarioConfig,
                          Lib::Engine::RandomStream& random);

    // One whose scenario is gone gets another for good.
    const Scenario& ScenarioConfig(const Meta::Configs::MicroLeagueConfig& microLeagueConfig);

    // that of his start, which pays for all his battles
    const Meta::Configs::LeagueConfig::League& LeagueState(const Meta::Configs::LeagueConfig& leagueConfig) const;

    // It refers to him, and changes nothing of him.
    MicroLeagueCompetitorTimeline GetTimeline(std::int32_t playerPoints, TimeSpan now, TimeSpan until);

    // A device that hears of the micro-league late, or whose clock was ahead, lets him fight it from its start on.
    void UpdateToCurrentTime(std::int32_t playerPoints, TimeSpan now);

    Meta::States::MicroLeagueState::Player AsPlayer() const { return {Name, CurrentPoints, false, StartPoints}; }

    static void Describe(Lib::Engine::TypeBuilder<MicroLeagueCompetitor>& type);
};

// From this moment on a rival has so many points in all.
struct MicroLeagueTimelineFrame
{
    const MicroLeagueCompetitor* Competitor;
    TimeSpan TimeFromMicroLeagueStart;
    std::int32_t CurrentPoints;
};

// One run of one rival, from his last update on.
class MicroLeagueCompetitorTimeline
{
public:
    using Overtake = MicroLeagueCompetitor::Overtake;

    // for a place that pays nothing
    static constexpr std::int32_t FALLBACK_POINTS_FOR_OVERTAKE_BATTLE = 5;

    MicroLeagueCompetitorTimeline(TimeSpan microLeagueDuration, const Meta::Configs::LeagueConfig::League& leagueState,
                                  const Scenario& scenarioConfig, const MicroLeagueCompetitor& competitor, TimeSpan now,
                                  TimeSpan until, std::int32_t playerPoints);

    // Nothing after the micro-league's end has a frame.
    std::vector<MicroLeagueTimelineFrame> GetListOfNextFrames();

    // those that the run has left for later
    const std::vector<Overtake>& ActiveOvertakes() const { return _activeOvertakes; }

private:
    void FightScriptedBattles();
    void ApplyActiveOvertakes(TimeSpan currentTime);
    void ActualizeOvertakes();
    Overtake PlanOvertake(TimeSpan after) const;
    void RecordFrame(TimeSpan time);
    std::int32_t Gained() const { return _currentCompetitorPoints - _competitor.StartPoints; }

    const Meta::Configs::LeagueConfig::League& _leagueState;
    const Scenario& _scenarioConfig;
    const MicroLeagueCompetitor& _competitor;
    const TimeSpan _microLeagueDuration;
    const TimeSpan _now;
    const TimeSpan _until;
    const std::int32_t _playerPoints;

    std::vector<MicroLeagueTimelineFrame> _competitorsTimeline;
    std::vector<Overtake> _activeOvertakes = _competitor.Overtakes;
    TimeSpan _lastTimeUpdate = _competitor.LastTimeUpdate;
    std::int32_t _currentCompetitorPoints = _competitor.CurrentPoints;
    bool _overtakesActualized = false;
};

}
