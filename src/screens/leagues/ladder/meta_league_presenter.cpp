#include "screens/leagues/ladder/meta_league_presenter.h"

#include "app/client/client_app.h"
#include "app/meta/meta_receive_reward_route.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "screens/main/messages/meta_user_message_queue.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using Self = MetaLeaguePresenter;
using Statistics::Client::ScreenNames;

void MetaLeaguePresenter::Init(const std::shared_ptr<Routes::MetaLeagueRoute>&)
{
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::LEAGUE);
}

void MetaLeaguePresenter::OnCreated()
{
    auto& until = _onDestroyUnsubscriber;
    _lastSeenPointsHolder.emplace();
    SubscribeWith(MetaFacade::Current().Router.CurrentRoute(), {this, &Self::HandleCurrentRoute}, until);
    HearMessage<MetaLeagueShowLeagueMessage>([this](auto& message) { SwapModel(message.PlayerClassMetaUid); }, until);

    _scroll->SetDataSource(_leagueDataSource);
    _scroll->Blueprint = &_leagueGiftBlueprint->Node();
    AddListenerWith(_scroll->OnValueChanged, [this](Vector2) { ChangeScrollButtonsState(); }, until);
    AddListenerWith(_scroll->OnStopMoving, [this] { ScrollToIndex(_scroll->GetClosestToCenterItemsIndex()); }, until);
    AddListenerWith(_scroll->OnDragBegan, {this, &Self::KillScrollTween}, until);
    AddListenerWith(
        _buttonScrollAnchor->Button().OnClick(), [this] { ScrollToStage(_model ? _model->CurrentStageIndex : -1); },
        until);
    AddListenerWith(
        _buttonScrollReward->Button().OnClick(),
        [this] { ScrollToStage(_model ? _model->FirstReadyToOpenStageIndex.Value() : -1); }, until);
}

void MetaLeaguePresenter::OnEnabled()
{
    PublishMessage<Mechanic::League::Messages::RequestLeagueInfoMessage>();
    HideScrollButtons();
    StartFiber(*this, ShowRateUsViewIfNeededAsync());
}

// What he has left stays to be seen until the screen has faded.
void MetaLeaguePresenter::OnDisabled()
{
    CancelAnimation();
    if (!_model && _scroll)
        ClearItems();
}

void MetaLeaguePresenter::OnDestroyed()
{
    _onDestroyUnsubscriber.UnsubscribeAll();
    _unsubscriber.UnsubscribeAll();
    _model.reset();
    _lastSeenPointsHolder.reset();
}

// The screen of a crate's rewards is no leaving: it comes back to the same ladder.
void MetaLeaguePresenter::HandleCurrentRoute(const UI::Routing::RoutePtr& route)
{
    if (dynamic_cast<Routes::MetaReceiveRewardRoute*>(route.get()) ||
        dynamic_cast<Routes::MetaLeagueRoute*>(route.get()))
        return;
    auto* left = dynamic_cast<Routes::MetaLeagueRoute*>(MetaFacade::Current().Router.LastRoute().get());
    if (!left)
        return;

    if (const auto ladder = std::exchange(left->PlayerClassMetaUid, std::nullopt))
        PublishMessage<ResetPreviousLeagueStateLastSeenPointsMessage>(
            std::make_shared<ResetPreviousLeagueStateLastSeenPointsMessage>(*ladder));
    LeaveModel();
}

// -- the ladder

void MetaLeaguePresenter::SwapModel(const std::string& playerClass)
{
    DropModel();
    auto& model = _model.emplace(*_lastSeenPointsHolder, playerClass);
    auto& until = _unsubscriber;
    SubscribeWith(model.IsInputBlocked, [this](bool) { UpdateBlocker(); }, until);
    SubscribeWith(
        model.LastSeenPoints, [this](int points) { _buttonScrollAnchor->SetText(std::to_string(points)); }, until);
    SubscribeWith(
        model.FirstReadyToOpenStageIndex, [this](int index) { ChangeScrollButtonState(index, *_buttonScrollReward); },
        until);
    AddRangeSubscribeWith(model.Leagues, [this](auto& added) { OnLeaguesAddRange(added.Value); }, until);
    ClearItemsSubscribeWith(model.Leagues, {this, &Self::ClearItems}, until);
    ReplaceSubscribeWith(
        model.Leagues,
        [this](auto& change) { _leagueDataSource->Data.at(static_cast<std::size_t>(change.Index)) = change.NewValue; },
        until);
    model.OnEnabled();
}

void MetaLeaguePresenter::LeaveModel()
{
    _unsubscriber.UnsubscribeAll();
    CancelAnimation();
    _model.reset();
}

void MetaLeaguePresenter::DropModel()
{
    LeaveModel();
    ClearItems();
}

