#pragma once

#include "engine/assets/asset_ticket.h"
#include "engine/device/system_language.h"
#include "engine/ui/text/text_settings.h"

#include <vector>

namespace Lib::Engine::UI::Glyphweave
{

// The text settings of a start, and the fonts that each language adds to their fallback fonts.
class GlyphweaveAssetSettings : public Asset
{
public:
    struct LanguageSettings
    {
        SystemLanguage Language{};
        std::vector<AssetTicketOf<Font>> FontAssetRefs;

        static void Describe(TypeBuilder<LanguageSettings>& type);
    };

    Ref<TextSettings> GWVSettings; // a copy of them is installed
    std::vector<LanguageSettings> LangSettings;

    static TextSettings* CurrentSettings() { return TextSettings::Installed(); }

    static void Describe(TypeBuilder<GlyphweaveAssetSettings>& type);
};

}
