#include "engine/audio/audio_samples.h"

#include "engine/base/numbers.h"

// The first byte is the number of channels. Each sample follows as its step from the one before in its channel: first
// all low bytes, then all high ones. Steps are small, so this packs to about half of what the samples would.

namespace Lib::Engine
{

AudioSamples AudioSamples::FromFloats(int channels, std::span<const float> values)
{
    AudioSamples samples{channels, {}};
    samples.Values.reserve(values.size());
    for (float value : values)
        samples.Values.push_back(RoundTo<std::int16_t>(value * FullSample));
    return samples;
}

std::string AudioSamples::ToBytes() const
{
    const auto count = Values.size();
    std::string bytes(1 + 2 * count, '\0');
    bytes[0] = char(Channels);
    for (std::size_t i = 0; i < count; ++i)
    {
        const int step = Values[i] - (i >= std::size_t(Channels) ? Values[i - Channels] : 0);
        bytes[1 + i] = char(step);
        bytes[1 + count + i] = char((step + 128) >> 8);
    }
    return bytes;
}

AudioSamples AudioSamples::FromBytes(std::string_view bytes)
{
    const std::size_t channels = bytes.empty() ? 0 : bytes[0];
    if ((channels != 1 && channels != 2) || (bytes.size() - 1) % (2 * channels) != 0)
        throw FormatError("These are no whole frames of one or two channels.");

    const auto count = bytes.size() / 2;
    AudioSamples samples{int(channels), std::vector<std::int16_t>(count)};
    for (std::size_t i = 0; i < count; ++i)
    {
        const int step = std::int8_t(bytes[1 + i]) + 256 * std::int8_t(bytes[1 + count + i]);
        samples.Values[i] = std::int16_t(step + (i >= channels ? samples.Values[i - channels] : 0));
    }
    return samples;
}

}
