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
        {R"("TextLabel": "{{buy}}")",
         ":TextLabel.text: expected a localized component beside a label with {{buy}}, found none"},
        {R"("Button": {}, "children": [{ "active": false, "Image": { "hits": true } }])", ""},
        {R"("Button": {}, "Image": {})", R"(:Button: expected a graphic with "hits" on its node or below, found none)"},
    };
    for (auto add : {RegisterAssetTypes, RegisterSceneTypes, RegisterDeviceTypes, RegisterRenderTypes, RegisterUiTypes,
                     RegisterEngineSupportTypes})
        add(Types());
    Types().Seal();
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

}
