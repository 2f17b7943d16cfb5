#pragma once

#include "screens/leagues/leaderboard/leaderboard_rows.h"
#include "screens/leagues/micro/micro_leagues_models.h"

// How a micro-league has ended. Each can be left without claiming: the prize comes again.

namespace App::Client::Meta::Views::MicroLeagues
{

// Claims the prize. The crate that arrives is opened on the screen of rewards.
class AMicroLeagueClaimPresenter : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<AMicroLeagueClaimPresenter>& type);

protected:
    // in a staged one the server picks the crate
    void Reward(const std::string& crateMetaUid);

    Ref<Leaderboard::LeaderboardItemView> _itemView;
    UI::SpriteInitializableRef _chestIcon;
    Unsubscriber Subscriptions; // of this showing

private:
    void OnEnabled() override;
    void OnDisabled() override { Subscriptions.UnsubscribeAll(); }

    Ref<Button> _claimButton;
    Ref<SceneNode> _claimText;
    Ref<SceneNode> _claimSpinner;
};

class MicroLeagueRewardPresenter final : public AMicroLeagueClaimPresenter,
                                         public UI::Routing::IUIRouteView<Routes::MetaMicroLeaguesRewardRoute>
{
public:
    void Init(const std::shared_ptr<Routes::MetaMicroLeaguesRewardRoute>& route) override;

    static void Describe(TypeBuilder<MicroLeagueRewardPresenter>& type);

private:
    UI::IntInitializableRef _place;
    UI::ActionInitializableRef _rewardButton;
};

class NoRewardPresenter final : public SceneBehaviour,
                                public UI::Routing::IUIRouteView<Routes::MetaMicroLeaguesNoRewardRoute>
{
public:
    void Init(const std::shared_ptr<Routes::MetaMicroLeaguesNoRewardRoute>& route) override;

    static void Describe(TypeBuilder<NoRewardPresenter>& type);

private:
    Ref<Leaderboard::LeaderboardItemView> _itemView;
};

class MicroLeagueWithStagesRewardPresenter final
    : public AMicroLeagueClaimPresenter,
      public UI::Routing::IUIRouteView<Routes::MetaMicroLeaguesWithStagesRewardUpRoute>,
      public UI::Routing::IUIRouteView<Routes::MetaMicroLeaguesWithStagesRewardStaysRoute>,
      public UI::Routing::IUIRouteView<Routes::MetaMicroLeaguesWithStagesRewardDownRoute>
{
public:
    void Init(const std::shared_ptr<Routes::MetaMicroLeaguesWithStagesRewardUpRoute>& route) override;
    void Init(const std::shared_ptr<Routes::MetaMicroLeaguesWithStagesRewardStaysRoute>& route) override;
    void Init(const std::shared_ptr<Routes::MetaMicroLeaguesWithStagesRewardDownRoute>& route) override;

    // Without a prize it sends the request all the same: only that starts the next stage.
    void Close();

    static void Describe(TypeBuilder<MicroLeagueWithStagesRewardPresenter>& type);

private:
    void InitBase(const Routes::AMetaMicroLeaguesWithStagesRewardRoute& route, std::string_view screenId,
                  const char* title, const char* subTitle, const CrateConfig* reward);

    Ref<TextLabel> _title;
    Ref<TextLabel> _subTitle;
    Ref<TextLabel> _buttonText;
    UI::SpriteInitializableRef _leagueIcon;
    UI::IntInitializableRef _stageNumber;
    UI::ActionInitializableRef _button;
    UI::BoolInitializableRef _isThereReward;
    bool _hasPrize = false;
};

}
