#pragma once

#include "meta/leagues/micro_league_competitor.h"

namespace Mechanic::MicroLeague
{

// What becomes of the player's place in the stored plain micro-league if he fights no more. Overtakes are drawn at
// random, so two of them may differ.
class MicroLeagueTimeline
{
public:
    static constexpr std::int32_t MIN_WINNING_PLACE = 3;

    explicit MicroLeagueTimeline(const Meta::States::MicroLeagueState& state);

    // From the start. Zero when he doesn't hold this place or a better one, or never loses it.
    TimeSpan GetProjectedPlaceLostTime(std::int32_t place) const;

    bool IsProjectedToWin() const;

private:
    struct PlaceAtTime
    {
        std::int32_t Place;
        TimeSpan TimeFromMicroLeagueStart;
    };

    std::int32_t _currentPlace;
    std::vector<PlaceAtTime> _playerPlaceHistory;
};

}
