/*
 * Measures finished sounds in decibels, where a height of 1 is 0 dB, and lists the limits that a
 * sound breaks. FindFlaws runs every check and gathers all flaws, each as what is wanted and what
 * was found, so an empty list means that none was broken. Loops are judged at their seam, other
 * sounds at their two ends. The samples must not be empty, as first, last and peak are read
 * without a check.
 */
#include "tools/art/sound/sound_checks.h"

#include "engine/audio/audio_samples.h"
#include "tools/art/sound/spectrum.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <numeric>

using Lib::Engine::SampleRate;

namespace Lib::Art
{
namespace
{

using Samples = std::span<const float>;

constexpr double HighestPeak = -3;
constexpr double Silent = -54;
constexpr double ShrillPitch = 6000;

// The floor stands in for silence, whose logarithm has no bound: 0 gives -180 dB.
double Decibels(double level) { return 20 * std::log10(std::max(level, 1e-9)); }

double Peak(Samples samples)
{
    const auto [least, most] = std::ranges::minmax(samples);
    return Decibels(std::max(-least, most));
}

double Offset(Samples samples)
{
    return Decibels(std::abs(std::accumulate(samples.begin(), samples.end(), 0.0)) / double(samples.size()));
}

float LargestStep(Samples samples)
{
    float largest = 0;
    for (std::size_t i = 1; i < samples.size(); ++i)
        largest = std::max(largest, std::abs(samples[i] - samples[i - 1]));
    return largest;
}

double ShrillShare(Samples samples)
{
    constexpr std::size_t Size = 1024;
    double all = 1e-20, shrill = 0;
    // Windows overlap by three quarters and go on past the end, so that the last samples are in
    // the middle of a window too. The tiny start of the sum gives silence a share of 0.
    for (std::size_t middle = 0; middle < samples.size() + Size / 2; middle += Size / 4)
    {
        const auto energies = Spectrum(samples, middle, Size);
        for (std::size_t i = 0; i < energies.size(); ++i)
        {
            all += energies[i];
            shrill += double(i) * SampleRate / Size > ShrillPitch ? energies[i] : 0;
        }
    }
    return shrill / all;
}

}

double Loudness(Samples samples, bool isLoop)
{
    // The loudest fifth of a second counts, so a long quiet tail doesn't make a stroke seem
    // softer. A shorter sound is measured over its own length and a loop over all of it.
    const auto window = isLoop ? samples.size() : std::min<std::size_t>(samples.size(), SampleRate / 5);
    double energy = 0, most = 0;
    for (std::size_t i = 0; i < samples.size(); ++i)
    {
        // A running sum: each sample enters, and the one that falls out of the window leaves.
        energy += std::pow(samples[i], 2) - (i >= window ? std::pow(samples[i - window], 2) : 0);
        most = std::max(most, energy);
    }
    return Decibels(std::sqrt(most / double(window)));
}

std::vector<SoundFlaw> FindFlaws(Samples samples, bool isLoop)
{
    std::vector<SoundFlaw> flaws;
    auto limit = [&](const char* what, double decibels, double most) {
        if (decibels > most)
            flaws.push_back({fmt::format("{} of at most {} dB", what, most), fmt::format("{:.1f} dB", decibels)});
    };
    limit("a peak", Peak(samples), HighestPeak);
    limit("an offset", Offset(samples), Silent);

    const auto edge = std::min<std::size_t>(samples.size(), SampleRate / 200);
    if (isLoop)
    {
        // The jump from the last sample to the first may be half as large again as the steps
        // around it. If those are 0.02, then 0.03 is -30.5 dB, rounded up to a limit of -30. Very
        // smooth ends are still allowed -54.
        const float usual = std::max(LargestStep(samples.first(edge)), LargestStep(samples.last(edge)));
        limit("a step at the seam", Decibels(std::abs(samples.front() - samples.back())),
              std::max(Silent, std::ceil(Decibels(1.5 * usual))));
    }
    else
    {
        // Only the first sample has to be silent, so a sound may rise at once; at the end the last
        // two-hundredth of a second must be.
        limit("a beginning", Peak(samples.first(1)), Silent);
        limit("an end", Peak(samples.last(edge)), Silent);
    }

    if (const double share = ShrillShare(samples); share >= 0.1)
        flaws.push_back({"under 10 % of the energy above 6 kHz", fmt::format("{:.0f} %", 100 * share)});
    return flaws;
}

}
