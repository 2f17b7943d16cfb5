#include "engine/assets/content_folder.h"
#include "engine/audio/recording.h"
#include "engine/base/error.h"

#include <bit>
#include <cmath>
#include <gtest/gtest.h>
#include <numbers>

using namespace Lib::Engine;

namespace
{

std::string Number(std::uint64_t value, int size) { return {reinterpret_cast<const char*>(&value), std::size_t(size)}; }
std::string Chunk(const char* name, const std::string& bytes) { return name + Number(bytes.size(), 4) + bytes; }

double Wave(double pitch, std::size_t frame, int rate)
{
    return std::sin(2 * std::numbers::pi * pitch * frame / rate) / 2;
}

// a fifth of a second; a second channel is silent
std::string Wav(int channels, int rate, int bits, bool hasFloats = false, double pitch = 500)
{
    std::string data;
    for (int i = 0; i < rate / 5 * channels; ++i)
    {
        const double value = i % channels == 0 ? Wave(pitch, i / channels, rate) : 0;
        const auto whole = std::llround(std::ldexp(value, bits - 1)) + (bits == 8 ? 128 : 0);
        data += Number(hasFloats ? std::bit_cast<std::uint32_t>(float(value)) : whole, bits / 8);
    }
    const auto head =
        Number(hasFloats ? 3 : 1, 2) + Number(channels, 2) + Number(rate, 4) + Number(0, 6) + Number(bits, 2);
    return Chunk("RIFF", "WAVE" + Chunk("LIST", "odd") + '\0' + Chunk("fmt ", head) + Chunk("data", data));
}

std::string Ogg() { return DiskFolder("tests/engine/audio").Read("tone.ogg"); }

AudioSamples Import(const std::string& bytes)
{
    std::vector<float> values;
    const auto format = (bytes.starts_with("Ogg") ? ReadOgg : ReadWav)(bytes, &values);
    return AudioSamples::FromBytes(ToClipSamples(format, values).ToBytes());
}

}

TEST(Recording, EveryFormGivesTheSameTone)
{
    const struct
    {
        const char* What;
        std::string Bytes;
        int Channels;
        double Tolerance, Height = 1;
    } cases[] = {
        {"as clips are", Wav(1, 44'100, 16), 1, 0.0001},
        {"8 bits", Wav(1, 44'100, 8), 1, 0.005},
        {"24 bits, slower", Wav(2, 22'050, 24), 2, 0.002},
        {"floats, faster", Wav(2, 48'000, 32, true), 2, 0.002},
        {"too high to keep", Wav(1, 96'000, 32, false, 30'000), 1, 0.002, 0},
        {"Vorbis", Ogg(), 1, 0.03},
    };
    for (auto& c : cases)
    {
        const auto samples = Import(c.Bytes);
        ASSERT_EQ(samples.Channels, c.Channels) << c.What;
        ASSERT_EQ(samples.Frames(), SampleRate / 5u) << c.What;
        for (std::size_t i = 200; i < samples.Values.size() - 200; ++i)
        {
            const double expected = i % c.Channels == 0 ? c.Height * Wave(500, i / c.Channels, SampleRate) : 0;
            ASSERT_NEAR(samples.Values[i] / FullSample, expected, c.Tolerance) << c.What << ", sample " << i;
        }
    }
}

TEST(Recording, BrokenFilesAreRefused)
{
    const auto whole = Wav(1, 8'000, 16);
    for (auto& bytes : {std::string(), whole.substr(0, 30), whole.substr(0, whole.size() - 1), Wav(3, 8'000, 16),
                        Wav(0, 8'000, 16), Wav(1, 100, 16), Wav(1, 8'000, 40), Wav(1, 8'000, 16, true),
                        Ogg().substr(0, 100), Ogg().substr(0, Ogg().size() - 50)})
        EXPECT_THROW(Import(bytes), FormatError) << bytes.size() << " bytes";
}

TEST(Recording, PayloadsKeepTheLargestSteps)
{
    const AudioSamples samples{2, {-32768, 32767, 32767, -32768, 0, 127, 128, -129}};
    EXPECT_EQ(AudioSamples::FromBytes(samples.ToBytes()).Values, samples.Values);
    EXPECT_THROW(AudioSamples::FromBytes(samples.ToBytes().substr(0, 15)), FormatError);
    EXPECT_THROW(AudioSamples::FromBytes(""), FormatError);
}
