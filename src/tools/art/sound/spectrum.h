#pragma once

#include <span>
#include <vector>

namespace Lib::Art
{

// The energies of `size` samples around one, where size is a power of two and all outside the sound is silence. Number
// i belongs to i / size of the sample rate; a sine of height 1 gives 1.
std::vector<float> Spectrum(std::span<const float> samples, std::size_t middle, std::size_t size);

}
