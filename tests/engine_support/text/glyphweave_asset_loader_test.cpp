#include "engine_support/text/glyphweave_asset_loader.h"

#include "engine/ui/text/text_registry.h"
#include "engine_support/text/glyphweave_asset_settings.h"
#include "tests/engine_support/localization/spoken_languages.h"
#include "tests/support/game_content_test.h"

namespace Lib::Engine::UI::Glyphweave
{

using FontDelivery = GameContentTest;

TEST_F(FontDelivery, AddsTheFontsOfTheCurrentLanguageOnce)
{
    using Ticket = AssetTicketOf<Font>;
    auto* settings =
        Catalogue::Load<GlyphweaveAssetSettings>(GlyphweaveAssetLoader::SETTINGS_ASSET_NAME).WaitForCompletion();
    ASSERT_TRUE(settings);
    settings->LangSettings.push_back({SystemLanguage::English, {Ticket("Fonts/Title")}});
    settings->LangSettings.push_back(
        {SystemLanguage::Russian, {Ticket(), Ticket("Fonts/Text"), Ticket("Fonts/Fallback")}});

    SpokenLanguages languages;
    languages.Choose(SystemLanguage::Russian);
    const GlyphweaveAssetLoader loader;
    loader.OperationHandle().WaitForCompletion();
    ASSERT_TRUE(loader.OperationHandle().HasSucceeded());

    std::vector<std::string> names;
    for (auto& font : TextSettings::Installed()->FallbackFonts)
        names.push_back(font->Name());
    EXPECT_EQ(names, (std::vector<std::string>{"Fallback", "Text"}));
    EXPECT_TRUE(TextRegistry::FindFont("Title"));
}

}