void MetaLeaguePresenter::ClearItems()
{
    CancelAnimation();
    HideScrollButtons();
    _leagueDataSource->Data.clear();
    _scroll->ClearCells();
}

void MetaLeaguePresenter::OnLeaguesAddRange(const std::vector<LeagueStageData>& stages)
{
    _leagueDataSource->Data = stages;

    // behind a crate's rewards it waits: the selector swaps when the player is back
    if (!IsOn())
        return;
    _scroll->TotalCount = static_cast<int>(stages.size());
    _scroll->RefillCells();
    _animation = StartFiber(*this, ProgressAnimation());
}

// -- the fill

Fiber MetaLeaguePresenter::ProgressAnimation()
{
    co_await EndOfFrame();
    co_await ScrollToIndex(_model->CurrentStageIndex);
    if (_model->LastSeenPoints.Value() != _model->Points)
        co_await ProgressAnimation(_model->CurrentStageIndex);
    _isScrollButtonHidden = false;
    ChangeScrollButtonsState();
}

Fiber MetaLeaguePresenter::ProgressAnimation(int stageIndex)
{
    _isFilling = true;
    UpdateBlocker();

    // nobody waits longer than for four stages, however long he hasn't looked
    const auto toFill = std::ranges::count_if(_model->Leagues, [this](auto& stage) {
        return stage.MaxPoints > _model->LastSeenPoints && stage.MinPoints < _model->Points;
    });
    const float timeFactor = std::min(1.f, 4.f / static_cast<float>(std::max<std::ptrdiff_t>(toFill, 1)));
    while (auto* cell = _scroll->GetItemsRectIfVisible(stageIndex))
    {
        const auto gift = cell->Node().FindComponent<LeagueGiftView>();
        co_await gift->PlayFillAnimation(_model->Points, _model->LastSeenPoints, timeFactor);

        const auto filled = gift->Setting();
        _model->RegisterStage(stageIndex, filled);
        if (filled.MaxPoints > _model->Points || ++stageIndex == _model->Leagues.Count())
            break;
        co_await ScrollToIndex(stageIndex, timeFactor);
    }
    _model->SetupFirstReadyToOpenStageIndex();
    _isFilling = false;
    UpdateBlocker();
}

void MetaLeaguePresenter::CancelAnimation()
{
    _animation.Stop();
    _isFilling = false;
    if (!_scroll) // the scene ends
        return;
    _scroll->StopMovement();
    KillScrollTween();
    UpdateBlocker();
}

void MetaLeaguePresenter::UpdateBlocker()
{
    ShowPart(_fullScreenBlocker, _isFilling || (_model && _model->IsInputBlocked.Value()));
}

// -- scrolling

Tween MetaLeaguePresenter::ScrollToIndex(int index, float timeFactor)
{
    KillScrollTween();
    auto leave = [scroll = _scroll, index](float way) { scroll->ScrollBy(scroll->WayToCenter(index) - way); };
    return TweenTo([scroll = _scroll, index] { return scroll->WayToCenter(index); }, leave, 0.f, 0.5f * timeFactor)
        .SetTarget(_scroll);
}

void MetaLeaguePresenter::KillScrollTween() { KillTweens(*_scroll); }

void MetaLeaguePresenter::ScrollToStage(int index)
{
    _scroll->StopMovement();
    if (index >= 0)
        ScrollToIndex(index);
}

void MetaLeaguePresenter::ChangeScrollButtonsState()
{
    if (!_model)
        return;
    ChangeScrollButtonState(_model->CurrentStageIndex, *_buttonScrollAnchor);
    ChangeScrollButtonState(_model->FirstReadyToOpenStageIndex, *_buttonScrollReward);
}

void MetaLeaguePresenter::ChangeScrollButtonState(int index, ButtonScrollReward& button) const
{
    using enum ButtonScrollState;
    const int direction = _isScrollButtonHidden ? 0 : _scroll->GetDirectionIfInvisible(index);
    button.ChangeState(direction < 0 ? Left : direction > 0 ? Right : Hidden, false);
}

void MetaLeaguePresenter::HideScrollButtons()
{
    _isScrollButtonHidden = true;
    _buttonScrollAnchor->ChangeState(ButtonScrollState::Hidden, true);
    _buttonScrollReward->ChangeState(ButtonScrollState::Hidden, true);
}

void MetaLeaguePresenter::Describe(TypeBuilder<MetaLeaguePresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_fullScreenBlocker), FIELD(_buttonScrollReward, .Required = true),
                                 FIELD(_buttonScrollAnchor, .Required = true), FIELD(_scroll, .Required = true),
                                 FIELD(_leagueGiftBlueprint, .Required = true)});
}

}
