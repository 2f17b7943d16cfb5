#pragma once

#include "core/struct/ranges.h"
#include "engine/assets/asset.h"
#include "engine/base/date_time.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs::MicroLeague
{

// What a simulated competitor of a micro-league does in a day.
class ScenarioConfig : public Lib::Engine::Asset
{
public:
    struct Battle
    {
        Lib::Engine::TimeSpan Time; // of the day
        std::int32_t Place = 0;

        bool operator==(const Battle&) const = default;

        static void Describe(Lib::Engine::TypeBuilder<Battle>& type);
    };

    std::string MetaUid;
    std::int32_t StartPlace = 1; // in a battle at the very beginning
    std::vector<Battle> Battles;

    // One who competes chases a player with more points: by battles with these places, each within so many minutes.
    // A cheater first takes over the player's points.
    bool CompetesWithPlayer = false;
    Lib::Struct::IntRange OvertakeFinishTimeMinutes;
    bool Cheater = false;
    Lib::Struct::IntRange PlacesTakenWhenCompetesWithPlayer;

    // His battles of a day, all moved by the offset and kept within the day, in their own order. Day 0 is the first.
    std::vector<Battle> BattlesWithOffset(Lib::Engine::TimeSpan offset, std::int32_t dayNum) const;

    static void Describe(Lib::Engine::TypeBuilder<ScenarioConfig>& type);
};

}
