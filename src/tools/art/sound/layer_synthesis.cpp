// Source, filters, envelope, drive. Every source but the noise is a table of sines, so none of them can alias.

#include "tools/art/sound/layer_synthesis.h"

#include "engine/audio/audio_samples.h"
#include "engine/base/numbers.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace Lib::Engine;

namespace Lib::Art
{
namespace
{

constexpr double Pi = std::numbers::pi;
constexpr double HighestPitch = 18'000;
// The natural logarithm of 1000: exp(-6.908) is about 0.001, so a decay falls to a thousandth in
// its own length.
constexpr double ToAThousandth = 6.908;
constexpr double SteadyOverlap = 0.25;

// pitches are computed anew after so many samples
constexpr std::size_t Block = 16;

// One sine of a source. Ratio is a factor on the layer's pitch and need not be whole; a negative
// Gain turns the wave upside down.
struct Partial
{
    double Ratio;
    double Gain;
    double Damping = 0; // how much faster than the layer it dies
};

std::vector<Partial> PartialsOf(SoundSource source)
{
    std::vector<Partial> partials;
    switch (source)
    {
    case SoundSource::Triangle:
        return {{1, 1}, {3, -1 / 9.0}, {5, 1 / 25.0}, {7, -1 / 49.0}};
    case SoundSource::Saw:
        // The cosine lowers the upper tones, from nearly 1 at the first to about 0.06 at the 24th,
        // so the row fades out and doesn't break off.
        for (double n = 1; n <= 24; ++n)
            partials.push_back({n, std::cos(n * Pi / 50) / n});
        return partials;
    // Higher tones are sharper and die sooner: the ninth has a ratio of 9 * 1.008 = 9.072 and a
    // damping of 3.6.
    case SoundSource::Pluck:
        // plucked at a fifth of its length, and a little stiff
        for (double n = 1; n <= 9; ++n)
            partials.push_back(
                {n * (1 + 0.0001 * (n * n - 1)), std::sin(n * Pi * 0.19) / std::pow(n, 1.4), 0.45 * (n - 1)});
        return partials;
    case SoundSource::Bell:
        // a struck bar; the twin of its lowest tone makes it shimmer
        return {{1, 1}, {1.004, 0.3}, {2.76, 0.45, 0.8}, {4.07, 0.15, 1.5}, {5.4, 0.16, 2.5}};
    case SoundSource::Thump:
        // a drum's skin; the upper tones are what a phone's loudspeaker can play of it
        return {{1, 1}, {1.59, 0.5, 0.6}, {2.3, 0.35, 1.2}, {3.5, 0.2, 2}};
    default:
        return {{1, 1}};
    }
}

double PitchAt(const Glide& glide, double share)
{
    // The values are spread evenly over the share: with three of them, 0.75 gives place 1.5,
    // halfway from the second to the third. An empty glide has no value to give and must not come
    // here.
    const double place = std::clamp(share, 0.0, 1.0) * double(glide.size() - 1);
    const auto index = TruncTo<std::size_t>(place);
    const double from = glide[index].Value, to = glide[std::min(index + 1, glide.size() - 1)].Value;
    // Moves by equal ratios, as the ear hears pitch: halfway from 200 to 800 is 400, not 500.
    // Equal values, as at the last point, need no power.
    return from == to ? from : from * std::pow(to / from, place - double(index));
}

double TimeOf(std::size_t sample) { return double(sample) / SampleRate; }

// One use only: Make moves the samples out. The layer is held by reference and must outlive the
// stroke. The members are initialised in the order of their declaration, and _length needs
// _loopLength just as _samples needs _length.
class Stroke
{
public:
    Stroke(const SoundLayer& layer, double tuning, double loopLength)
        : _layer(layer),
          _tuning(tuning),
          _loopLength(loopLength),
          _length(layer.IsSteady ? loopLength + Overlap() : layer.Attack + layer.Hold + layer.Decay),
          _samples(RoundTo<std::size_t>(_length * SampleRate))
    {}

