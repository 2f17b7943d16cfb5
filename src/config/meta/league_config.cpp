/*
 * Merges the stages of all leagues into one ladder sorted by required points, and derives from it
 * a player's position, the figures of the progress bar and the next reward. GetLeagueState relies
 * on GetPositionInLadder, which relies on GetLeaguesAsLadder. The ladder is built anew at each
 * call and points into Leagues, so its results hold only while that vector and the stage vectors
 * in it stay unchanged. Points per place and stage rewards are worked out without the ladder.
 */
#include "config/meta/league_config.h"

#include "config/meta/crate_config.h"
#include "engine/describe/type_builder.h"

#include <algorithm>
#include <limits>
#include <tuple>

namespace Mechanic::Store::Model
{

void Describe(Lib::Engine::EnumBuilder<StoreProductType>& values)
{
    values.Define({VALUE(None), VALUE(Hard, "hard"), VALUE(Soft, "soft"), VALUE(Crate, "crate"),
                   VALUE(BattlePassLevel, "battle_pass_level_up"), VALUE(BattlePass, "battle_pass"),
                   VALUE(BattlePassPlus, "battle_pass_plus")});
}

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

CrateConfig* LeagueConfig::League::GetCrateConfig() const { return CrateConfig.Config(); }

std::string LeagueConfig::League::GetName() const
{
    // A MetaUid of "bronze" gives "{{leagues.bronze.name}}"; the field Name plays no part.
    return std::string(KEY_PREFIX) + MetaUid + std::string(KEY_POSTFIX);
}

std::int32_t LeagueConfig::League::GetPoints(int place) const
{
    for (auto& interval : RewardPerPlaceIntervals)
        if (interval.From <= place && place <= interval.To)
            return interval.Points;
    // The place lies in no interval.
    return 0;
}

std::array<std::int32_t, LeagueConfig::League::NUM_PLACES> LeagueConfig::League::GetRewardsPerPlace() const
{
    std::array<std::int32_t, NUM_PLACES> rewards{};
    // Clamping keeps the index inside the array: an interval from 0 to 100 fills places 1 to 60,
    // which are entries 0 to 59. Places that no interval covers stay 0.
    for (auto& interval : RewardPerPlaceIntervals)
        for (int place = std::max<int>(interval.From, 1); place <= std::min<int>(interval.To, NUM_PLACES); ++place)
            rewards[static_cast<std::size_t>(place - 1)] = interval.Points;
    return rewards;
}

std::vector<std::pair<const LeagueConfig::League*, const LeagueConfig::Stage*>> LeagueConfig::GetLeaguesAsLadder() const
{
    std::vector<std::pair<const League*, const Stage*>> ladder;
    for (auto& league : Leagues)
        for (auto& stage : league.Stages)
            ladder.emplace_back(&league, &stage);
    // Being stable, the sort leaves stages with equal points in the order of the config, so the
    // ladder is the same at each call.
    std::ranges::stable_sort(ladder, {}, [](auto& step) { return step.second->PointsRequired; });
    return ladder;
}

LeagueConfig::LadderPosition LeagueConfig::GetPositionInLadder(std::int32_t maxPoints) const
{
    auto ladder = GetLeaguesAsLadder();
    // The ladder is sorted, so whatever comes before this stage is reached. With stages at 0, 100
    // and 250 and 100 points, next is the one at 250 and reached is 2; the current stage is then
    // the one at 100 and the last stage the one at 0.
    auto next = std::ranges::find_if(ladder, [&](auto& step) { return step.second->PointsRequired > maxPoints; });
    auto reached = next - ladder.begin();

    LadderPosition position;
    if (next != ladder.end())
        std::tie(position.NextStageLeague, position.NextStage) = *next;
    // These checks keep next[-1] and next[-2] from reading before the start of the ladder. Below
    // the first stage there is neither a current stage nor a last one.
    if (reached >= 1)
        std::tie(position.CurrentLeague, position.CurrentStage) = next[-1];
    if (reached >= 2)
        position.LastStage = next[-2].second;
    return position;
}

LeagueConfig::StateData LeagueConfig::GetLeagueState(std::int32_t currentPoints, std::int32_t maxPoints) const
{
    auto position = GetPositionInLadder(maxPoints);

    StateData state;
    state.CurrentLeaguePoints = currentPoints;
    state.MinPosition = position.CurrentStage ? position.CurrentStage->PointsRequired : 0;
    // Values for the top of the ladder, where no next stage overwrites them. The position stays
    // one below the maximum.
    state.MaxPosition = std::numeric_limits<std::int32_t>::max();
    state.CurrentPosition = state.MaxPosition - 1;
    state.CurrentLeague = position.CurrentLeague;
    state.NextStageLeague = position.NextStageLeague;
    if (auto* next = position.NextStage)
    {
        state.MaxPosition = next->PointsRequired;
        // The bar follows the highest points, not the current ones, so losing points doesn't move
        // it back. With stages at 100 and 250 and a highest score of 180, it runs from 100 to 250
        // and stands at 180.
        state.CurrentPosition = maxPoints;
        state.NextRewardType = next->RewardType;
    }
    return state;
}

std::int32_t LeagueConfig::GetStageRequiredPoints(std::string_view stageMetaUid) const
{
    // Goes by ladder order, so of stages that share an id the one with the fewest points counts.
    for (auto& [league, stage] : GetLeaguesAsLadder())
        if (stage->MetaUid == stageMetaUid)
            return stage->PointsRequired;
    return 0;
}

static LeagueConfig::Icon ChestIconOf(const LeagueConfig::League* league)
{
    // The league is null beyond either end of the ladder, and a league may yield no crate; both
    // cases give an empty icon.
    auto* crate = league ? league->GetCrateConfig() : nullptr;
    return crate ? crate->LeagueChestIcon : nullptr;
}

LeagueConfig::Icon LeagueConfig::StateData::CurrentLeagueChestIcon() const { return ChestIconOf(CurrentLeague); }
LeagueConfig::Icon LeagueConfig::StateData::NextStageChestIcon() const { return ChestIconOf(NextStageLeague); }

void LeagueConfig::Stage::Describe(TypeBuilder<Stage>& type)
{
    type.Define({
        FIELD(MetaUid),
        FIELD(PointsRequired, .Tooltip = "Number of league points required to unlock this stage."),
        FIELD(RewardType, .Tooltip = "Type of reward to unlock when this stage is reached."),
        FIELD(RewardAmount, .Tooltip = "Amount of currency rewarded for this stage."),
        FIELD(Reward, .Tooltip = "Crate to reward for this stage."),
    });
}

void LeagueConfig::PlaceInterval::Describe(TypeBuilder<PlaceInterval>& type)
{
    type.Define({
        FIELD(From),
        FIELD(To),
        FIELD(Points, .Tooltip = "The number of points awarded for the player who finished at a place between From "
                                 "and To."),
    });
}

void LeagueConfig::League::Describe(TypeBuilder<League>& type)
{
    type.Define({
        FIELD(MetaUid),
        FIELD(Name),
        FIELD(Icon),
        FIELD(CrateConfig),
        FIELD(LeaguePanelIcon),
        FIELD(Stages),
        FIELD(RewardPerPlaceIntervals),
    });
}

void LeagueConfig::Describe(TypeBuilder<LeagueConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({FIELD(Leagues)});
}

static bool IsCurrency(Store::Model::StoreProductType type)
{
    return type == Store::Model::StoreProductType::Hard || type == Store::Model::StoreProductType::Soft;
}

std::variant<std::monostate, std::uint32_t, std::string> LeagueConfig::Stage::GetRewardByType() const
{
    // A currency returns its amount even when that is 0. A crate type without a crate, like the
    // battle pass types, falls through to the empty value.
    if (IsCurrency(RewardType))
        return RewardAmount;
    if (RewardType == Store::Model::StoreProductType::Crate && Reward)
        return Reward->MetaUid;
    return {};
}

void LeagueConfig::Stage::OnRewardTypeChanged()
{
    // Going from Hard to Soft keeps the amount, from Hard to Crate sets it to 0, and to a battle
    // pass type clears both fields.
    if (!IsCurrency(RewardType))
        RewardAmount = 0;
    if (RewardType != Store::Model::StoreProductType::Crate)
        Reward = {};
}

}
