#include "engine/render/import/png_importer.h"

#include "engine/assets/content_build.h"
#include "engine/assets/payload_files.h"
#include "engine/assets/register_types.h"
#include "engine/render/png_file.h"
#include "engine/render/register_types.h"
#include "engine/render/texture_payload.h"
#include "engine/scene/register_types.h"

#include <gtest/gtest.h>

using namespace Lib::Engine;

TEST(PngImporter, PremultipliesColoursAndLeavesData)
{
    RegisterAssetTypes(Types());
    RegisterSceneTypes(Types());
    RegisterRenderTypes(Types());
    Types().Seal();
    RegisterPngImporter();

    const auto file = WritePng({1, 2, {200, 100, 50, 128, /* above it */ 9, 8, 7, 0}});
    MemoryFolder source({
        {"Colour.png", file},
        {"Data.png", file},
        {"Data.import", R"({ "IsData": true, "Repeats": true })"},
        {"Cut.png", file.substr(0, file.size() - 20)},
        {"Text.png", "this is no picture"},
    });
    auto build = std::make_shared<MemoryFolder>();
    auto result = BuildContent(source, *build, {.WithBakes = true});
    EXPECT_EQ(result.Faults, (std::vector<std::string>{
                                 "Text.png: expected a readable .png file, found Not a PNG file",
                                 "Cut.png: expected that it can be baked, found read beyond end of data",
                             }));

    SetPayloadFolder(build);
    auto pixelsOf = [](const char* address) { return ReadTexturePayload(ReadPayload(PayloadPath(address)), 1, 2); };
    EXPECT_EQ(pixelsOf("Colour"), (std::vector<Color32>{{100, 50, 25, 128}, {0, 0, 0, 0}}));
    EXPECT_EQ(pixelsOf("Data"), (std::vector<Color32>{{200, 100, 50, 128}, {9, 8, 7, 0}}));
    EXPECT_TRUE(result.Store->Load<Texture>("Data")->Settings().Repeats);
}
