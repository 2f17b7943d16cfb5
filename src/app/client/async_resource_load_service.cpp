#include "app/client/async_resource_load_service.h"

#include "app/boot/loading_texts.h"
#include "app/views/confirmation_popup.h"
#include "core/bus/message_pub_sub.h"
#include "core/logging/debug_logger.h"
#include "engine/assets/catalogue.h"
#include "engine/loop/guard.h"
#include "engine_support/localization/localization_manager.h"

#include <cmath>

namespace App::Client
{

using namespace Lib::Engine;
using namespace Lib::Scene;
using Lib::Localization::LocalizationManager;

namespace
{

struct LoadProgress
{
    float PercentComplete;
    Lib::Engine::DownloadStatus DownloadStatus;

    static LoadProgress Of(const PendingLoad<>& load) { return {load.PercentComplete(), load.GetDownloadStatus()}; }

    bool operator==(const LoadProgress& other) const
    {
        return std::abs(PercentComplete - other.PercentComplete) < 0.01f && DownloadStatus == other.DownloadStatus;
    }
};

}

AsyncResourceLoadService::AsyncResourceLoadService()
{
    auto& bus = Lib::Basis::MessagePubSub::Instance();
    AddTo(bus.Subscribe<SceneResolveStartedMessage>({this, &AsyncResourceLoadService::OnResolveStarted}),
          _unsubscriber);
    AddTo(bus.Subscribe<SceneResolvedMessage>({this, &AsyncResourceLoadService::OnResolved}), _unsubscriber);
    StartDownload();
}

void AsyncResourceLoadService::Dispose()
{
    StopReceiving();
    _unsubscriber.UnsubscribeAll();
    ReleaseDownload();
}

void AsyncResourceLoadService::StartDownload()
{
    ReleaseDownload();
    _state->BattleLoadHandle = Catalogue::Download(BATTLE_LABEL);
    _tracking = StartFiber(_fibers, Track(_state->BattleLoadHandle));
}

void AsyncResourceLoadService::ReleaseDownload()
{
    _tracking.Stop();
    if (const auto download = std::exchange(_state->BattleLoadHandle, {}); download.IsValid())
        download.Release();
}

Fiber AsyncResourceLoadService::Track(PendingLoad<> download)
{
    for (auto last = LoadProgress::Of(download); !download.IsDone();)
    {
        if (const auto now = LoadProgress::Of(download); now != last)
        {
            last = now;
            Guard(nullptr, [&] { _state.Fire(); });
        }
        co_await NextFrame();
    }

    if (!download.HasSucceeded())
    {
        Logging::DebugLogger::LogError("AsyncResourceLoadService", Format("Download failed: {0}", BATTLE_LABEL));
        _isRetryDue = true;
        OfferRetryIfDue();
    }
    _state.Fire();
}

void AsyncResourceLoadService::OnResolved(const SceneResolvedMessage&)
{
    _isSceneLoaded = true;
    OfferRetryIfDue();
}

void AsyncResourceLoadService::OfferRetryIfDue()
{
    if (!_isSceneLoaded || !std::exchange(_isRetryDue, false))
        return;

    const auto popup = std::make_shared<Shared::Views::ConfirmationPopupSetting>();
    popup->Title = LocalizationManager::WrapKey("message.popup.download.title");
    popup->Text = LocalizationManager::WrapKey(Boot::IsStorageFull() ? Boot::StorageFullKey
                                                                     : "message.popup.download_failed.text");
    popup->ConfirmLabel = LocalizationManager::WrapKey("message.popup.retry");
    popup->ConfirmAction = {this, &AsyncResourceLoadService::StartDownload};
    popup->HideCloseButton = true;
    popup->SetHideCancelButton(true);
    popup->Show();
}

}
