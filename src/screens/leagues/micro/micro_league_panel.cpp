#include "screens/leagues/micro/micro_league_panel.h"

#include "app/client/client_app.h"
#include "app/meta/meta_routes.h"
#include "config/game_config/game_config.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_search.h"
#include "meta/leagues/micro_league_service.h"
#include "screens/leagues/micro/micro_league_popup.h"
#include "screens/main/view_utils.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views::MicroLeagues
{

using namespace Lib::Engine;
using namespace Routes;
using ShownHolder = States::MicroLeagueResultLastTimeShownHolder;

bool MicroLeaguePanelState::IsActive() const
{
    const auto now = DateTime::UtcNow();
    return IsValid && StartTimeUtc <= now && now <= EndTimeUtc;
}

static MicroLeaguePanelState ToModelState(const MicroLeagueState& state, Delegate<void()> open)
{
    MicroLeaguePanelState panel;
    panel.Click = std::move(open);
    if (!state.Exists)
        return panel;

    panel.IsValid = true;
    panel.Place = state.GetPlace();
    panel.StartTimeUtc = state.StartTimeUtc;
    panel.EndTimeUtc = state.EndTimeUtc;
    // a prize may have been taken on another device
    panel.IsRewardPopupShown = state.IsRewardTaken || ShownHolder::Is(state.EndTimeUtc);
    panel.HasReward = HasReward(state);
    panel.Name = PlayerName();
    panel.PointsFromMicroLeagueStart = state.CurrentPoints - state.StartPoints;
    panel.StartPoints = state.StartPoints;
    panel.CurrentMicroLeagueWithStage = state.CurrentMicroLeagueWithStage;
    panel.NextMicroLeagueWithStage = state.NextMicroLeagueWithStage;
    panel.Reward = state.Reward;
    return panel;
}

void StoredStandings::Update(const MicroLeaguePanelState& state) const
{
    _pointsFromMicroLeagueStart.SetValue(state.PointsFromMicroLeagueStart);
    _lastLeagueStartTimeUtc.SetValue(state.StartTimeUtc.ToText(ShownHolder::DATE_TIME_FORMAT));
}

// as texts, which have whole seconds
std::optional<int> StoredStandings::GetLastPointsFromMicroLeagueStart(const MicroLeaguePanelState& state) const
{
    if (_lastLeagueStartTimeUtc.Value() != state.StartTimeUtc.ToText(ShownHolder::DATE_TIME_FORMAT))
        return {};
    return _pointsFromMicroLeagueStart.Value();
}

// -- the view

void MicroLeaguePanelView::Init(const MicroLeaguePanelState& state)
{
    const bool isPrizeWaiting = state.IsValid && state.HasReward && state.EndTimeUtc < DateTime::UtcNow();
    Node().SetActive(state.IsActive() || isPrizeWaiting);
    if (!Node().IsActive())
        return;
    _place.Init(state.Place);
    _timeLeft.Init(state.EndTimeUtc);
    _button.Init(state.Click);
    if (isPrizeWaiting)
        return ShowEndTexts(state);
    ShowPart(_timeLeftVisible, true);
    ShowPart(_claimTextVisible, false);
    ShowPart(_noRewardTextVisible, false);
}

void MicroLeaguePanelView::ShowEndTexts(const MicroLeaguePanelState& state)
{
    ShowPart(_timeLeftVisible, false);
    ShowPart(_claimTextVisible, state.HasReward);
    ShowPart(_noRewardTextVisible, !state.HasReward);
}

// -- the popups

static Fiber MaybeShowStanding(MicroLeaguePanelState state)
{
    const StoredStandings stored;
    const int last = stored.GetLastPointsFromMicroLeagueStart(state).value_or(0);
    if (last == state.PointsFromMicroLeagueStart)
        co_return;
    stored.Update(state);
    co_await UI::ModalWindows::ShowModal<MicroLeaguePopupSetting>(state.StartPoints + last)->HiddenTask();
}

static UI::Routing::RoutePtr StagedResult(const MicroLeaguePanelState& state, const LeaderboardItemModel& row)
{
    auto &current = state.CurrentMicroLeagueWithStage, &next = state.NextMicroLeagueWithStage;
    if (state.Reward)
        return std::make_shared<MetaMicroLeaguesWithStagesRewardUpRoute>(next, row, state.Reward, current);
    if (next == current)
        return std::make_shared<MetaMicroLeaguesWithStagesRewardStaysRoute>(next, row);
    return std::make_shared<MetaMicroLeaguesWithStagesRewardDownRoute>(next, row);
}

static UI::Routing::RoutePtr PlainResult(const LeaderboardItemModel& row)
{
    if (auto* crate = CurrentConfig().MicroLeagueConfig->GetRewardForPlace(row.Place))
        return std::make_shared<MetaMicroLeaguesRewardRoute>(row, crate);
    return std::make_shared<MetaMicroLeaguesNoRewardRoute>(row);
}

static bool MaybeShowFinished(const MicroLeaguePanelState& state)
{
    if (!state.IsValid || state.EndTimeUtc >= DateTime::UtcNow() || (state.IsRewardPopupShown && !state.HasReward))
        return false;

    auto& app = ClientApp::Instance();
    const LeaderboardItemModel row{state.Name, state.PointsFromMicroLeagueStart, state.Place, false};
    const bool isStaged = app.FeatureSwitcher().MicroLeagueWithStagesEnabled();
    MetaFacade::Current().Router.GoTo(isStaged ? StagedResult(state, row) : PlainResult(row));
    if (!isStaged)
        app.ClientStatistics().MicroLeagueEvent(Statistics::Client::Events::Meta::MicroLeagueEvent::EventType::Finish,
                                                *StateOf<MicroLeagueState>().Value());
    ShownHolder::Set(state.EndTimeUtc);
    return true;
}

// It doesn't come again at once for who has opened it by hand.
static bool HasJustLeftPrize()
{
    auto* last = MetaFacade::Current().Router.LastRoute().get();
    return dynamic_cast<MetaMicroLeaguesRewardRoute*>(last) ||
           dynamic_cast<MetaMicroLeaguesWithStagesRewardUpRoute*>(last);
}

// He may have taken it on another device since he left its window here.
static Fiber AskWhetherPrizeStillWaits()
{
    constexpr double patience = 3;
    MetaFacade::Current().MicroLeagueService().Invalidate();
    co_await Until([known = StateOf<MicroLeagueState>().Value(), end = Clock::UnscaledNow() + patience] {
        return !MetaFacade::Find() || StateOf<MicroLeagueState>().Value() != known || Clock::UnscaledNow() > end;
    });
}

Fiber MicroLeaguePanelPresenter::TryShowPopups()
{
    const auto panel = FindFirst<MicroLeaguePanelPresenter>();
    if (!panel)
        co_return;

    const auto state = panel->State();
    if (state.IsActive())
        co_return co_await MaybeShowStanding(state);
    if (state.IsRewardPopupShown && state.HasReward)
    {
        if (HasJustLeftPrize())
            co_return;
        co_await AskWhetherPrizeStillWaits();
    }
    if (panel && ViewUtils::IsCurrentRoute<MetaMainRoute>() && ViewUtils::MayInterrupt() &&
        MaybeShowFinished(panel->State()))
        co_await ViewUtils::ReturnToMetaMainEnumerator();
}

// -- the panel

void MicroLeaguePanelPresenter::OnEnabled()
{
    FollowState<MicroLeagueState>([this](auto&) { OnState(); }, _unsubscriber);
}

void MicroLeaguePanelPresenter::OnDisabled() { _unsubscriber.UnsubscribeAll(); }

// by the calendar: a timer stands still while the device sleeps
void MicroLeaguePanelPresenter::OnUpdate()
{
    if (!_end || *_end > DateTime::UtcNow())
        return;
    _end.reset();
    _view->ShowEndTexts(State());
}

MicroLeaguePanelState MicroLeaguePanelPresenter::State()
{
    const auto state = StateOf<MicroLeagueState>().Value();
    if (!state || !state->IsInitiated)
        return {};
    return ToModelState(*state, {this, &MicroLeaguePanelPresenter::ShowScreen});
}

void MicroLeaguePanelPresenter::OnState()
{
    const auto state = State();
    _view->Init(state);
    _end = state.IsActive() ? std::optional(state.EndTimeUtc) : std::nullopt;
}

void MicroLeaguePanelPresenter::ShowScreen()
{
    if (const auto state = State(); state.IsActive())
        MetaFacade::Current().Router.GoTo(std::make_shared<MetaMicroLeaguesRoute>());
    else
        MaybeShowFinished(state);
}

void MicroLeaguePanelView::Describe(TypeBuilder<MicroLeaguePanelView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_place), FIELD(_timeLeft), FIELD(_timeLeftVisible), FIELD(_claimTextVisible),
                                 FIELD(_noRewardTextVisible), FIELD(_button)});
}

void MicroLeaguePanelPresenter::Describe(TypeBuilder<MicroLeaguePanelPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_view, .Required = true)});
}

}
