#include "app/boot/loading_texts.h"

#include "engine_support/localization/localization_manager.h"
#include "telemetry/client/device_info.h"

namespace App::Boot
{

std::string TranslateOr(std::string_view key, std::string_view fallback)
{
    const auto& texts = Lib::Localization::LocalizationManager::Instance();
    return texts.IsReady() ? texts.LocalizeKey(key, fallback, true) : std::string(fallback);
}

std::string LoadingText() { return TranslateOr("loading.loading", "Loading..."); }
std::string LoadingErrorText() { return TranslateOr("loading.error", "Loading failed. Please restart the app."); }

bool IsStorageFull()
{
    constexpr int contentMb = 64; // all packs together
    const auto storage = Statistics::Client::DeviceInfo::Storage();
    return storage.TotalMb > 0 && storage.FreeMb < contentMb;
}

}
