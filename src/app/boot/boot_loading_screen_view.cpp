#include "app/boot/boot_loading_screen_view.h"

#include "app/boot/boot_behaviour.h"
#include "app/boot/loading_texts.h"
#include "app/boot/main_loading_stage.h"
#include "app/notifications/notification_manager.h"
#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/text_label.h"
#include "engine_support/downloads/native_download_content_pack_provider.h"
#include "engine_support/localization/localization_manager.h"
#include "ui/modals/loading_screen_view.h"

namespace App::Boot
{

using namespace Lib::Engine;
using Notifications::NotificationGroupEnum;

static bool HasTranslations() { return Lib::Localization::LocalizationManager::Instance().IsReady(); }

void BootLoadingScreenView::OnStarted() { Slider->SetValue(0); }

void BootLoadingScreenView::OnUpdate()
{
    if (HasTranslations() && !std::exchange(_isHeaderTranslated, true))
        HeaderText->SetCaption(LoadingText());
    ShowProgress();
    if (const auto due = DueMessage(); due != _messageState)
        ShowMessage(due);
}

void BootLoadingScreenView::ShowProgress()
{
    const float scene = Boot->SceneLoadHandle.PercentComplete();
    auto* stage = Boot->BootLoadingStage.get();
    // It never runs back: the stages before the main one, which are over in a moment, have no part in it, and a load
    // that finds more to do keeps what was shown.
    if (FindMainStage())
        Slider->SetValue(std::max(Slider->Value(), stage->GetProgress().Add(scene, 0.5f).GetNormalizedWeightedSum()));
    if (stage && stage->ProgressChanged())
        HeaderText->SetCaption(stage->GetHeaderCaption());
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
    MessagePopupText->SetCaption(state == MessageState::Hidden ? ""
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

void BootLoadingScreenView::OnPaused(bool isPaused)
{
    if (!_notifications)
        _notifications = Notifications::NotificationQueueFactory::Create();

    if (isPaused)
    {
        EnqueueDownloadNotification();
        _notifications->ScheduleAll();
        return;
    }
    _notifications->RemoveByGroup(NotificationGroupEnum::DataDownloaded);
    _notifications->StopAll();
}

// Only a download of the system goes on without the game.
void BootLoadingScreenView::EnqueueDownloadNotification()
{
    const auto* stage = FindMainStage();
    if (!stage || !stage->Params().IsSomethingLeftToDownload() ||
        Assets::ResourceProviders::NativeDownloadContentPackResource::NumBackgroundDownloads <= 0)
        return;

    double delay = MaxDownloadNotificationDelay;
    if (const double estimate = stage->Params().DownloadEstimateSeconds(); estimate > 0)
        delay = std::min(estimate * DOWNLOAD_DELAY_MULT, delay);
    _notifications->Enqueue(NotificationGroupEnum::DataDownloaded, Notifications::NotificationManager::TITLE,
                            TranslateOr(DownloadNotificationTextKey, ""),
                            DateTime::Now() + TimeSpan::FromSeconds(delay));
}

void BootLoadingScreenView::OnDestroyed()
{
    UI::ModalWindows::LoadingScreenView::GoOnFrom(Slider->Value());
    if (const auto notifications = std::move(_notifications))
    {
        notifications->RemoveByGroup(NotificationGroupEnum::DataDownloaded);
        notifications->Dispose();
    }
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
