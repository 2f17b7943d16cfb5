#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"
#include "engine/assets/ref.h"
#include "engine/base/date_time.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Lib::Engine
{

class Sprite;

}

namespace Mechanic::MicroLeague
{

// Where somebody stands in the chain of staged micro-leagues.
struct MicroLeagueWithStage
{
    std::string League;     // its meta id
    std::int32_t Stage = 0; // the first is 1

    bool operator==(const MicroLeagueWithStage&) const = default;
};

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// A chain of micro-leagues through which players move up and down, the lowest league first.
class MicroLeagueWithStagesConfig : public Lib::Engine::Asset
{
public:
    using Position = Mechanic::MicroLeague::MicroLeagueWithStage;
    using Picture = Lib::Engine::Ref<Lib::Engine::Sprite>;

    struct Stage
    {
        std::string LocalizationKey;
        Picture Image;
        Picture ImageZoomed;
        std::int32_t PlayersReachedPercent = 0; // nothing reads it

        static void Describe(Lib::Engine::TypeBuilder<Stage>& type);
    };

    struct League
    {
        std::string MetaUid;
        std::int32_t DurationSeconds = 0; // of one stage
        std::int32_t PlayerCount = 0;
        std::int32_t RealPlayerTargetCount = 0; // nothing reads it
        // so many at the top move up, and so many at the bottom move down
        std::int32_t RewardedPlacesCount = 0;
        std::int32_t PenalizedPlayerCount = 0;
        std::vector<AB<CrateConfig>> Rewards; // from the first place on
        Picture Icon;
        std::vector<MicroLeagueWithStagesConfig::Stage> Stages;

        // Empty for a stage that it lacks. The league of the position doesn't matter.
        std::string GetLocalizedStageName(const Position& position) const;

        static void Describe(Lib::Engine::TypeBuilder<League>& type);
    };

    std::vector<League> Leagues;

    // none for an unknown one; the stage doesn't matter
    const League* GetLeague(const Position& position) const;
    bool IsLowestStage(const Position& position) const;
    bool IsTopStage(const Position& position) const;
    // from the first stage to the last
    Lib::Engine::TimeSpan GetDuration() const;

    static void Describe(Lib::Engine::TypeBuilder<MicroLeagueWithStagesConfig>& type);
};

}
