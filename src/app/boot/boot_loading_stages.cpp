#include "app/boot/boot_loading_stages.h"

#include "app/boot/loading_texts.h"
#include "engine/assets/catalogue.h"
#include "engine_support/localization/localization_manager.h"

namespace App::Boot
{

using namespace Lib::Engine;
using namespace Lib::Localization;

static PendingLoad<> LoadLocalization()
{
    const auto load = Catalogue::Load<LocalizationConfig>("LocalizationConfig");
    load.OnCompleted([](PendingLoad<LocalizationConfig> finished) {
        if (auto* config = finished.Result())
            LocalizationManager::Instance().SetConfig(*config);
    });
    return load;
}

LocalizationLoadingStage::LocalizationLoadingStage() : ASingleLoadStage(LoadLocalization()) {}

GlyphweaveLoadingStage::GlyphweaveLoadingStage()
    : ASingleLoadStage(UI::Glyphweave::GlyphweaveAssetLoader().OperationHandle())
{}

std::string GlyphweaveLoadingStage::GetHeaderCaption() const { return LoadingText(); }

}
