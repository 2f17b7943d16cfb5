#pragma once

#include "engine/base/color.h"
#include "engine/loop/streams/observable_value.h"
#include "meta/states/battle_pass_state.h"
#include "screens/names.h"
#include "ui/views/stateful_ui_component.h"

// What the screens of the season's pass show. Each has models of its own, which follow the one state of the pass while
// they are enabled. A new listener of their values gets the current one at once; equal values notify nobody.

namespace App::Client::Meta::Views::BattlePass
{

using States::BattlePassState;
using SeasonConfig = BattlePassState::SeasonConfig;

// The track with the player's way along it.
class BattlePassModel final : public UI::IUIComponentModel, public Lib::Engine::Receiver
{
public:
    using RewardState = BattlePassState::RewardState;

    struct RewardData
    {
        Ref<Lib::Engine::Sprite> Icon; // none: this side of the stage gives nothing
        Lib::Engine::Color BackgroundColor{0, 0, 0, 0};
        std::string Title; // a key, or empty
        std::uint32_t Amount = 0;
        RewardState State = RewardState::Locked;
        std::string MetaUid;

        bool IsEmpty() const { return !Icon; }
        bool operator==(const RewardData&) const = default;
    };

    struct Stage
    {
        int Level = 0;
        int StartPoints = 0;
        int EndPoints = 0;          // with these its rewards open
        int NextStageEndPoints = 0; // 0 at the end of the track
        RewardData FreeReward;
        RewardData PremiumReward;

        bool operator==(const Stage&) const = default;
    };

    // Points count from the season's start, except where they are said to be the stage's.
    struct XpData
    {
        int Level = 0;
        int MaxLevel = 0;
        int TotalPoints = 0; // not beyond the current stage
        int StageStartPoints = 0;
        int StageTotalPoints = 0;

        int Points() const { return TotalPoints - StageStartPoints; }
        int StagePoints() const { return StageTotalPoints - StageStartPoints; }
        bool IsMaxPointsReached() const { return Level >= MaxLevel && Points() >= StagePoints(); }

        std::string StageProgress() const;

        // the stages that are still to complete, with the current one
        int LevelLeftTillMax() const { return IsMaxPointsReached() ? 0 : MaxLevel - Level + 1; }

        // so many tiles of the track are reached
        int LevelsDone() const { return MaxLevel + 1 - LevelLeftTillMax(); }

        bool operator==(const XpData&) const = default;
    };

    Lib::Engine::ObservableValue<std::vector<Stage>> Stages;
    Lib::Engine::ObservableValue<XpData> Xp;
    Lib::Engine::ObservableValue<bool> HasPremium;

    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }
    void Dispose() override {}

private:
    void OnStateChange(const std::shared_ptr<BattlePassState>& state);

    Unsubscriber _unsubscriber;
};

struct BattlePassSeasonConfigExtensions
{
    // none without a season
    static std::vector<BattlePassModel::Stage> ToStageList(const BattlePassState& state);
    static BattlePassModel::XpData GetXpData(const SeasonConfig& season, int points);
    static BattlePassModel::RewardData GetReward(const SeasonConfig::Stage& stage, const BattlePassState& state,
                                                 bool isPremium);

    // What a reward's state is at other points than the player's, while these are counted up on the screen.
    static BattlePassModel::RewardState GetRewardState(bool rewardReceived, bool hasPremium, bool isPremiumReward,
                                                       int stageTotalPoints, int totalPoints);
};

class BattlePassSeasonModel final : public UI::IUIComponentModel, public Lib::Engine::Receiver
{
public:
    struct SeasonDescription
    {
        const SeasonConfig* Config = nullptr;

        bool NoSeason() const { return !Config; }
        std::string Title() const; // for a translated label

        bool operator==(const SeasonDescription&) const = default;
    };

    Lib::Engine::ObservableValue<SeasonDescription> Season;

    // at once and every second; negative between the season's end and the next state
    Lib::Engine::Stream<Lib::Engine::TimeSpan> TimeLeft() const;

    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }
    void Dispose() override {}

private:
    void OnStateChange(const std::shared_ptr<BattlePassState>& state);

    Lib::Engine::ObservableValue<Lib::Engine::DateTime> _seasonEnd;
    Unsubscriber _unsubscriber;
};

struct VisibleRewardItemsMessage
{
    int LastVisibleIndex = 0;
};

// The reward that the player looks at, and the special stage that lies ahead of what he sees of the track.
class BattlePassUiModel final : public UI::IUIComponentModel, public Lib::Engine::Receiver
{
public:
    struct SpecialRewardData
    {
        BattlePassModel::RewardData Free;
        BattlePassModel::RewardData Premium;
        int Level = 0;

        bool operator==(const SpecialRewardData&) const = default;
    };

    Lib::Engine::ObservableValue<BattlePassModel::RewardData> SelectedItem;
    Lib::Engine::ObservableValue<SpecialRewardData> SpecialReward;

    void SelectRewardItem(const BattlePassModel::RewardData& reward) { SelectedItem.SetValue(reward); }

    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }
    void Dispose() override {}

    // the next special stage, or else the last one; -1 when there is none
    static int FindNextSpecialRewardIndex(const SeasonConfig& season, int lastVisibleStageIndex);

private:
    void OnVisibleItemListChanged(int lastVisibleItemIndex);

    int _lastVisibleItemIndex = 0;
    Unsubscriber _unsubscriber;
};

}