    std::vector<float> Make(RandomStream& random)
    {
        if (_layer.Source == SoundSource::Noise)
            std::ranges::generate(_samples, [&] { return float(2 * random.NextDouble() - 1); });
        else
            AddPartials();

        // A band passes twice: once would let too much hiss through.
        for (auto& filter : _layer.Filters)
            for (int pass = filter.Kind == SoundFilter::Pass::Band ? 2 : 1; pass > 0; --pass)
                Filter(filter);

        // Comes after the filters, so that their ringing is faded too, and before the normalising,
        // so that the peak is that of the finished shape.
        for (std::size_t i = 0; i < _samples.size(); ++i)
            _samples[i] *= float(Envelope(TimeOf(i)) * Tremolo(TimeOf(i)));
        NormaliseAndDrive();
        return std::move(_samples);
    }

private:
    // A loop of 2 seconds is made 2.25 long. One of 0.1 is made 0.2 long, as it can't overlap by
    // more than itself.
    double Overlap() const { return std::min(SteadyOverlap, _loopLength); }

    // A steady wave fits into its loop a whole number of times.
    double Fitted(double rate) const
    {
        // In a loop of 2 seconds, 440.3 Hz would make 880.6 waves; 881 are taken, which is 440.5
        // Hz. At least one wave is kept, since a slow rate would otherwise round to none.
        return _layer.IsSteady ? std::max(1.0, std::round(rate * _loopLength)) / _loopLength : rate;
    }

    // Glides end in the middle of the decay: little is heard after it.
    double GlideShare(double time) const { return time / (_layer.IsSteady ? _loopLength : _length - _layer.Decay / 2); }

    double SourcePitch(double time) const
    {
        // A thump drops fast and then settles: after a quarter of its length it has gone 1 -
        // exp(-2), about 86 % of its glide.
        const double share = _layer.Source == SoundSource::Thump ? 1 - std::exp(-8 * time / _length) : GlideShare(time);
        const double semitones = _layer.Vibrato.Depth * std::sin(2 * Pi * Fitted(_layer.Vibrato.Rate) * time);
        // The vibrato, in semitones, is multiplied on after the fitting. Inside it, rounding to
        // whole waves would make a steady tone jump or lose small swings.
        return Fitted(_tuning * PitchAt(_layer.Pitches, share)) * std::exp2(semitones / 12);
    }

    void AddPartials()
    {
        const auto partials = PartialsOf(_layer.Source);
        // Carried on from block to block, so that a new pitch bends the wave without a jump. It
        // isn't wrapped at a full turn, because a turn times a ratio such as 2.76 is no whole turn
        // and the partial would click.
        double phase = 0;
        for (std::size_t first = 0; first < _samples.size(); first += Block)
        {
            const double pitch = SourcePitch(TimeOf(first));
            const double step = 2 * Pi * pitch / SampleRate;
            const double age = _layer.IsSteady ? 0 : TimeOf(first) / _layer.Decay;
            const auto block = std::span(_samples).subspan(first, std::min(Block, _samples.size() - first));
            // Leaves out what has died away, as exp(-12) is below a hundred-thousandth, and what
            // is too high. A saw at 1000 Hz keeps 17 of its 24 tones.
            for (auto& partial : partials)
                if (const double loss = ToAThousandth * partial.Damping * age;
                    loss < 12 && pitch * partial.Ratio < HighestPitch)
                    AddSine(block, partial.Gain * std::exp(-loss), phase * partial.Ratio, step * partial.Ratio);
            phase += step * Block;
        }
    }

    // each value of a sine follows from the two before it
    static void AddSine(std::span<float> samples, double gain, double phase, double step)
    {
        // sin(a + step) = 2 cos(step) sin(a) - sin(a - step), so one cosine serves the whole
        // block. This needs a constant step. Each block starts from true sines, so rounding errors
        // can't pile up.
        const double factor = 2 * std::cos(step);
        double before = gain * std::sin(phase - step), value = gain * std::sin(phase);
        for (auto& sample : samples)
        {
            sample += float(value);
            before = std::exchange(value, factor * value - before);
        }
    }

