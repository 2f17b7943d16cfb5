#pragma once

#include <span>
#include <string>
#include <vector>

// Sounds are written without hearing them. These are the faults that numbers can show.

namespace Lib::Art
{

// The mean level in decibels: of a whole loop, or of the loudest fifth of a second, by which the ear judges the others.
double Loudness(std::span<const float> samples, bool isLoop);

struct SoundFlaw
{
    std::string Expected;
    std::string Found;
};

// Of one channel: a peak above -3 dB; an offset; an end that isn't silent, or a step at a loop's seam; a tenth of the
// energy above 6 kHz.
std::vector<SoundFlaw> FindFlaws(std::span<const float> samples, bool isLoop);

}
