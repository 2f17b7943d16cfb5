#include "ui/navigation/go_back_targets.h"

#include "engine/loop/application.h"
#include "engine_support/localization/localization_manager.h"
#include "ui/animated/animated_showing.h"
#include "ui/i_ui_host.h"
#include "ui/modals/i_modal_setting.h"
#include "ui/navigation/go_back_event_trigger.h"

namespace Lib::Engine::UI::Navigation
{

using Localization::LocalizationManager;

void AGoBackEventTarget::OnEnabled() { _registerDisposable = GoBackEventTrigger::Instance().Register(_uiLayer, *this); }

void AGoBackEventTarget::OnDisabled()
{
    if (auto registration = std::exchange(_registerDisposable, nullptr))
        registration->Dispose();
}

bool AGoBackEventTarget::IsLeaving() const
{
    auto showing = Node().FindComponentAbove<AnimatedElements::AnimatedShowing>();
    return showing && !showing->IsShown();
}

void AGoBackEventTarget::Describe(TypeBuilder<AGoBackEventTarget>& type)
{
    type.Define<SceneBehaviour>({FIELD(_uiLayer)});
}

void GoBackEngineEvent::GoBack(GoBackEventData& eventData)
{
    if (_stopPropagation)
        eventData.StopPropogation();
    if (!IsLeaving())
        _onGoBack.Invoke();
}

void GoBackEngineEvent::Describe(TypeBuilder<GoBackEngineEvent>& type)
{
    type.Define<AGoBackEventTarget>({FIELD(_onGoBack), FIELD(_stopPropagation)});
}

void QuitOnGoBack::GoBack(GoBackEventData& eventData)
{
    eventData.StopPropogation();
    if (_setting || IsLeaving())
        return;

    const auto setting =
        IUiHost::Instance().MakeConfirmation(LocalizationManager::WrapKey("message.popup.important"),
                                             LocalizationManager::WrapKey("message.popup.quit"), &DoQuit);
    _setting = setting;
    // first, so that the question is forgotten also when its showing fails
    ForgetWhenHidden(this, setting->HiddenTask()).Forget();
    setting->Show();
}

Task<> QuitOnGoBack::ForgetWhenHidden(Ref<QuitOnGoBack> self, Task<bool> hidden)
{
    co_await hidden.Ended();
    if (self)
        self->_setting = nullptr;
}

void QuitOnGoBack::DoQuit() { RequestQuit(); }

void QuitOnGoBack::Describe(TypeBuilder<QuitOnGoBack>& type) { type.Define<AGoBackEventTarget>({}); }

}
