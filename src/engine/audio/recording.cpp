#include "engine/audio/recording.h"

#include "engine/base/numbers.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Lib::Engine
{

void RecordingFormat::Check() const
{
    if (Channels != 1 && Channels != 2)
        throw FormatError("A sound has one channel or two, not " + std::to_string(Channels) + ".");
    if (Rate < 8'000 || Rate > 192'000)
        throw FormatError("A sound has 8,000 to 192,000 samples a second, not " + std::to_string(Rate) + ".");
    if (Frames == 0 || Frames > std::size_t(Rate) * 600)
        throw FormatError("A sound is not empty and lasts ten minutes at most.");
}

std::size_t RecordingFormat::FramesAtSampleRate() const { return (Frames * SampleRate + Rate - 1) / Rate; }

// A sinc under a Hann window, which reaches so many of its zeros to each side.
constexpr int Zeros = 16;

static double Weight(double distance)
{
    const double angle = std::numbers::pi * distance;
    return angle == 0 ? 1 : std::sin(angle) / angle * (1 + std::cos(angle / Zeros)) / 2;
}

AudioSamples ToClipSamples(const RecordingFormat& format, const std::vector<float>& values)
{
    if (format.Rate == SampleRate)
        return AudioSamples::FromFloats(format.Channels, values);

    // What is too high for the new rate is filtered out, or it would fold down into a whistle.
    const double step = double(format.Rate) / SampleRate;
    const double width = std::max(step, 1.0);
    const std::size_t channels = format.Channels;

    std::vector<float> result(format.FramesAtSampleRate() * channels);
    for (std::size_t frame = 0; frame < result.size() / channels; ++frame)
    {
        const double middle = double(frame) * step;
        const auto first = TruncTo<std::size_t>(std::ceil(middle - Zeros * width));
        const auto last = std::min(TruncTo<std::size_t>(middle + Zeros * width), format.Frames - 1);

        // Divided by the sum of weights, the ends keep their level, and a loop its seam.
        double sums[2] = {}, weights = 0;
        for (auto from = first; from <= last; ++from)
        {
            const double weight = Weight((double(from) - middle) / width);
            weights += weight;
            for (std::size_t channel = 0; channel < channels; ++channel)
                sums[channel] += weight * values[from * channels + channel];
        }
        for (std::size_t channel = 0; channel < channels; ++channel)
            result[frame * channels + channel] = float(sums[channel] / std::max(weights, 0.5 * width));
    }
    return AudioSamples::FromFloats(format.Channels, result);
}

}