    // A state-variable filter, which stays stable however fast it glides.
    void Filter(const SoundFilter& filter)
    {
        // A greater sharpness means less damping and a stronger ring at the filter's pitch. It
        // must not be 0.
        const double damping = 1 / filter.Sharpness;
        double slope = 0, bandState = 0, lowState = 0;
        for (std::size_t i = 0; i < _samples.size(); ++i)
        {
            // The tangent and the glide are too dear for every sample. The first sample always
            // computes them, so the starting 0 is never used. The cap holds the pitch away from
            // half the sample rate, where the tangent has no bound.
            if (i % Block == 0)
                slope = std::tan(Pi * std::min(_tuning * PitchAt(filter.Pitches, GlideShare(TimeOf(i))), HighestPitch) /
                                 SampleRate);

            // Band and low of this sample depend on high, and high on them. The division solves
            // for all three at once, where using the last sample's values could become unstable at
            // high pitches.
            const double high =
                (_samples[i] - (damping + slope) * bandState - lowState) / (1 + slope * (damping + slope));
            const double band = bandState + slope * high;
            const double low = lowState + slope * band;
            bandState = band + slope * high;
            lowState = low + slope * band;

            using enum SoundFilter::Pass;
            _samples[i] = float(filter.Kind == Low ? low : filter.Kind == Band ? band : high);
        }
    }

    double Envelope(double time) const
    {
        // A quarter of a sine, from 0 to 1 and then level.
        auto rise = [](double share) { return std::sin(Pi / 2 * std::min(share, 1.0)); };
        if (_layer.IsSteady)
        {
            // equal waves add their heights, noises their energies
            const double level = rise(std::min(time, _length - time) / Overlap());
            return _layer.Source == SoundSource::Noise ? level : level * level;
        }
        // Without an attack this is never true, so there is no division by zero.
        if (time < _layer.Attack)
            return std::pow(rise(time / _layer.Attack), 2);

        // Stays at 0 through the hold and reaches 1 at the stroke's end. A stroke that isn't
        // steady needs a decay above 0.
        const double decayed = std::max(0.0, time - _layer.Attack - _layer.Hold) / _layer.Decay;
        // At the end the exponential is still 0.001; the straight line taken from it brings the
        // stroke to silence there and so prevents a click.
        return std::exp(-ToAThousandth * decayed) - decayed / 1000;
    }

    double Tremolo(double time) const
    {
        const auto& [rate, depth] = _layer.Tremolo;
        // Swings between 1 and 1 - depth and starts at 1: a depth of 0.4 goes down to 0.6. The
        // rate is fitted, so a loop closes in the same place of the swing.
        return depth == 0 ? 1 : 1 - depth * (1 - std::cos(2 * Pi * Fitted(rate) * time)) / 2;
    }

    void NormaliseAndDrive()
    {
        // The tiny start keeps a silent layer from dividing by zero; it stays silent.
        float peak = 1e-20f;
        for (float sample : _samples)
            peak = std::max(peak, std::abs(sample));

        const auto drive = float(_layer.Drive);
        // Dividing by tanh(drive) keeps the peak at 1, while quieter parts are raised: with a
        // drive of 2, half the peak becomes 0.76 / 0.96, about 0.79. Near 0 the curve is almost
        // straight, and at 0 it would be 0 / 0.
        for (auto& sample : _samples)
            sample = drive > 0.01f ? std::tanh(drive * sample / peak) / std::tanh(drive) : sample / peak;
    }

    const SoundLayer& _layer;
    double _tuning;
    double _loopLength;
    double _length;
    std::vector<float> _samples;
};

}

std::vector<float> SynthesiseLayer(const SoundLayer& layer, double tuning, double loopLength, RandomStream& random)
{
    return Stroke(layer, tuning, loopLength).Make(random);
}

}
