#include "battle/foundation/audio/audio_data.h"

#include "battle/foundation/audio/audio_key.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/scenes.h"
#include "tests/support/preload.h"

#include <gtest/gtest.h>

namespace App::Client::Battle::Audio
{

using namespace Lib::Engine;

TEST(AudioData, ClipsAreHeardAsOftenAsTheyWeighAndEqualOnesInTurn)
{
    Preload::AddTypes<>();
    const struct
    {
        const char* Clips;
        double ShareOfA, Repeats;
    } cases[] = {
        {R"({ "AudioClip": "Preloaded/A" }, { "AudioClip": "Preloaded/B" }, { "AudioClip": "Preloaded/C" })", 1.0 / 3,
         0},
        {R"({ "AudioClip": "Preloaded/A", "Weight": 3 }, { "AudioClip": "Preloaded/B" })", 0.75, 0.5},
    };
    for (auto& c : cases)
    {
        std::map<std::string, std::string> files{
            {"Blow.asset", R"({ "$type": "AudioKey" })"},
            {"Sounds.asset",
             R"({ "$type": "AudioDatabase", "_audioCategories": [{ "AudioDatas": { "Preloaded/Blow": {
                 "_isSingleClip": false, "_audioClips": [)" +
                 std::string(c.Clips) + "] } } }] }"}};
        for (auto* clip : {"A", "B", "C"})
            files[std::string(clip) + ".asset"] = R"({ "$type": "AudioClip", "Frames": 4410 })";
        Preload preload(files);
        auto& blow = Preload::Resources().FindAtPath<AudioKey>("Blow")->GetAudioData();
        auto source = MakeNode("Source").AddComponent<AudioSource>();

        constexpr int Blows = 3000;
        int timesA = 0, repeats = 0;
        for (int i = 0; i < Blows; ++i)
        {
            const auto before = source->Clip;
            blow.Play(*source);
            timesA += source->Clip->Name() == "A";
            repeats += source->Clip == before;
        }
        EXPECT_NEAR(double(timesA) / Blows, c.ShareOfA, 0.03) << c.Clips;
        EXPECT_NEAR(double(repeats) / Blows, c.Repeats, 0.03) << c.Clips;
    }
}

}
