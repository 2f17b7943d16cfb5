#include "meta/leagues/micro_league_timeline.h"

#include "config/game_config/game_config.h"
#include "config/meta/micro_league_config.h"
#include "meta/leagues/micro_league_models.h"

#include <map>

namespace Mechanic::MicroLeague
{

MicroLeagueTimeline::MicroLeagueTimeline(const Meta::States::MicroLeagueState& state) : _currentPlace(state.GetPlace())
{
    const auto stored = MicroLeagueModel::Data::Instance();
    const auto playerPoints = stored->CurrentPlayerPoints - stored->StartPlayerPoints;
    const auto now = state.TimeFromMicroLeagueStart();
    const auto end = Meta::CurrentConfig().MicroLeagueConfig->Duration();

    // frames of one time keep their order
    std::multimap<TimeSpan, MicroLeagueTimelineFrame> frames;
    Lib::Engine::Map<const MicroLeagueCompetitor*, std::int32_t> gained;
    for (auto& competitor : stored->Competitors)
    {
        gained.Add(&competitor, competitor.CurrentPoints - competitor.StartPoints);
        frames.insert({now, {&competitor, now, competitor.CurrentPoints}});
        for (auto& frame : competitor.GetTimeline(playerPoints, now, end).GetListOfNextFrames())
            frames.insert({frame.TimeFromMicroLeagueStart, frame});
    }

    for (auto& [time, frame] : frames)
    {
        gained.Set(frame.Competitor, frame.CurrentPoints - frame.Competitor->StartPoints);
        const auto ahead = std::ranges::count_if(gained, [&](auto& rival) { return rival.Value > playerPoints; });
        _playerPlaceHistory.push_back({1 + std::int32_t(ahead), time});
    }
}

TimeSpan MicroLeagueTimeline::GetProjectedPlaceLostTime(std::int32_t place) const
{
    if (place < _currentPlace)
        return {};

    auto lost = std::ranges::find_if(_playerPlaceHistory, [&](auto& entry) { return entry.Place > place; });
    return lost == _playerPlaceHistory.end() ? TimeSpan() : lost->TimeFromMicroLeagueStart;
}

bool MicroLeagueTimeline::IsProjectedToWin() const
{
    return (_playerPlaceHistory.empty() ? _currentPlace : _playerPlaceHistory.back().Place) <= MIN_WINNING_PLACE;
}

}
