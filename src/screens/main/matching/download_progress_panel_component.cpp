#include "screens/main/matching/download_progress_panel_component.h"

#include "app/client/client_app.h"
#include "app/views/confirmation_popup.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine_support/scene/scene_behaviour_extensions.h"
#include "ui/animated/animated_showing.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using Shared::States::AsyncResourceState;

PendingLoad<> DownloadProgressPanelComponent::BattleLoadHandle()
{
    return ClientApp::Instance().GetStateProperty<AsyncResourceState>().Value()->BattleLoadHandle;
}

void DownloadProgressPanelComponent::OnEnabled()
{
    SubscribeAndFireWith(ClientApp::Instance().GetStateProperty<AsyncResourceState>(),
                         {this, &DownloadProgressPanelComponent::UpdateState}, _unsubscribeOnDisable);
}

void DownloadProgressPanelComponent::UpdateState(const std::shared_ptr<AsyncResourceState>& state)
{
    AbortFiber(_hideFiber);
    auto& download = state->BattleLoadHandle;
    if (!download.IsValid())
    {
        _panelShowing->SetIsShown(false);
        return Complete();
    }

    // What was there before this screen is no news, and the next battle needn't wait for it.
    const bool isDone = download.HasSucceeded();
    if (isDone && !_wasSeenRunning)
    {
        _panelShowing->SetIsShown(false);
        return Complete();
    }

    _wasInProgress = _wasSeenRunning = true;
    _panelShowing->AnimateIsShown(true);
    _isDoneRef.Init(isDone);
    _percentCompletedRef.Init(download.GetDownloadStatus().Fraction() * 100);
    if (isDone)
        _hideFiber = StartFiber(*this, HideAfterDelay(0.5));
}

Fiber DownloadProgressPanelComponent::HideAfterDelay(double delay)
{
    co_await Seconds(delay);
    co_await Stepped(_panelShowing->AnimateIsShown(false));
    Complete();
}

void DownloadProgressPanelComponent::Complete()
{
    _wasInProgress = _wasSeenRunning = false;
    OnDownloadComplete.Raise();
}

void DownloadProgressPanelComponent::ShowDownloadingPopup()
{
    const auto popup = std::make_shared<Shared::Views::MessagePopupSetting>();
    popup->Title = "{{message.popup.download.title}}";
    popup->Text = "{{message.popup.battle_content_downloading.text}}";
    popup->FocusObject = &Node();
    popup->Show();
}

void DownloadProgressPanelComponent::Describe(TypeBuilder<DownloadProgressPanelComponent>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_panelShowing, .Required = true), FIELD(_isDoneRef), FIELD(_percentCompletedRef)});
}

}
