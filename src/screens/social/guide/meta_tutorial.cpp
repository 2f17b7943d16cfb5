#include "screens/social/guide/meta_tutorial.h"

#include "app/client/client_app.h"
#include "app/meta/meta_routes.h"
#include "app/meta/meta_tutorial_flag.h"
#include "app/settings_menu/settings_menu_modal_view.h"
#include "app/views/confirmation_popup.h"
#include "client/battle/hud/tutorial/tutorial_messages.h"
#include "config/game_config/game_config.h"
#include "core/bus/app_messages.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/ui/controls/button.h"
#include "meta/states/inventory_state.h"
#include "meta/states/league_state.h"
#include "meta/states/matching_info_state.h"
#include "screens/main/matching/download_progress_panel_component.h"
#include "screens/main/view_utils.h"
#include "screens/meta_access.h"
#include "screens/social/guide/tutorial_waits.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "ui/modals/base_modal_setting.h"
#include "ui/modals/message_views.h"
#include "ui/navigation/go_back_event_trigger.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using namespace UI::ModalWindows;
using namespace UI::Navigation;
using Mechanic::Profile::Model::TutorialScriptState;
using InterruptReason = Statistics::Client::Events::Meta::MetaTutorialInterrupt::InterruptReason;

const PopupTypes& MetaTutorial::AllowedPopupTypes()
{
    static const PopupTypes types = {
        &typeid(InformPopupModalView::NetworkReachabilitySetting),
        &typeid(InformPopupModalView::ReconnectingSetting),
        &typeid(CounterPopupModalView::CounterPopupModal),
        &typeid(Shared::Views::MessagePopupSetting),
        &typeid(Shared::Views::ConfirmationPopupSetting),
        &typeid(Mechanic::Settings::View::SettingsMenuModalView::Setting),
    };
    return types;
}

MetaTutorial::TargetMissingError::TargetMissingError(const std::string& targetName)
    : InvalidOperationError(Format("There is no \"{0}\" to point at.", targetName))
{}

MetaTutorial::PanelShift::PanelShift(MetaTutorial& tutorial, int offsetX, int offsetY)
    : _tutorial(tutorial),
      _offsetX(offsetX),
      _offsetY(offsetY)
{
    _tutorial.ShiftPanelOffset(offsetX, offsetY);
}

static auto& PrivateData() { return MetaFacade::Current().PrivateMetaDataHolder(); }

static TutorialState* FindTutorialState()
{
    const auto data = PrivateData().MetaData().Value();
    return data ? &data->TutorialState : nullptr;
}

void MetaTutorial::OnCreated()
{
    _focus = Node().FindComponent<TutorialFocus>();
    HideAll();
    _finishButton->OnClick().Add({this, &MetaTutorial::OnFinishButton});
    SetFinishButtonState(false);
}

void MetaTutorial::OnEnabled()
{
    _runningScript.reset();
    FollowState<States::MatchingInfoState>({this, &MetaTutorial::OnMatchingState}, _unsubscriber);
    HearMessage<AppClosedStatusMessage>({this, &MetaTutorial::OnAppClosed}, _unsubscriber);
    _goBackRegistration = GoBackEventTrigger::Instance().Register(UILayerEnum::Tutorial, *this);
    _scriptRoutine = StartFiber(*this, RunReadyScript());
}

void MetaTutorial::OnDisabled()
{
    ClearFocus();
    HideAll();
    _unsubscriber.UnsubscribeAll();
    std::exchange(_goBackRegistration, nullptr)->Dispose();
}

// -- which script runs

// the last: of the overall ladder and at least one class
static bool IsServerStateKnown()
{
    return MetaFacade::Current().IsReady().Value() && StateOf<States::InventoryState>().Value()->Inventory &&
           FindTutorialState() && StateOf<States::LeagueState>().Value()->PlayerClassToState.Count() >= 2;
}

Fiber MetaTutorial::RunReadyScript()
{
    co_await Until([] {
        return ViewUtils::IsCurrentRoute<Routes::MetaMainRoute>() && IsServerStateKnown() && !ViewUtils::MayLeadOn();
    });
    _scripts = GetEnabledTutorials(*CurrentConfig().MetaTutorialConfig);
    if (auto* script = GetReadyScript())
        co_await RunScript(*script);
}

