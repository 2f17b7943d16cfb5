/*
 * Interprets positions, each a league id with a stage number, against a chain of leagues kept
 * lowest first. The chain starts at stage 1 of the first league and ends at the last stage of the
 * last one, so reordering Leagues changes what counts as lowest and top.
 */
#include "config/meta/micro_league_with_stages_config.h"

#include "engine/describe/type_builder.h"
#include "engine_support/localization/localization_manager.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TimeSpan;
using Lib::Engine::TypeBuilder;

std::string MicroLeagueWithStagesConfig::League::GetLocalizedStageName(const Position& position) const
{
    // Stage numbers start at 1 but indices at 0: of three stages, number 3 reads index 2, while 0
    // and 4 give an empty name.
    if (position.Stage < 1 || position.Stage > std::ssize(Stages))
        return "";
    auto& stage = Stages[static_cast<std::size_t>(position.Stage - 1)];
    return Lib::Localization::LocalizationManager::Instance().LocalizeKey(stage.LocalizationKey, "", true);
}

const MicroLeagueWithStagesConfig::League* MicroLeagueWithStagesConfig::GetLeague(const Position& position) const
{
    auto league = std::ranges::find(Leagues, position.League, &League::MetaUid);
    return league != Leagues.end() ? &*league : nullptr;
}

bool MicroLeagueWithStagesConfig::IsLowestStage(const Position& position) const
{
    // Without leagues no position is the lowest, and front() mustn't be called on an empty vector.
    return !Leagues.empty() && position == Position{Leagues.front().MetaUid, 1};
}

bool MicroLeagueWithStagesConfig::IsTopStage(const Position& position) const
{
    // The number of stages is also the number of the last one, as counting starts at 1.
    return !Leagues.empty() &&
           position == Position{Leagues.back().MetaUid, static_cast<std::int32_t>(Leagues.back().Stages.size())};
}

TimeSpan MicroLeagueWithStagesConfig::GetDuration() const
{
    TimeSpan duration;
    // Each league adds its time per stage for each of its stages: 3600 seconds and three stages
    // make 10800. The product is taken in double, so it can't overflow an integer.
    for (auto& league : Leagues)
        duration += TimeSpan::FromSeconds(double(league.DurationSeconds) * double(league.Stages.size()));
    return duration;
}

void MicroLeagueWithStagesConfig::Stage::Describe(TypeBuilder<Stage>& type)
{
    type.Define({
        FIELD(LocalizationKey),
        FIELD(Image),
        FIELD(ImageZoomed),
        FIELD(PlayersReachedPercent),
    });
}

void MicroLeagueWithStagesConfig::League::Describe(TypeBuilder<League>& type)
{
    type.Define({
        FIELD(MetaUid),
        FIELD(DurationSeconds),
        FIELD(PlayerCount),
        FIELD(RealPlayerTargetCount),
        FIELD(RewardedPlacesCount),
        FIELD(PenalizedPlayerCount),
        FIELD(Rewards),
        FIELD(Icon),
        FIELD(Stages),
    });
}

void MicroLeagueWithStagesConfig::Describe(TypeBuilder<MicroLeagueWithStagesConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({FIELD(Leagues)});
}

}
