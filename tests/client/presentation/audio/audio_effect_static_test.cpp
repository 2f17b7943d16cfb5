#include "client/presentation/audio/audio_effect_static.h"

#include "client/battle/hud/deployment/deploy_messages.h"
#include "core/bus/message_pub_sub.h"
#include "tests/ui/ui_test.h"

namespace App::Client::Battle::Audio
{

using namespace Lib::Engine;

class PlacedSound : public UI::UiTest
{
protected:
    // of a second, at 0.8 when it is full
    AudioSource& StartWith(const std::string& members)
    {
        AddTypes<AudioEffectStatic>();
        auto& node =
            UiTest::StartWith(R"("AudioEffectStatic": { "_audioKey": "Preloaded/Fire", )" + members + " }",
                              {{"Clip.asset", R"({ "$type": "AudioClip", "Frames": 44100 })"},
                               {"Fire.asset", R"({ "$type": "AudioKey" })"},
                               {"Sounds.asset", R"({ "$type": "AudioDatabase", "_audioCategories": [{ "AudioDatas": {
                 "Preloaded/Fire": { "_audioClip": "Preloaded/Clip", "_volume": 0.8, "_isLooping": true } } }] })"}});
        return Part<AudioSource>(node);
    }
};

TEST_F(PlacedSound, FadesInToItsFullVolume)
{
    const struct
    {
        const char* Members;
        float First, Halfway, Last;
    } cases[] = {
        {R"("_fadeIn": false)", 0.8f, 0.8f, 0.8f},
        {R"("_fadeIn": true, "_fadeInDuration": 1)", 0, 0.4f, 0.8f},
        {R"("_fadeIn": true, "_fadeInDuration": 0)", 0.8f, 0.8f, 0.8f},
        {R"("_fadeIn": true, "_fadeInDuration": 1, "_fadeCurve": [[0, 3, 0, 0], [1, 3, 0, 0]])", 0.8f, 0.8f, 0.8f},
    };
    for (auto& c : cases)
    {
        auto& source = StartWith(c.Members);
        EXPECT_TRUE(source.IsPlaying());
        EXPECT_NEAR(source.Volume, c.First, 0.01f) << c.Members;
        Pass(0.5);
        EXPECT_NEAR(source.Volume, c.Halfway, 0.05f) << c.Members;
        Pass(0.7);
        EXPECT_FLOAT_EQ(source.Volume, c.Last) << c.Members;
    }
}

TEST_F(PlacedSound, MayWaitForDeploymentOrComeWithEachEnabling)
{
    auto& waiting = StartWith(R"("_waitForPlayerDeploy": true)");
    EXPECT_FALSE(waiting.IsPlaying());
    Lib::Basis::MessagePubSub::Instance().Publish<Views::DeployViewHidden>({});
    EXPECT_TRUE(waiting.IsPlaying());

    for (const bool isRepeated : {false, true})
    {
        auto& source = StartWith(std::string(R"("_playsAtEachEnabling": )") + (isRepeated ? "true" : "false"));
        EXPECT_TRUE(source.IsPlaying());
        source.Node().SetActive(false);
        EXPECT_FALSE(source.IsPlaying());
        source.Node().SetActive(true);
        EXPECT_EQ(source.IsPlaying(), isRepeated);
    }
}

}
