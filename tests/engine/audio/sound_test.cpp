#include "engine/assets/register_types.h"
#include "engine/audio/audio_listener.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/register_types.h"
#include "engine/audio/sound.h"
#include "engine/audio/sound_mix.h"
#include "engine/device/graphics_mode.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/register_types.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/scene_steps.h"
#include "engine/scene/scenes.h"
#include "engine/scene/transform.h"

#include <cmath>
#include <deque>
#include <gtest/gtest.h>
#include <thread>

using namespace Lib::Engine;

namespace
{

constexpr int FramesPerStep = SampleRate / 100;

class Mixing : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        RegisterAssetTypes(Types());
        RegisterSceneTypes(Types());
        RegisterAudioTypes(Types());
        Types().Seal();
    }

    Mixing() { Start(GraphicsMode::OffScreen); }
    ~Mixing() override { DestroyAllScenes(); }

    void Start(GraphicsMode mode)
    {
        DestroyAllScenes();
        ResetLoop();
        InstallSceneSteps();
        StartGraphicsMode(mode);
        StartSound();
        Left.clear();
        Right.clear();
    }

    AudioClip& Clip(const std::vector<float>& values)
    {
        _clips.emplace_back().SetSamples(AudioSamples::FromFloats(1, values));
        return _clips.back();
    }

    // a clip that stays at one value shows its gain
    AudioClip& Level(float value, int frames = SampleRate) { return Clip(std::vector(frames, value)); }

    static AudioSource& Source(AudioClip& clip, float volume = 1)
    {
        auto& source = *MakeNode("Source").AddComponent<AudioSource>();
        source.Clip = &clip;
        source.Volume = volume;
        return source;
    }

    // in frames of 10 ms
    void Listen(int steps)
    {
        for (int step = 0; step < steps; ++step)
        {
            RunFrame(0.01);
            float samples[2 * FramesPerStep];
            MixSound(samples);
            for (int i = 0; i < FramesPerStep; ++i)
            {
                Left.push_back(samples[2 * i]);
                Right.push_back(samples[2 * i + 1]);
            }
        }
    }

    float LargestStep(std::size_t from = 1) const
    {
        float largest = 0;
        for (auto i = from; i < Left.size(); ++i)
            largest = std::max(largest, std::abs(Left[i] - Left[i - 1]));
        return largest;
    }

    std::vector<float> Left, Right;

private:
    std::deque<AudioClip> _clips;
};

}

TEST_F(Mixing, PlaceAndGroupsGiveTheGainOfEachEar)
{
    // The listener stands at (100, 0, 0); sounds are full to 4 and silent at 20.
    const struct
    {
        const char* What;
        Vector3 Offset;
        float Blend = 1, Yaw = 0, Decibels = 0, ParentDecibels = 0;
        float Left, Right;
    } cases[] = {
        {.What = "near", .Offset = {0, 0, 4}, .Left = 1, .Right = 1},
        {.What = "half way", .Offset = {0, 0, 12}, .Left = 0.5, .Right = 0.5},
        {.What = "too far", .Offset = {0, 0, 21}, .Left = 0, .Right = 0},
        {.What = "a step to the left", .Offset = {-1, 0, 0}, .Left = 1, .Right = 0.93},
        {.What = "far to the right", .Offset = {12, 0, 0}, .Left = 0.15, .Right = 0.5},
        {.What = "the listener turned", .Offset = {0, 0, 12}, .Yaw = 90, .Left = 0.5, .Right = 0.15},
        {.What = "half plain", .Offset = {12, 0, 0}, .Blend = 0.5, .Left = 0.575, .Right = 0.75},
        {.What = "plain", .Offset = {99, 0, 0}, .Blend = 0, .Left = 1, .Right = 1},
        {.What = "decibels add up", .Offset = {}, .Decibels = -5, .ParentDecibels = -15, .Left = 0.1, .Right = 0.1},
        {.What = "silence wins", .Offset = {}, .Decibels = 70, .ParentDecibels = -80, .Left = 0, .Right = 0},
    };
    for (auto& c : cases)
    {
        Start(GraphicsMode::OffScreen);
        MakeNode("Old ears").AddComponent<AudioListener>();
        auto& ears = MakeNode("Ears").AddComponent<AudioListener>()->GetTransform();
        MakeNode("Closed ears").AddComponent<AudioListener>()->SetEnabled(false);
        ears.SetPosition({100, 0, 0});
        ears.SetEuler({0, c.Yaw, 0});

        AudioMixer mixer;
        AudioMixerGroup all, effects;
        mixer.Groups = {&effects, &all};
        all.Parameter = "Volume";
        effects.Parent = &all;
        effects.Volume = c.Decibels;
        EXPECT_TRUE(mixer.SetParameter("Volume", c.ParentDecibels));
        EXPECT_FALSE(mixer.SetParameter("", 0) || mixer.SetParameter("Bass", 0));

        auto& source = Source(Level(0.5f));
        source.Group = &effects;
        source.SpatialBlend = c.Blend;
        source.MinDistance = 4;
        source.Play();
        source.GetTransform().SetPosition(ears.Position() + c.Offset);
        Listen(1);

        // from the first sample on: a sound starts at its place
        EXPECT_NEAR(Left.front() / 0.5f, c.Left, 0.001) << c.What;
        EXPECT_NEAR(Right.back() / 0.5f, c.Right, 0.001) << c.What;
    }
}

