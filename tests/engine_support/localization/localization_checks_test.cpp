#include "engine/assets/content_build.h"
#include "engine/assets/register_types.h"
#include "engine/device/register_types.h"
#include "engine/render/register_types.h"
#include "engine/scene/node_files.h"
#include "engine/scene/register_types.h"
#include "engine/ui/register_types.h"
#include "engine_support/register_types.h"

#include <gtest/gtest.h>

namespace Lib::Engine
{

static std::string Language(const std::string& name, std::initializer_list<std::string> keys)
{
    std::string rows;
    for (auto& key : keys)
        rows += (rows.empty() ? "" : ", ") + (R"({ "Key": ")" + key + R"(", "Translation": "x" })");
    return R"({ "$type": "LanguageConfig", "Language": ")" + name + R"(", "_csvContentCollection": [":Texts"],
                "$nested": { "Texts": { "$type": "Translation", "Content": [)" +
           rows + "] } } }";
}

static void AddAllTypes()
{
    for (auto add : {RegisterAssetTypes, RegisterSceneTypes, RegisterDeviceTypes, RegisterRenderTypes, RegisterUiTypes,
                     RegisterEngineSupportTypes})
        add(Types());
    Types().Seal();
}

TEST(ScreenContent, KeysAreKnownAndControlsCanBeHit)
{
    const struct
    {
        const char *Members, *Fault;
    } cases[] = {
        {R"("TextLabel": "{{buy}} {{days}}", "LocalizedGlyphweaveComponent": {})", ""},
        {R"("TextLabel": "{{byu}}", "LocalizedGlyphweaveComponent": {})",
         R"(:TextLabel.text: expected a key of the English and Russian texts, found "byu" (the nearest is "buy"))"},
        {R"("LocalizedGlyphweaveComponent": { "TextOrigin": "{{sell}}" })",
         R"(:LocalizedGlyphweaveComponent.TextOrigin: expected a key of the Russian texts, found "sell")"},
        {R"("LocalizedGlyphweaveComponent": { "LocalizationKey": "byu" })",
         R"(:LocalizedGlyphweaveComponent.LocalizationKey: expected a key of the English and Russian texts, found "byu" (the nearest is "buy"))"},
        {R"("TextLabel": "{{buy}}")",
         ":TextLabel.text: expected a localized component beside a label with {{buy}}, found none"},
        {R"("Button": {}, "children": [{ "active": false, "Image": { "hits": true } }])", ""},
        {R"("Button": {}, "Image": {})", R"(:Button: expected a graphic with "hits" on its node or below, found none)"},
    };
    AddAllTypes();
    for (auto& c : cases)
    {
        MemoryFolder build,
            source({
                {"English.asset", Language("English", {"buy", "sell", "days.one", "days.other"})},
                {"Russian.asset", Language("Russian", {"buy", "days.one", "days.few", "days.many", "days.other"})},
                {"Languages.asset",
                 R"({ "$type": "LocalizationConfig", "LanguagesSettings": ["English", "Russian"] })"},
                {"A.blueprint", std::string(R"({ "rect": {}, )") + c.Members + " }"},
            });
        NodeTreeReader trees;
        std::string faults;
        for (auto& fault : BuildContent(source, build, {.Trees = &trees}).Faults)
            faults += fault;
        EXPECT_EQ(faults, *c.Fault ? std::string("A.blueprint: ") + c.Fault : "");
    }
}

TEST(Translations, KeepPlaceholdersAndForms)
{
    AddAllTypes();
    const struct
    {
        const char *Russian, *Fault;
    } cases[] = {
        {R"({ "Key": "pay", "Translation": "[MAX] [MIN]" })", ""},
        {R"({ "Key": "pay", "Translation": "[MIN]" })",
         "pay: expected the placeholders of the English text, [MAX] [MIN], found [MIN]"},
        {R"({ "Key": "days.one", "Translation": "x" }, { "Key": "days.few", "Translation": "[COUNT]" },
            { "Key": "days.other", "Translation": "[COUNT]" })",
         "days.many: expected this form of the text too, found none"},
    };
    for (auto& c : cases)
    {
        MemoryFolder build,
            source({
                {"Texts.asset", R"({ "$type": "Translation", "Content": [{ "Key": "pay", "Translation": "[MIN] [MAX]" },
                    { "Key": "days.one", "Translation": "[COUNT]" }, { "Key": "days.other", "Translation": "[COUNT]" }] })"},
                {"A.asset", std::string(R"({ "$type": "Translation", "Content": [)") + c.Russian + "] }"},
                {"Languages.asset", R"({ "$type": "LocalizationConfig", "LanguagesSettings": [":English", ":Russian"],
                    "_defaultLanguage": ":English", "$nested": {
                    "English": { "$type": "LanguageConfig", "Language": "English", "_csvContentCollection": ["Texts"] },
                    "Russian": { "$type": "LanguageConfig", "Language": "Russian", "_csvContentCollection": ["A"] } } })"},
            });
        std::string faults;
        for (auto& fault : BuildContent(source, build).Faults)
            faults += fault;
        EXPECT_EQ(faults, *c.Fault ? std::string("A.asset: ") + c.Fault : "");
    }
}

}
