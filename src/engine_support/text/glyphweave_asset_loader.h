#pragma once

#include "engine/assets/pending_load.h"

#include <string_view>

namespace Lib::Engine::UI::Glyphweave
{

// Installs the text settings, adds the fonts of the current language to their fallback fonts, and registers what texts
// may name. It starts when it is made; a language that is chosen later gets no fonts.
class GlyphweaveAssetLoader
{
public:
    static constexpr std::string_view SETTINGS_ASSET_NAME = "GWV Asset Settings";
    static constexpr std::string_view PRELOADED_ASSETS_LABEL = "GWV Preloaded";

    GlyphweaveAssetLoader();

    // Done when all is registered. It keeps the fonts loaded.
    const PendingLoad<>& OperationHandle() const { return _operationHandle; }

private:
    PendingLoad<> _operationHandle;
};

}
