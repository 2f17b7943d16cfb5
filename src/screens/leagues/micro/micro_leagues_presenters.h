#pragma once

#include "app/meta/meta_routes.h"
#include "screens/leagues/micro/micro_league_stage_views.h"

namespace App::Client::Meta::Views::MicroLeagues
{

// The screen of the running micro-league: the time left, and the player's row while that of the list is out of view.
// It closes when the time is over.
class AMicroLeaguesPresenter : public SceneBehaviour, public UI::Routing::IUIRouteView<Routes::MetaMicroLeaguesRoute>
{
public:
    void Init(const std::shared_ptr<Routes::MetaMicroLeaguesRoute>& route) override;
    void Close();

    static void Describe(TypeBuilder<AMicroLeaguesPresenter>& type);

protected:
    void OnEnabled() override;
    void OnDisabled() override { Subscriptions.Clear(); }
    void OnUpdate() override;

    virtual void ShowState(const MicroLeagueState& state) = 0;
    ShowCrate CrateContents() { return {this, &AMicroLeaguesPresenter::ShowCrateInfo}; }

    Ref<LeaderboardItemWrapperView> _currentPlayer;
    Lib::Engine::CompositeDisposable Subscriptions;

private:
    void ShowCrateInfo(const CrateConfig* crateConfig);

    Lib::Engine::DateTime _end; // of the tournament
    UI::InitializableRef<Lib::Engine::DateTime> _timeLeft;
    Ref<DetectItemBelowViewport> _currentPlayerItemVisibilityProvider;
    UI::BoolInitializableRef _currentPlayerItemVisibility;
    Ref<SceneNode> _crateContents; // a component on it takes the crate
};

class MicroLeaguesPresenter final : public AMicroLeaguesPresenter
{
public:
    static void Describe(TypeBuilder<MicroLeaguesPresenter>& type);

private:
    void ShowState(const MicroLeagueState& state) override;

    Ref<LeaderboardListMicroLeaguesAdapter> _leaderBoard;
};

// Only its pinned row follows the state.
class MicroLeaguesWithStagesPresenter final : public AMicroLeaguesPresenter
{
public:
    static void Describe(TypeBuilder<MicroLeaguesWithStagesPresenter>& type);

private:
    void OnEnabled() override;
    void ShowState(const MicroLeagueState& state) override;

    Ref<MicroLeagueStagesView> _stages;
    Ref<MicroLeagueInfoView> _info;
    Ref<LeaderboardListMicroLeaguesWithStagesAdapter> _leaderBoard;
    StagedModel _model;
};

}
