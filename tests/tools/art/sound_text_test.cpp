#include "engine/assets/content_build.h"
#include "engine/assets/payload_files.h"
#include "engine/assets/register_types.h"
#include "engine/audio/audio_clip.h"
#include "tools/art/sound/sound_checks.h"
#include "tools/art/sound/sound_importer.h"
#include "tools/art/sound/spectrum.h"

#include <cmath>
#include <gtest/gtest.h>

using namespace Lib::Art;
using namespace Lib::Engine;

namespace
{

class SoundTexts : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        RegisterAssetTypes(Types());
        Types().Add<AudioClip>();
        Types().Seal();
        RegisterSoundImporter();
    }

    // the faults
    std::string Build(const std::string& text)
    {
        _content = {};
        _source.Files = {{"A.sound", text},
                         {"Good.voices", "voice pipe\n  tone sine x2 hold 0.1 decay 0.05"},
                         {"Bad.voices", "loop"}};
        auto build = std::make_shared<MemoryFolder>();
        _content = BuildContent(_source, *build, {.WithBakes = true});
        SetPayloadFolder(build);

        std::string faults;
        for (auto& fault : _content.Faults)
            faults += fault;
        return faults;
    }

    std::vector<float> Samples(const char* address = "A")
    {
        auto* clip = _content.Store->Load<AudioClip>(address);
        if (!clip || !clip->BringPayload(true) || !clip->Samples())
            throw std::runtime_error(std::string("no clip ") + address);
        std::vector<float> samples;
        for (auto value : clip->Samples()->Values)
            samples.push_back(value / FullSample);
        return samples;
    }

private:
    MemoryFolder _source;
    ContentBuild _content;
};

// the strongest one; 0 in silence
double PitchAt(const std::vector<float>& samples, double time)
{
    const auto energies = Spectrum(samples, std::size_t(time * SampleRate), 2048);
    const auto most = std::ranges::max_element(energies);
    return *most < 1e-7 ? 0 : double(most - energies.begin()) * SampleRate / 2048;
}

}

TEST_F(SoundTexts, SoundAsTheyAreWritten)
{
    const struct
    {
        const char* Layers;
        double Time, Pitch;
    } cases[] = {
        {"tone saw A4 hold 0.5", 0.3, 440},
        {"pluck F#5 start 0.5", 0.55, 740},
        {"bell 900 start 0.5", 0.3, 0},
        {"tone sine 400>1600 hold 0.8 decay 0.01", 0.4, 800},
        {"noise band 2000 sharp 40 hold 0.5", 0.3, 2000},
        {"tone saw 100 hold 0.5 band 700 sharp 20", 0.3, 700},
        {"thump 300 decay 0.15 repeat 3 0.3", 0.62, 300},
        {"use Good\nnotes pipe 300 A4 - | . Bb4", 0.25, 880},
        {"use Good\nnotes pipe 300 A4 - | . Bb4", 0.5, 0},
        {"use Good\nnotes pipe 300 A4 - | . Bb4", 0.65, 932},
        {"loop\ntone sine 500 start 0.9 hold 0.3", 0.1, 500},
    };
    for (auto& c : cases)
    {
        ASSERT_EQ(Build(std::string("length 1 # second\nloudness steps\n") + c.Layers), "") << c.Layers;
        const auto samples = Samples();
        EXPECT_EQ(samples.size(), std::size_t(SampleRate));
        EXPECT_NEAR(PitchAt(samples, c.Time), c.Pitch, 25) << c.Layers;
    }
}

// What is deep may be louder: phones play little of it.
TEST_F(SoundTexts, ASteadyLoopHasItsLoudnessAcrossTheSeam)
{
    const struct
    {
        const char* Layer;
        double Loudness;
    } cases[] = {
        {"tone sine 4000 steady", -36},
        {"tone sine 440.25 steady", -33.4},
        {"tone sine 200 steady", -29},
        {"noise steady low 3000", -35},
    };
    for (auto& c : cases)
    {
        ASSERT_EQ(Build(std::string("length 2\nloudness loops\nloop\nreverb 0.2 1\n") + c.Layer), "");
        const auto samples = Samples();
        for (std::size_t first = 0; first < samples.size(); first += SampleRate / 10)
            EXPECT_NEAR(Loudness(std::span(samples).subspan(first, SampleRate / 10), true), c.Loudness, 1)
                << c.Layer << ", " << first;
    }
}

TEST_F(SoundTexts, VariantsDifferAndBakesDoNot)
{
    const auto text = "length 0.3\nloudness steps\nvariants 3\ntone sine 2000\nnoise low 500 gain 0.1";
    ASSERT_EQ(Build(text), "");
    const auto first = Samples("A_1");
    EXPECT_GT(PitchAt(Samples("A_2"), 0.05), PitchAt(first, 0.05));
    EXPECT_LT(PitchAt(Samples("A_3"), 0.05), PitchAt(first, 0.05));

    Build(text);
    EXPECT_EQ(Samples("A_1"), first);
}

TEST_F(SoundTexts, FaultsNameTheirPlace)
{
    const struct
    {
        const char* Line;
        const char* Fault;
    } cases[] = {
        {"", "A.sound: expected a length, a loudness and at least one layer"},
        {"gong 440", "A.sound: line 3: expected tone, noise, pluck, bell or thump, found \"gong\""},
        {"bell 440 dekay 1", "fade or scatter, found \"dekay\""},
        {"bell 440 decay", "expected a number from 0.005 to 20, found the end of the line"},
        {"bell 440 gain NaN", "found \"NaN\""},
        {"bell x2", "expected a pitch, as 440 or A4, found \"x2\""},
        {"bell 440 repeat 3 0.5", "within which all its starts lie"},
        {"noise steady", "expected \"loop\" before a steady layer"},
        {"notes pipe 60 C4", "expected the name of a voice"},
        {"use Good\nnotes pipe 600 C4 H4", "line 4: expected a note"},
        {"use Bad", "Bad.voices: line 1: expected voice"},
        {"use ../Other", "expected the address of a .voices file"},
        {"thump 200 decay 0.01", "expected a peak of at most -3 dB"},
        {"tone sine 440 hold 2", "expected an end of at most -54 dB"},
        {"noise hold 0.3", "expected under 10 % of the energy above 6 kHz"},
    };
    for (auto& c : cases)
    {
        const auto faults = Build(std::string("length 1\nloudness blows\n") + c.Line);
        EXPECT_TRUE(faults.contains(c.Fault)) << c.Line << " gives " << faults;
    }
}

// The synthesis avoids these two; the checks are there for the day when it doesn't.
TEST(SoundChecks, FindAnOffsetAndAStepAtTheSeam)
{
    auto flaw = [](double cycles, float offset) {
        std::vector<float> samples;
        for (int i = 0; i < SampleRate; ++i)
            samples.push_back(offset + 0.1f * float(std::sin(6.2831853 * cycles * i / SampleRate)));
        const auto flaws = FindFlaws(samples, true);
        return flaws.empty() ? "" : flaws[0].Expected.substr(0, 9);
    };
    EXPECT_EQ(flaw(200, 0), "");
    EXPECT_EQ(flaw(200, 0.01f), "an offset");
    EXPECT_EQ(flaw(200.25, 0), "a step at");
}