ABaseScript* MetaTutorial::GetReadyScript()
{
    const auto& state = *FindTutorialState();
    // what a script led to may have been done without it
    for (auto& script : _scripts)
        if (state.GetState(script->Id()) == TutorialScriptState::Started && !script->CanBeStarted(state))
            SetScriptState(script->Id(), TutorialScriptState::Completed);
    const auto ready = std::ranges::find_if(_scripts, [&](auto& script) { return script->CanBeStarted(state); });
    return ready != _scripts.end() ? ready->get() : nullptr;
}

Fiber MetaTutorial::RunScript(ABaseScript& script)
{
    _runningScript = script.Id();
    SetScriptState(_runningScript, TutorialScriptState::Started);
    {
        const auto restriction = RestrictPopups();
        co_await script.Run(*this);
    }
    SetScriptState(_runningScript, TutorialScriptState::Completed);
    // a battle may begin before the delayed write does
    PrivateData().SendCurrentData();
}

std::shared_ptr<void> MetaTutorial::RestrictPopups()
{
    struct Restriction
    {
        PopupRestricter Restricter{AllowedPopupTypes()};
        ~Restriction() { Restricter.Dispose(); }
    };
    auto restriction = _popupRestriction.lock();
    if (!restriction)
        _popupRestriction = restriction = std::make_shared<Restriction>();
    return restriction;
}

void MetaTutorial::SetScriptState(std::optional<TutorialScript> script, TutorialScriptState state)
{
    PrivateData().UpdateMetaData([=](auto& data) { data.TutorialState.SetScriptState(script, state); });
}

// -- how it ends early

void MetaTutorial::OnMatchingState(const std::shared_ptr<States::MatchingInfoState>& state)
{
    using Mechanic::Matching::Model::MatchingState;
    if (state->State != MatchingState::NoAvailableServers || !_runningScript)
        return;
    InterruptTutorialScripts();
    SetFinishButtonState(true);
    SetFocusAndText(Targets::Finish, "main_screen.matching.error.no_available", true, true);
    _waitingRoutine = StartFiber(*this, KeepLastText());
    ClientApp::Instance().ClientStatistics().MetaTutorialInterrupt(Format("{0}", *_runningScript),
                                                                   InterruptReason::NoBattleServer);
}

void MetaTutorial::OnAppClosed(const AppClosedStatusMessage& message)
{
    if (message.IsApplicationClosed())
        Cancel();
}

void MetaTutorial::Cancel()
{
    if (!_runningScript)
        return;
    ClientApp::Instance().ClientStatistics().MetaTutorialInterrupt(Format("{0}", *_runningScript),
                                                                   InterruptReason::AppQuit);
    InterruptTutorialScripts();
}

void MetaTutorial::InterruptTutorialScripts()
{
    _scriptRoutine.Stop();
    _waitingRoutine.Stop();
    ClearFocus();
    HideAll();

    SetScriptState(_runningScript, TutorialScriptState::Interrupted);
    for (auto& script : _scripts)
    {
        const auto state = FindTutorialState()->GetState(script->Id());
        if (state == TutorialScriptState::Inited || state == TutorialScriptState::None)
            SetScriptState(script->Id(), TutorialScriptState::Cancelled);
    }
    PrivateData().SendCurrentData();
    IS_TUTORIAL_FINISHED.SetValue(true);
}

void MetaTutorial::OnFinishButton()
{
    ClearFocus();
    HideAll();
    IS_TUTORIAL_FINISHED.SetValue(true);
}

void MetaTutorial::GoBack(GoBackEventData& eventData)
{
    if (!_scriptRoutine.IsRunning() || !_focus->IsBlocking())
        return;
    auto* window = dynamic_cast<AModalSetting*>(ModalManager::Instance().ActiveSetting().get());
    if (!window || !window->HideOnGoBack())
        eventData.StopPropogation();
}

// -- what the scripts do

void MetaTutorial::SetFocusAndText(std::string_view objName, std::string_view tutorialTextKey, bool isDarkened,
                                   bool isPointerEnabled)
{
    _text->SetText(tutorialTextKey);
    _focus->SetDarkened(isDarkened);
    _focus->SetTarget(std::string(objName));
    _focus->SetPointerEnabled(isPointerEnabled);
}

