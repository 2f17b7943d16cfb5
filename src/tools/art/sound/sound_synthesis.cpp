#include "tools/art/sound/sound_synthesis.h"

#include "engine/audio/audio_samples.h"
#include "engine/base/numbers.h"
#include "tools/art/sound/layer_synthesis.h"
#include "tools/art/sound/sound_checks.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace Lib::Engine;

namespace Lib::Art
{
namespace
{

using Samples = std::vector<float>;

// as it is, a little higher, a little lower, and so on
double TuningOf(int variant)
{
    const int semitones = (variant + 1) / 2 * (variant % 2 == 1 ? 1 : -1);
    return std::exp2(semitones / 12.0);
}

void AddLayer(Samples& mix, const SoundText& sound, const SoundLayer& layer, double tuning, RandomStream random)
{
    for (int repeat = 0; repeat < layer.Repeats; ++repeat)
    {
        const double start = layer.Start + (repeat + layer.Scatter * random.NextDouble()) * layer.Interval;
        const double gain = layer.Gain * std::pow(layer.Fade, repeat) * (1 - 0.7 * layer.Scatter * random.NextDouble());
        const double detuning = std::exp2(layer.Scatter * (random.NextDouble() - 0.5));

        auto place = RoundTo<std::size_t>(start * SampleRate);
        for (float sample : SynthesiseLayer(layer, tuning * detuning, double(mix.size()) / SampleRate, random))
            if (sound.IsLoop || place < mix.size())
                mix[place++ % mix.size()] += float(gain) * sample;
    }
}

// Sends the sound through something that remembers. A loop first runs round until that is as full as it will be.
template <class Effect>
Samples Through(const Samples& samples, bool isLoop, Effect effect)
{
    constexpr std::size_t Memory = 5 * SampleRate;
    for (std::size_t left = isLoop ? Memory : 0; left > 0; --left)
        effect(samples[(samples.size() - left % samples.size()) % samples.size()]);

    Samples result;
    result.reserve(samples.size());
    for (float sample : samples)
        result.push_back(float(effect(sample)));
    return result;
}

// Echoes side by side, each duller than the last, then two stages that smear them.
class Room
{
public:
    explicit Room(double seconds)
    {
        for (std::size_t length : {1031, 1153, 1277, 1399, 1523, 1657, 1783, 1913})
            _echoes.push_back({std::vector<double>(length), std::pow(0.001, double(length) / SampleRate / seconds)});
        for (std::size_t length : {449, 163})
            _smears.push_back({std::vector<double>(length), 0.6});
    }

    double operator()(double dry)
    {
        double wet = 0;
        for (auto& echo : _echoes)
        {
            auto& delayed = echo.Line[_time % echo.Line.size()];
            echo.Dulled = std::lerp(delayed, echo.Dulled, 0.4);
            wet += echo.Dulled;
            delayed = dry + echo.Feedback * echo.Dulled;
        }
        for (auto& smear : _smears)
        {
            auto& delayed = smear.Line[_time % smear.Line.size()];
            const double fed = wet + smear.Feedback * delayed;
            wet = std::exchange(delayed, fed) - smear.Feedback * fed;
        }
        ++_time;
        return wet;
    }

private:
    struct Delay
    {
        std::vector<double> Line;
        double Feedback;
        double Dulled = 0;
    };

    std::vector<Delay> _echoes, _smears;
    std::size_t _time = 0;
};

Samples Above(double pitch, const Samples& samples, bool isLoop)
{
    return Through(samples, isLoop, [pitch, low = 0.0](double sample) mutable {
        low += (sample - low) * 2 * std::numbers::pi * pitch / SampleRate;
        return sample - low;
    });
}

void AddReverb(Samples& mix, const SoundText& sound)
{
    // the echo of a thump is only rumble
    const auto sent = Above(400, mix, sound.IsLoop);
    const auto wet = Through(sent, sound.IsLoop, Room(sound.ReverbTime));
    const double gain = sound.ReverbShare * std::pow(10, (Loudness(sent, true) - Loudness(wet, true)) / 20);
    for (std::size_t i = 0; i < mix.size(); ++i)
        mix[i] += float(gain) * wet[i];
}

}

std::size_t FramesOf(const SoundText& sound) { return RoundTo<std::size_t>(sound.Length * SampleRate); }

Samples Synthesise(const SoundText& sound, int variant)
{
    Samples mix(FramesOf(sound));
    std::int64_t seed = 1'000'000 * variant;
    for (auto& layer : sound.Layers)
        AddLayer(mix, sound, layer, TuningOf(variant), RandomStream(++seed));

    if (sound.ReverbShare > 0)
        AddReverb(mix, sound);

    // A wave that begins upwards and dies away has an offset.
    mix = Above(35, mix, sound.IsLoop);

    // Only what a phone's loudspeaker plays counts: a deep sound would be too soft there.
    const double loudness = Loudness(Above(400, mix, sound.IsLoop), sound.IsLoop);
    const auto gain = float(std::pow(10, (sound.Loudness - loudness) / 20));
    for (auto& sample : mix)
        sample *= gain;
    return mix;
}

}
