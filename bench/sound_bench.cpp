// Times the mix of 32 voices that all move, chosen from 200 that play.

#include "bench/allocations.h"
#include "bench/bar.h"
#include "engine/assets/register_types.h"
#include "engine/audio/audio_listener.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/register_types.h"
#include "engine/audio/sound.h"
#include "engine/base/random.h"
#include "engine/device/graphics_mode.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/register_types.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/scenes.h"
#include "engine/scene/transform.h"

#include <cmath>
#include <vector>

using namespace Lib::Engine;

// Lets 200 looping sources of noise play around a moving listener, and measures the processor time
// and allocations of 1,000 frames with their mixing. The same run goes once unmeasured, so that
// buffers have their size by then. Sources point to clips owned by main, which must neither move
// nor end before the scenes are destroyed.
static void PlayNoise(AudioClip& clip, int channels)
{
    // One second of samples, with a value for each channel.
    std::vector<float> noise(SampleRate * channels);
    for (auto& value : noise)
        value = Random::Float(-0.3f, 0.3f);
    clip.SetSamples(AudioSamples::FromFloats(channels, noise));

    auto& source = *MakeNode("Source").AddComponent<AudioSource>();
    source.GetTransform().SetPosition({Random::Float(-12, 12), 0, Random::Float(-12, 12)});
    source.Clip = &clip;
    source.Loop = true;
    source.SpatialBlend = 1;
    source.Play();
}

int main()
{
    RegisterAssetTypes(Types());
    RegisterSceneTypes(Types());
    RegisterAudioTypes(Types());
    Types().Seal();
    StartGraphicsMode(GraphicsMode::OffScreen);
    StartSound();

    // Made at its full size at once, since growing it would move the clips that sources point to.
    std::vector<AudioClip> clips(200);
    // Clips take turns between one and two channels, 100 of each.
    for (std::size_t i = 0; i < clips.size(); ++i)
        PlayNoise(clips[i], 1 + i % 2);
    auto& ears = MakeNode("Ears").AddComponent<AudioListener>()->GetTransform();

    constexpr int Frames = 1000, FramesPerSecond = 60;
    // Two channels for one frame: at a rate of 48,000 it would hold 1,600 values.
    std::vector<float> samples(2 * SampleRate / FramesPerSecond);
    auto play = [&] {
        for (int frame = 0; frame < Frames; ++frame)
        {
            // Swings 5 to each side, once in about 314 frames, so the distance to the sources
            // keeps changing.
            ears.SetPosition({5 * std::sin(float(frame) / 50), 0, 0});
            RunFrame(1.0 / FramesPerSecond);
            MixSound(samples);
        }
    };
    play();

    const std::size_t before = AllocationCount;
    const double start = ProcessorSeconds();
    play();
    // 1,000 frames play for 16.7 s, so the bar of 2 % allows about 0.33 s of processor time, the
    // frames' own work included.
    const double share = (ProcessorSeconds() - start) * FramesPerSecond / Frames;
    const auto allocations = AllocationCount - before;

    bool holds = PrintBar("mixing 32 voices, against the time that they play", 100 * share, 2, "%");
    holds &= PrintBar("allocations in 1,000 frames of sound", double(allocations), 0);
    // Destroys the sources while their clips still exist.
    DestroyAllScenes();
    return holds ? 0 : 1;
}
