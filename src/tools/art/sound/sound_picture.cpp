#include "tools/art/sound/sound_picture.h"

#include "engine/base/numbers.h"
#include "engine/base/vectors.h"
#include "tools/art/sound/spectrum.h"

#include <glm/common.hpp>

#include <algorithm>
#include <cmath>

using namespace Lib::Engine;

namespace Lib::Art
{
namespace
{

constexpr double LowestPitch = 40;
constexpr double HighestPitch = 16'000;
constexpr double Faintest = -80, Strongest = -15;
constexpr Vector3 Paper{24, 28, 44}, Ink{110, 200, 255}, Rule{120, 124, 140};

Vector3 Heat(double energy)
{
    constexpr Vector3 colours[] = {{0, 0, 8}, {60, 20, 110}, {190, 55, 90}, {250, 150, 30}, {255, 255, 220}};
    const double share = (10 * std::log10(energy + 1e-20) - Faintest) / (Strongest - Faintest);
    const double place = std::clamp(share, 0.0, 0.999) * 4;
    const int index = TruncTo<int>(place);
    return glm::mix(colours[index], colours[index + 1], float(place - index));
}

class SoundDrawing
{
public:
    SoundDrawing(const AudioSamples& sound, int width, int height)
        : _picture{width, height, std::vector<std::uint8_t>(4 * std::size_t(width) * height, 255)},
          _samples(std::max<std::size_t>(sound.Frames(), 1)),
          _spectrumRows(height * 2 / 3)
    {
        for (std::size_t i = 0; i < sound.Frames() * sound.Channels; ++i)
            _samples[i / sound.Channels] += sound.Values[i] / FullSample / float(sound.Channels);
    }

    PngPicture Draw()
    {
        for (int x = 0; x < _picture.Width; ++x)
        {
            DrawSpectrum(x);
            DrawWave(x);
            if (x % 6 == 0)
                DrawRules(x);
        }
        DrawTicks();
        return std::move(_picture);
    }

private:
    std::size_t SampleAt(int x) const { return _samples.size() * x / _picture.Width; }
    int RowOfLevel(double level) const
    {
        return RoundTo<int>(std::lerp(_spectrumRows, _picture.Height - 1, (level + 1) / 2));
    }

    void Fill(int x, int low, int high, Vector3 colour)
    {
        for (int y = std::max(low, 0); y <= std::min(high, _picture.Height - 1); ++y)
            for (int channel = 0; channel < 3; ++channel)
                _picture.Pixels[4 * (std::size_t(y) * _picture.Width + x) + channel] =
                    RoundTo<std::uint8_t>(colour[channel]);
    }

    void DrawSpectrum(int x)
    {
        // short sounds show their timing, long ones their notes
        const std::size_t size = _samples.size() < SampleRate ? 1024 : _samples.size() < 4 * SampleRate ? 2048 : 8192;
        const auto energies = Spectrum(_samples, SampleAt(x), size);
        auto placeOf = [&](int y) {
            return LowestPitch * std::pow(HighestPitch / LowestPitch, double(y) / _spectrumRows) * double(size) /
                   SampleRate;
        };
        for (int y = 0; y < _spectrumRows; ++y)
        {
            const auto first = TruncTo<std::size_t>(placeOf(y));
            float energy = std::lerp(energies[first], energies[first + 1], float(placeOf(y) - double(first)));
            for (auto i = first + 1; double(i) < placeOf(y + 1); ++i)
                energy = std::max(energy, energies[i]);
            Fill(x, y, y, Heat(energy));
        }
    }

    void DrawWave(int x)
    {
        const auto count = std::max<std::size_t>(SampleAt(x + 1) - SampleAt(x), 1);
        const auto [least, most] = std::ranges::minmax(std::span(_samples).subspan(SampleAt(x), count));
        Fill(x, _spectrumRows, _picture.Height, Paper);
        Fill(x, RowOfLevel(least), RowOfLevel(most), Ink);
    }

    void DrawRules(int x)
    {
        for (double level : {-0.708, 0.708})
            Fill(x, RowOfLevel(level), RowOfLevel(level), Rule);
        for (double pitch : {100, 1000, 6000})
        {
            const int y =
                RoundTo<int>(_spectrumRows * std::log(pitch / LowestPitch) / std::log(HighestPitch / LowestPitch));
            Fill(x, y, y, Rule);
        }
    }

    void DrawTicks()
    {
        const std::size_t step = _samples.size() < 10 * SampleRate ? SampleRate / 10 : SampleRate;
        for (auto sample = step; sample < _samples.size(); sample += step)
            Fill(int(sample * _picture.Width / _samples.size()), _spectrumRows,
                 _spectrumRows + (sample % SampleRate == 0 ? 8 : 3), Rule);
    }

    PngPicture _picture;
    std::vector<float> _samples;
    int _spectrumRows;
};

}

PngPicture DrawSound(const AudioSamples& sound, int width, int height)
{
    return SoundDrawing(sound, width, height).Draw();
}

}
