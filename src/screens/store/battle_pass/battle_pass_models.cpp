#include "screens/store/battle_pass/battle_pass_models.h"

#include "engine/loop/streams/timers.h"
#include "engine/render/sprite.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::BattlePass
{

using namespace Lib::Engine;
using RewardData = BattlePassModel::RewardData;
using RewardState = BattlePassModel::RewardState;
using XpData = BattlePassModel::XpData;

// -- the track

std::vector<BattlePassModel::Stage> BattlePassSeasonConfigExtensions::ToStageList(const BattlePassState& state)
{
    std::vector<BattlePassModel::Stage> stages;
    if (state.NoSeason())
        return stages;

    for (auto& stage : state.Season->Stages)
    {
        if (!stages.empty())
            stages.back().NextStageEndPoints = stage.Points;
        stages.push_back({
            .Level = stage.Index,
            .StartPoints = stage.StageStartPoints,
            .EndPoints = stage.Points,
            .FreeReward = GetReward(stage, state, false),
            .PremiumReward = GetReward(stage, state, true),
        });
    }
    return stages;
}

XpData BattlePassSeasonConfigExtensions::GetXpData(const SeasonConfig& season, int points)
{
    auto& stage = Deref(season.GetCurrentStage(points));
    return {
        .Level = stage.Index,
        .MaxLevel = static_cast<int>(season.Stages.size()) - 1,
        .TotalPoints = std::min(stage.Points, points),
        .StageStartPoints = stage.StageStartPoints,
        .StageTotalPoints = stage.Points,
    };
}

RewardData BattlePassSeasonConfigExtensions::GetReward(const SeasonConfig::Stage& stage, const BattlePassState& state,
                                                       bool isPremium)
{
    const auto shown = (isPremium ? stage.PremiumReward : stage.FreeReward).UiParams();
    return {
        .Icon = shown.Icon,
        .BackgroundColor = shown.BackgroundColor,
        .Title = shown.Title,
        .Amount = shown.Amount,
        .State = state.GetRewardState(stage, isPremium),
        .MetaUid = stage.MetaUid + std::string(isPremium ? SeasonConfig::PREMIUM_REWARD_POSTFIX : ""),
    };
}

RewardState BattlePassSeasonConfigExtensions::GetRewardState(bool rewardReceived, bool hasPremium, bool isPremiumReward,
                                                             int stageTotalPoints, int totalPoints)
{
    if (rewardReceived)
        return RewardState::Received;
    if (totalPoints < stageTotalPoints || (isPremiumReward && !hasPremium))
        return RewardState::Locked;
    return RewardState::Available;
}

std::string XpData::StageProgress() const
{
    return IsMaxPointsReached() ? Format("{0}", StagePoints()) : Format("{0} / {1}", Points(), StagePoints());
}

void BattlePassModel::OnEnabled()
{
    FollowState<BattlePassState>({this, &BattlePassModel::OnStateChange}, _unsubscriber);
}

void BattlePassModel::OnStateChange(const std::shared_ptr<BattlePassState>& state)
{
    if (state->NoSeason())
        return;
    Stages.SetValue(BattlePassSeasonConfigExtensions::ToStageList(*state));
    Xp.SetValue(BattlePassSeasonConfigExtensions::GetXpData(*state->Season, state->Points));
    HasPremium.SetValue(state->HasPremium);
}

// -- the season

std::string BattlePassSeasonModel::SeasonDescription::Title() const
{
    return "Zezavi Pass: " + Wrapped(Deref(Config).TitleKey);
}

Stream<TimeSpan> BattlePassSeasonModel::TimeLeft() const
{
    return TickerNow(1).Map([end = _seasonEnd](Unit) { return end.Value() - DateTime::UtcNow(); });
}

void BattlePassSeasonModel::OnEnabled()
{
    FollowState<BattlePassState>({this, &BattlePassSeasonModel::OnStateChange}, _unsubscriber);
}

void BattlePassSeasonModel::OnStateChange(const std::shared_ptr<BattlePassState>& state)
{
    if (state->Season)
        _seasonEnd.SetValue(state->Season->End());
    Season.SetValue({state->Season});
}

// -- what is looked at

void BattlePassUiModel::OnEnabled()
{
    HearMessage<VisibleRewardItemsMessage>([this](auto& seen) { OnVisibleItemListChanged(seen.LastVisibleIndex); },
                                           _unsubscriber);
    FollowState<BattlePassState>([this](auto&) { OnVisibleItemListChanged(_lastVisibleItemIndex); }, _unsubscriber);
}

int BattlePassUiModel::FindNextSpecialRewardIndex(const SeasonConfig& season, int lastVisibleStageIndex)
{
    int found = -1;
    for (auto& stage : season.Stages)
        if (stage.Special && (found = stage.Index) > lastVisibleStageIndex)
            break;
    return found;
}

void BattlePassUiModel::OnVisibleItemListChanged(int lastVisibleItemIndex)
{
    _lastVisibleItemIndex = lastVisibleItemIndex;
    const auto state = StateOf<BattlePassState>().Value();
    const int index = state->Season ? FindNextSpecialRewardIndex(*state->Season, lastVisibleItemIndex) : -1;
    if (index < 0)
        return;
    auto& stage = At(state->Season->Stages, index);
    SpecialReward.SetValue({BattlePassSeasonConfigExtensions::GetReward(stage, *state, false),
                            BattlePassSeasonConfigExtensions::GetReward(stage, *state, true), index});
}

}