void MetaTutorial::HideText() { _text->Hide(); }

void MetaTutorial::HideAll()
{
    HideText();
    _focus->HideBlockingPanel();
}

void MetaTutorial::ShiftPanelOffset(int offsetX, int offsetY) { _text->ShiftPosition(offsetX, offsetY); }

void MetaTutorial::SetFinishButtonState(bool isShown) { ShowPart(_finishButton, isShown); }

void MetaTutorial::ShowWaitingText()
{
    SetFocusAndText(Targets::Queue, "meta_tutorial.battle.wait_for_battle.dialog", true, false);
    _waitingRoutine = StartFiber(*this, KeepWaitingText());
}

Fiber MetaTutorial::KeepWaitingText()
{
    const auto restriction = RestrictPopups();
    const double latest = Clock::Now() + LONGEST_WAIT;
    co_await Until([&] { return _focus->HoldsTarget() || Clock::Now() > latest; });
    co_await Until([this] { return !_focus->HoldsTarget(); });
    ClearFocus();
    HideAll();
}

Fiber MetaTutorial::KeepLastText()
{
    const auto restriction = RestrictPopups();
    co_await Until([this] { return !_focus->Target(); });
}

Fiber MetaTutorial::FocusAndWaitClick(std::string targetName, std::string tutorialTextKey, bool isDarkened,
                                      bool isPointerEnabled)
{
    WaitForTutorialTargetClicked click(targetName);
    while (!click.IsOver())
    {
        SetFocusAndText(targetName, tutorialTextKey, isDarkened, isPointerEnabled);
        co_await AwaitWhileAlive(click);
        ClearFocus();
        if (!click.IsOver())
            co_await LetGoUntilAlive(click);
    }
}

Fiber MetaTutorial::AwaitActivation(std::string targetName)
{
    WaitForTutorialTargetActivates activation(targetName);
    co_await Await(activation);
}

Fiber MetaTutorial::AwaitReady(std::string targetName)
{
    WaitForTutorialTargetReady readiness(targetName);
    co_await Await(readiness);
}

Fiber MetaTutorial::Await(AWaitForTutorialTarget& wait)
{
    const double latest = Clock::Now() + LONGEST_WAIT;
    while (!wait.IsOver())
    {
        co_await NextFrame();
        if (Clock::Now() > latest)
            throw TargetMissingError(wait.TargetName());
    }
}

// A player may look at the lifted target for as long as he likes, if he can press it.
Fiber MetaTutorial::AwaitWhileAlive(AWaitForTutorialTarget& click)
{
    double lastTarget = Clock::Now(), lastAlive = lastTarget;
    while (!click.IsOver() && Clock::Now() <= lastAlive + LONGEST_DEAD_BUTTON)
    {
        co_await NextFrame();
        if (_focus->HoldsTarget())
            lastTarget = Clock::Now();
        if (!_focus->HoldsDeadButton())
            lastAlive = Clock::Now();
        if (Clock::Now() > lastTarget + LONGEST_WAIT)
            throw TargetMissingError(click.TargetName());
    }
}

// Meanwhile he may go where he likes.
Fiber MetaTutorial::LetGoUntilAlive(AWaitForTutorialTarget& click)
{
    const bool hadText = _text->IsShown();
    HideAll();
    if (!DownloadProgressPanelComponent::BattleLoadHandle().IsDone())
        _text->SetText("message.popup.battle_content_downloading.text");
    for (bool isAlive = false; !isAlive && !click.IsOver();)
    {
        co_await Seconds(0.5);
        const auto target = TutorialFocus::FindTarget(click.TargetName());
        const auto button = target ? target->OwnButton() : nullptr;
        isAlive = button && button->TakesInput();
    }
    hadText ? _text->Show() : _text->Hide();
}

void MetaTutorial::Describe(TypeBuilder<MetaTutorial>& type)
{
    type.Define<SceneBehaviour>({FIELD(_text, .Required = true), FIELD(_finishButton, .Required = true)});
    type.Needs<TutorialFocus>();
}

}
