#include "battle/foundation/audio/audio_checks.h"

#include "battle/foundation/audio/audio_data.h"
#include "engine/assets/content_build.h"
#include "engine/assets/importer.h"
#include "engine/assets/payload_files.h"
#include "engine/audio/audio_importers.h"
#include "tests/support/preload.h"

#include <gtest/gtest.h>

namespace App::Client::Battle::Audio
{

using namespace Lib::Engine;

static MemoryFolder SoundsOf(const std::string& entries)
{
    return MemoryFolder(
        {{"Clip.asset", R"({ "$type": "AudioClip" })"},
         {"Tap.asset", R"({ "$type": "AudioKey" })"},
         {"Database.asset", R"({ "$type": "AudioDatabase", "_audioCategories": [{ "_name": "All", "AudioDatas": { )" +
                                entries + " } }] }"}});
}

TEST(AudioChecks, RefuseWhatWouldBeSilent)
{
    Preload::AddTypes<>();
    AddAudioChecks();
    const struct
    {
        const char* Entries;
        std::vector<std::string> Faults;
    } cases[] = {
        {R"("Tap": { "_audioClip": "Clip" })", {}},
        {"", {"Tap.asset: expected its data in the audio database, found none"}},
        {R"("Tap": {})", {"Database.asset: _audioCategories: expected a clip for Tap, found none"}},
        {R"("Tap": { "_isSingleClip": false, "_audioClip": "Clip" })",
         {"Database.asset: _audioCategories: expected a clip for Tap, found none"}},
    };
    for (auto& c : cases)
    {
        auto source = SoundsOf(c.Entries);
        MemoryFolder build;
        EXPECT_EQ(BuildContent(source, build).Faults, c.Faults) << c.Entries;
    }
}

// The place decides what each ear gets.
TEST(AudioChecks, SoundsWithAPlaceBecomeMono)
{
    Preload::AddTypes<>();
    AddAudioChecks();
    Importers::Add({".pair", "", [](SourceFile& source) {
                        GiveClip(source, source.Address(), 2,
                                 [](Bake&) { return AudioSamples{2, {100, 300, -50, 50}}; });
                    }});
    const std::vector<std::int16_t> stereo{100, 300, -50, 50}, mono{200, 0};
    for (const bool is3d : {false, true})
    {
        auto source =
            SoundsOf(std::string(R"("Tap": { "_audioClip": "Step", "_is3d": )") + (is3d ? "true }" : "false }"));
        source.Files["Step.pair"] = "";
        MemoryFolder build;
        ASSERT_EQ(BuildContent(source, build, {.WithBakes = true}).Faults, std::vector<std::string>());
        const auto samples = AudioSamples::FromBytes(UnpackPayload(build.Read(PayloadPath("Step"))));
        EXPECT_EQ(samples.Values, is3d ? mono : stereo);
    }
}

}
