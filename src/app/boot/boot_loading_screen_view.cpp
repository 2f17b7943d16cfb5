#include "app/boot/boot_loading_screen_view.h"

#include "app/boot/boot_behaviour.h"
#include "app/boot/loading_texts.h"
#include "app/boot/main_loading_stage.h"
#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localization_manager.h"

namespace App::Boot
{

using namespace Lib::Engine;

static bool HasTranslations() { return Lib::Localization::LocalizationManager::Instance().IsReady(); }

void BootLoadingScreenView::OnStarted() { Slider->SetValue(0); }

void BootLoadingScreenView::OnUpdate()
{
    if (HasTranslations() && !std::exchange(_isHeaderTranslated, true))
        HeaderText->SetText(LoadingText());
    ShowProgress();
    if (const auto due = DueMessage(); due != _messageState)
        ShowMessage(due);
}

void BootLoadingScreenView::ShowProgress()
{
    const float scene = Boot->SceneLoadHandle.PercentComplete();
    auto* stage = Boot->BootLoadingStage.get();
    Slider->SetValue(stage ? stage->GetProgress().Add(scene, 0.5f).GetNormalizedWeightedSum() : scene);
    if (stage && stage->ProgressChanged())
        HeaderText->SetText(stage->GetHeaderCaption());
}

BootLoadingScreenView::MessageState BootLoadingScreenView::DueMessage() const
{
    if (Boot->LoadingFailed)
        return MessageState::LoadError;
    if (HasTranslations() && Device::InternetReachability == NetworkReachability::NotReachable)
        return MessageState::NetworkUnavailable;
    return MessageState::Hidden;
}

void BootLoadingScreenView::ShowMessage(MessageState state)
{
    _messageState = state;
    const bool isError = state == MessageState::LoadError;
    Slider->Node().SetActive(!isError);
    HeaderText->Node().SetActive(!isError);
    MessagePopupGo->SetActive(state != MessageState::Hidden);
    MessagePopupText->SetText(state == MessageState::Hidden ? ""
                              : isError                     ? ErrorText()
                                        : TranslateOr("message.popup.no_network.text", "No internet connection."));
}

// Only a failed download has a better word for it.
std::string BootLoadingScreenView::ErrorText() const
{
    const auto* stage = FindMainStage();
    return stage && stage->Params().IsError ? stage->GetHeaderCaption() : LoadingErrorText();
}

const MainLoadingStage* BootLoadingScreenView::FindMainStage() const
{
    return dynamic_cast<const MainLoadingStage*>(Boot->BootLoadingStage.get());
}

void BootLoadingScreenView::Describe(TypeBuilder<BootLoadingScreenView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(Slider, .Required = true),
        FIELD(HeaderText, .Required = true),
        FIELD(Boot, .Required = true),
        FIELD(MessagePopupGo, .Required = true),
        FIELD(MessagePopupText, .Required = true),
        FIELD(DownloadNotificationTextKey),
        FIELD(MaxDownloadNotificationDelay),
    });
}

}
