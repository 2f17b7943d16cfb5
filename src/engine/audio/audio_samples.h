#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

// of all clips, and of the mix
inline constexpr int SampleRate = 44'100;

// A sound as clips store it. A frame is one sample of each channel, the left one first.
struct AudioSamples
{
    int Channels = 1; // or 2
    std::vector<std::int16_t> Values;

    std::size_t Frames() const { return Values.size() / Channels; }

    // from values between -1 and 1; those beyond are cut
    static AudioSamples FromFloats(int channels, std::span<const float> values);

    // What a payload holds. Other bytes are a FormatError.
    std::string ToBytes() const;
    static AudioSamples FromBytes(std::string_view bytes);
};

// a sample of 1
inline constexpr float FullSample = 32'768;

}
