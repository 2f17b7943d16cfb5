#include "tools/art/sound/spectrum.h"

#include <bit>
#include <cmath>
#include <complex>
#include <numbers>

namespace Lib::Art
{

// The fast Fourier transform, of values that stand in the order of their numbers' reversed bits.
static void Transform(std::vector<std::complex<double>>& values)
{
    for (std::size_t half = 1; half < values.size(); half *= 2)
    {
        const auto step = std::polar(1.0, -std::numbers::pi / double(half));
        std::complex<double> turn = 1;
        for (std::size_t first = 0; first < half; ++first, turn *= step)
            for (auto i = first; i < values.size(); i += 2 * half)
            {
                const auto odd = turn * values[i + half];
                values[i + half] = values[i] - odd;
                values[i] += odd;
            }
    }
}

std::vector<float> Spectrum(std::span<const float> samples, std::size_t middle, std::size_t size)
{
    std::vector<std::complex<double>> values(size);
    for (std::size_t i = 0; i < size; ++i)
    {
        const double window = std::pow(std::sin(std::numbers::pi * double(i) / double(size)), 2);
        if (const auto place = middle + i - size / 2; middle + i >= size / 2 && place < samples.size())
            values[__builtin_bitreverse64(i) >> (64 - std::countr_zero(size))] =
                samples[place] * window * 4 / double(size);
    }
    Transform(values);

    std::vector<float> energies(size / 2);
    for (std::size_t i = 0; i < energies.size(); ++i)
        energies[i] = float(std::norm(values[i]));
    return energies;
}

}
