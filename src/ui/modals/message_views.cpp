#include "ui/modals/message_views.h"

#include "config/app_settings/build_values.h"
#include "engine/device/device.h"
#include "engine/ui/controls/button.h"
#include "engine_support/localization/localized_component_extension.h"

namespace Lib::Engine::UI::ModalWindows
{

using App::Settings::BuildValues;

Task<> SimpleModalView::Tell(std::shared_ptr<ServerNotFoundSetting> message, Delegate<void()> closed)
{
    message->Show();
    co_await message->HiddenTask();
    closed();
}

void SimpleModalView::Show(std::shared_ptr<ServerNotFoundSetting> setting)
{
    _setting = std::move(setting);
    Localization::SetLocalizedKey(*_text, _setting->TextKey);
    FadeIn(_fadingAnimationSpeed, {this, &SimpleModalView::OnFadedIn});
}

void SimpleModalView::Hide()
{
    FadeOut(_fadingAnimationSpeed, [setting = _setting] { Deref(setting).HideWithoutDelay(); }).Forget();
}

void SimpleModalView::Describe(TypeBuilder<SimpleModalView>& type)
{
    type.Define<AFadingView>(
        {FIELD(_text, .Required = true), FIELD(_exitButtons, .Required = true), FIELD(_fadingAnimationSpeed)});
}

void InformPopupModalView::Show(std::shared_ptr<InformPopupModalSetting> setting)
{
    _setting = std::move(setting);
    Localization::SetLocalizedKey(*_text, _setting->TextKey());
    FadeIn(_fadingAnimationSpeed, {this, &InformPopupModalView::OnFadedIn});
}

void InformPopupModalView::Describe(TypeBuilder<InformPopupModalView>& type)
{
    type.Define<AFadingView>(
        {FIELD(_text, .Required = true), FIELD(_exitButtons, .Required = true), FIELD(_fadingAnimationSpeed)});
    type.Operations({OPERATION(ThrowClose)});
}

void LegalPopupModalView::Show(std::shared_ptr<LegalPopupModalSetting> setting)
{
    _setting = std::move(setting);
    _policyButton->SetActive(*BuildValues::PrivacyPage != 0);
    FadeIn(_fadingAnimationSpeed);
}

void LegalPopupModalView::GoToUrl() { Device::OpenAddress(BuildValues::PrivacyPage); }

void LegalPopupModalView::Describe(TypeBuilder<LegalPopupModalView>& type)
{
    type.Define<AFadingView>({FIELD(_policyButton, .Required = true), FIELD(_fadingAnimationSpeed)});
    type.Operations({OPERATION(ThrowClose), OPERATION(GoToUrl)});
}

void CounterPopupModalView::CountEvent(int time)
{
    Localization::SetLocalizedText(*_text, COUNT_TEXT_FORMAT_KEY,
                                   Localization::NamedParameters{{"[SECONDS]", std::to_string(time)}});
}

void CounterPopupModalView::EndEvent()
{
    if (_setting)
        _setting->Hide();
}

void CounterPopupModalView::Describe(TypeBuilder<CounterPopupModalView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_text, .Required = true)});
    type.Operations({OPERATION(CountEvent), OPERATION(EndEvent)});
}

}
