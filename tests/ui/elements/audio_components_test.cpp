/*
 * Uses controls that carry a sound component and counts the audio sources that play afterwards.
 * Each case starts a scene with its own control and sound database, checks for silence, uses the
 * control, counts, and checks for silence again once the clip has had time to end. A last scene
 * covers a component without a key.
 */
#include "engine/audio/audio_source.h"
#include "engine/scene/scene_search.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/toggle.h"
#include "tests/ui/ui_test.h"
#include "ui/elements/tap_only_button.h"

#include <algorithm>

namespace Lib::Engine::UI
{

class ControlSounds : public UiTest
{
protected:
    // The database text goes in front of another member, so it must be empty or end with a comma,
    // as the "_audioIsOn" case does.
    static Files FilesWith(const std::string& database)
    {
        return {{"Audio/AudioEffectOneShot.blueprint", R"({ "AudioSource": {} })"},
                {"Clip.asset", R"({ "$type": "AudioClip", "Frames": 4410 })"},
                {"Tick.asset", R"({ "$type": "AudioKey" })"},
                {"Sounds.asset", R"({ "$type": "AudioDatabase", )" + database +
                                     R"( "_audioCategories": [{ "AudioDatas": {
                                         "Preloaded/Tick": { "_audioClip": "Preloaded/Clip" } } }] })"}};
    }

    // Looks at the sources of the whole scene, because the sound plays from a blueprint of its own
    // and not from the control's node.
    static int CountPlaying()
    {
        std::vector<AudioSource*> sources;
        FindAll(sources);
        return int(std::ranges::count_if(sources, &AudioSource::IsPlaying));
    }
};

TEST_F(ControlSounds, FollowEachUse)
{
    AddTypes<>();
    // Sounds is the number that play together right after Use. Silence is expected when the
    // database is switched off, the node is inactive, a toggle goes off, or a slider has no whole
    // steps.
    struct
    {
        std::string Members;
        std::function<void(SceneNode&)> Use;
        int Sounds;
        std::string Database = "";
    } cases[] = {
        {R"("Button": {}, "AudioButton": "Preloaded/Tick")", [](auto& node) { Part<Button>(node).Click(); }, 1},
        {R"("Button": {}, "AudioButton": "Preloaded/Tick")", [](auto& node) { Part<Button>(node).Click(); }, 0,
         R"("_audioIsOn": false, )"},
        {R"("Button": {}, "AudioButton": "Preloaded/Tick")",
         [](auto& node) { node.SetActive(false), Part<Button>(node).Click(); }, 0},
        {R"("TapOnlyButton": {}, "AudioTapOnlyButton": "Preloaded/Tick")",
         [](auto& node) { Part<Elements::TapOnlyButton>(node).OnTap.Raise(); }, 1},
        {R"("Toggle": {}, "AudioToggle": "Preloaded/Tick")", [](auto& node) { Part<Toggle>(node).SetValue(true); }, 1},
        {R"("Toggle": { "value": true }, "AudioToggle": "Preloaded/Tick")",
         [](auto& node) { Part<Toggle>(node).SetValue(false); }, 0},
        {R"("Slider": { "max": 9, "wholeNumbers": true }, "AudioSlider": "Preloaded/Tick")",
         [](auto& node) {
             // With whole numbers 2.4 becomes 2, which is no change. So the three calls give two
             // sounds, one for 2 and one for 3.
             Part<Slider>(node).SetValue(2), Part<Slider>(node).SetValue(2.4f), Part<Slider>(node).SetValue(3);
         },
         2},
        {R"("Slider": { "max": 9 }, "AudioSlider": "Preloaded/Tick")",
         [](auto& node) { Part<Slider>(node).SetValue(2); }, 0},
    };
    for (auto& c : cases)
    {
        auto& node = StartWith(c.Members, FilesWith(c.Database));
        // Setting up a control, even a toggle that starts switched on, must not make a sound.
        EXPECT_EQ(CountPlaying(), 0) << c.Members;
        c.Use(node);
        EXPECT_EQ(CountPlaying(), c.Sounds) << c.Members;
        // Lets the clip run out, which shows that the sources stop by themselves.
        Pass(0.4);
        EXPECT_EQ(CountPlaying(), 0) << c.Members;
    }

    // A missing key is reported in the log and does not stop the scene from starting.
    StartWith(R"("Button": {}, "AudioButton": {})", FilesWith(""));
    EXPECT_TRUE(TakeLog().contains("Audio Key is null in AudioButton Node"));
}

}