TEST_F(Mixing, ALoopHasNoSeam)
{
    std::vector<float> values;
    for (int i = 0; i < 100; ++i)
        values.push_back(float(i) / 256);
    auto& source = Source(Clip(values));
    source.Loop = true;
    source.Play();
    Listen(30);

    EXPECT_TRUE(source.IsPlaying());
    for (std::size_t i = FramesPerStep; i < Left.size(); ++i)
        ASSERT_EQ(Left[i], values[i % 100]) << i;
}

TEST_F(Mixing, NoChangeClicks)
{
    const struct
    {
        const char* What;
        void (*Change)(AudioSource&);
        float After;
    } cases[] = {
        {"volume", [](AudioSource& source) { source.Volume = 0.2f; }, 0.1f},
        {"no number", [](AudioSource& source) { source.Volume = NAN; }, 0},
        {"stop", [](AudioSource& source) { source.Stop(); }, 0},
        {"start anew", [](AudioSource& source) { source.Play(); }, 0.5f},
        {"disabled", [](AudioSource& source) { source.Node().SetActive(false); }, 0},
        {"destroyed", [](AudioSource& source) { DestroyNow(source.Node()); }, 0},
        {"samples dropped", [](AudioSource& source) { source.Clip->SetSamples({}); }, 0},
    };
    for (auto& c : cases)
    {
        Start(GraphicsMode::OffScreen);
        auto& source = Source(Level(0.5f));
        source.Loop = true;
        source.Play();
        Listen(2);
        c.Change(source);
        Listen(1);
        EXPECT_LT(LargestStep(), 0.0025f) << c.What;
        EXPECT_NEAR(Left[2 * FramesPerStep + SampleRate / 200], c.After, 1e-4) << c.What;
    }
}

TEST_F(Mixing, TheQuietestOf33IsSilentAndKeepsItsTime)
{
    std::vector<float> rising;
    for (int i = 0; i < SampleRate; ++i)
        rising.push_back(float(i) / SampleRate);
    Source(Clip(rising), 0.5f).Play();

    std::vector<AudioSource*> loud;
    for (int i = 0; i < 32; ++i)
        loud.emplace_back(&Source(Level(0)))->Play();
    Listen(50);
    EXPECT_EQ(std::ranges::max(Left), 0);

    loud[7]->Stop();
    Listen(10);
    EXPECT_NEAR(Left.back(), 0.5f * 0.6f, 0.006);
    EXPECT_LT(LargestStep(), 0.002f);
}

TEST_F(Mixing, OfStartsAtOnceTheTwoLoudestAreHeard)
{
    auto& clip = Level(0.125f);
    for (float volume : {0.1f, 1.0f, 0.2f, 0.5f})
        Source(clip, volume).Play();
    Listen(4);
    EXPECT_FLOAT_EQ(Left.back(), 0.125f * 1.5f);

    Source(clip, 0.3f).Play();
    Listen(1);
    EXPECT_FLOAT_EQ(Left.back(), 0.125f * 1.8f);
}

TEST_F(Mixing, TheLimiterHoldsAnySum)
{
    for (int i = 0; i < 20; ++i)
        Source(Level(0.9f)).Play();
    Listen(2);
    EXPECT_LT(std::ranges::max(Left), 1);
    EXPECT_GT(Left.back(), 0.9f);
}

TEST_F(Mixing, AClipPlaysOnceAndWholeWhateverTheFramesDo)
{
    // The frame that starts it takes longer than the clip: by the clock it ends before the loudspeakers began.
    auto& source = Source(Level(0.5f, 5 * FramesPerStep));
    source.Play();
    RunFrame(0.01);
    float first[2];
    MixSound(first);
    RunFrame(2);
    EXPECT_FALSE(source.IsPlaying());
    DestroyNow(source.Node());

    Listen(40);
    EXPECT_EQ(std::ranges::count(Left, 0.5f), 5 * FramesPerStep - 1);
    EXPECT_EQ(Left.back(), 0);
}

TEST_F(Mixing, IsPlayingIsTheSameWithoutADevice)
{
    for (auto mode : {GraphicsMode::None, GraphicsMode::OffScreen})
    {
        Start(mode);
        auto& source = Source(Level(0.5f, SampleRate / 4));
        source.SetEnabled(false);
        source.Play();
        EXPECT_FALSE(source.IsPlaying());

        source.PlaysWhenEnabled = true;
        source.SetEnabled(true);
        Listen(24);
        EXPECT_TRUE(source.IsPlaying());
        Listen(2);
        EXPECT_FALSE(source.IsPlaying());
        EXPECT_EQ(Left.front(), mode == GraphicsMode::None ? 0 : 0.5f);
    }
}

// Under the sanitizers: samples that the main thread drops live until the sound thread is done with them, and no
// longer.
TEST(SoundMix, FreesSamplesOnlyWhenTheyHaveFaded)
{
    SoundMix mix;
    std::weak_ptr<const AudioSamples> last;
    std::jthread speaker([&](std::stop_token stop) {
        for (float samples[64]; !stop.stop_requested();)
            mix.Mix(samples);
    });
    for (std::uint64_t id = 1; id <= 3000; ++id)
    {
        const PlannedVoice voice{id, std::make_shared<AudioSamples>(1, std::vector<std::int16_t>(50)), true, 0, {1, 1}};
        last = voice.Samples;
        mix.Hand({&voice, 1});
    }
    while (!last.expired())
    {
        mix.Hand({});
        std::this_thread::yield();
    }
}
