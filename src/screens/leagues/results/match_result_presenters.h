#pragma once

#include "app/meta/meta_routes.h"
#include "meta/states/battle_pass_state.h"
#include "screens/leagues/panel/league_progress_views.h"

// The two screens after a match. An account's flags decide which of them it gets.

namespace App::Client::Meta::Views
{

struct PlayerResultInfoViewModel
{
    std::int32_t Kills = 0;
    std::int32_t Place = 0;
    std::int32_t LeaguePoints = 0;
};

class PlayerResultInfoView final : public SceneBehaviour, public UI::IInitializable<PlayerResultInfoViewModel>
{
public:
    void Init(const PlayerResultInfoViewModel& model) override;

    static void Describe(TypeBuilder<PlayerResultInfoView>& type);

private:
    UI::IntInitializableRef _killCountRef;
    UI::IntInitializableRef _placeRef;
    UI::IntInitializableRef _ratingRef;
};

struct LootPointsInfoModel
{
    std::int32_t LootPoints = 0;
    std::int32_t BonusLootPoints = 0;
    bool HasPremium = false;
    const States::BattlePassState::SeasonConfig* Season = nullptr;
};

// The server has credited the bonus already: its "claim" is only a look.
class LootPointsInfoView final : public SceneBehaviour, public UI::IInitializable<LootPointsInfoModel>
{
public:
    void Init(const LootPointsInfoModel& model) override;

    void TestWithPremium() { Init({_testLootPoints, _testLootPoints, true}); }
    void TestWithoutPremium() { Init({_testLootPoints, _testLootPoints, false}); }

    static void Describe(TypeBuilder<LootPointsInfoView>& type);

private:
    UI::IntInitializableRef _lootPointsRef;
    UI::StringInitializableRef _bonusLootPointsRef;
    UI::BoolInitializableRef _claimButton;
    UI::BoolInitializableRef _titlePanel;
    Ref<Image> _battlePassIcon;
    std::string _defaultBonusText;
    std::string _activeBonusText;
    Ref<CanvasGroup> _canvasGroup;
    std::int32_t _testLootPoints = 20;
};

// Result, loot points and both ladders. It marks nothing as seen: the main screen and the ladder play their gain too.
class MatchResultProgressPresenter final : public SceneBehaviour,
                                           public UI::Routing::IUIRouteView<Routes::MetaMatchResultProgressRoute>
{
public:
    void Init(const std::shared_ptr<Routes::MetaMatchResultProgressRoute>& route) override;

    static void Describe(TypeBuilder<MatchResultProgressPresenter>& type);

private:
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }
    void ApplyLeagueState(const States::LeagueState& league, const Routes::MetaMatchResultProgressRoute& route);

    Ref<PlayerResultInfoView> _playerResultInfoView;
    Ref<LootPointsInfoView> _lootPointsInfoView;
    Ref<LeagueProgressView> _globalLeagueProgressView;
    Ref<LeagueProgressView> _classLeagueProgressView;

    bool _hasLeagues = false; // the bars have begun
    Unsubscriber _unsubscriber;
};

struct MatchRewardInfoViewModel
{
    std::int32_t LeaguePoints = 0;
    std::int32_t LootPoints = 0;
    bool ShowBonus = false;
    std::int32_t LootPointsBonus = 0;
    bool HasPremiumPass = false;
    Ref<Lib::Engine::Sprite> BattlePassIcon;
};

class MatchRewardInfoView final : public SceneBehaviour, public UI::IInitializable<MatchRewardInfoViewModel>
{
public:
    void Init(const MatchRewardInfoViewModel& model) override;

    static void Describe(TypeBuilder<MatchRewardInfoView>& type);

private:
    UI::IntInitializableRef _leaguePointsText;
    Ref<TextLabel> _lootPointsText;
    Ref<TextLabel> _lootPointsBonusText;
    UI::BoolInitializableRef _hasPremiumCanvasGroupAlphaView;
    Ref<SceneNode> _bonusBlockGo;
    std::vector<Ref<SceneNode>> _premiumIncentiveObjects;
    Ref<Image> _battlePassSeasonIcon;
};

// Only the points, won or lost. It is drawn once, when the pass is known.
class MatchRewardPresenter final : public SceneBehaviour, public UI::Routing::IUIRouteView<Routes::MetaMatchRewardRoute>
{
public:
    static const char* GetScreenName(bool hasPremium)
    {
        return hasPremium ? "BattleMatchRewardActiveBonus" : "BattleMatchRewardOfferedBonus";
    }

    void Init(const std::shared_ptr<Routes::MetaMatchRewardRoute>& route) override;

    static void Describe(TypeBuilder<MatchRewardPresenter>& type);

private:
    void OnDisabled() override { _stateDisposable.Clear(); }
    void ApplyState(const States::BattlePassState& battlePass, const Routes::MetaMatchRewardRoute& route);

    Ref<MatchRewardInfoView> _rewardInfoViewWon;
    Ref<MatchRewardInfoView> _rewardInfoViewLost;
    Lib::Engine::CompositeDisposable _stateDisposable;
};

}
