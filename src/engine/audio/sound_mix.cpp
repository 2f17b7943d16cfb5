/*
 * Mixes planned voices into stereo, with no lock between the two threads. Hand fills a plan and
 * swaps it in; Mix takes it if it is fresh, and Follow matches its lines with the voices already
 * playing. Each voice then adds itself along its ramp, and Limit tames the sum. In return Mix
 * tells the oldest plan whose samples it may still read, and Hand lets go of those that only older
 * plans named.
 */
#include "engine/audio/sound_mix.h"

#include <algorithm>
#include <cmath>

namespace Lib::Engine
{
namespace
{

constexpr std::size_t RampFrames = SampleRate * 5 / 1000;

// Below the knee the limiter changes nothing. Above it, it turns the sound down at once, and back up within some tenths
// of a second.
constexpr float Knee = 0.75f;
// The peak falls to about 37% in 0.2 seconds, unless a louder sample raises it.
constexpr float PeakDecay = 1 - 1 / (0.2f * SampleRate);

void AddFrames(const AudioSamples& from, std::size_t first, std::span<float> to, StereoGain gain, StereoGain step)
{
    // With one channel, channels - 1 is 0, and both ears get the same value.
    const std::size_t channels = from.Channels;
    const auto* values = from.Values.data() + first * channels;
    for (std::size_t i = 0; i < to.size() / 2; ++i)
    {
        to[2 * i] += float(values[i * channels]) * (gain.Left + step.Left * float(i)) / FullSample;
        to[2 * i + 1] += float(values[i * channels + channels - 1]) * (gain.Right + step.Right * float(i)) / FullSample;
    }
}

}

void SoundMix::Hand(std::span<const PlannedVoice> voices)
{
    auto& plan = _plans[_written];
    plan.Number = ++_planNumber;
    plan.Count = std::min(voices.size(), plan.Lines.size());
    for (std::size_t i = 0; i < plan.Count; ++i)
    {
        auto& voice = voices[i];
        plan.Lines[i] = {voice.Id, voice.Samples.get(), voice.IsLoop, voice.From, voice.Gain};
        Keep(voice.Samples);
    }
    // The low bits are the plan's index. With 0 written and 1 between, 4 goes in and 1 comes out,
    // to be filled next. A plan that was never read comes back the same way.
    _written = _between.exchange(_written | IsFresh) & ~IsFresh;

    const auto oldest = _oldestPlanInUse.load();
    std::erase_if(_kept, [&](auto& kept) { return kept.LastPlan < oldest; });
}

// Lines carry bare pointers, so this share keeps the samples alive until the mix is done with
// them.
void SoundMix::Keep(const std::shared_ptr<const AudioSamples>& samples)
{
    if (auto kept = std::ranges::find(_kept, samples, &KeptSamples::Samples); kept != _kept.end())
        kept->LastPlan = _planNumber;
    else
        _kept.push_back({samples, _planNumber});
}

void SoundMix::Mix(std::span<float> samples)
{
    // Swapping without a fresh plan would bring back an older one.
    if (_between.load() & IsFresh)
    {
        _read = _between.exchange(_read) & ~IsFresh;
        Follow(_plans[_read]);
    }

    std::ranges::fill(samples, 0.0f);
    const auto planNumber = _plans[_read].Number;
    auto oldest = planNumber;
    for (auto& voice : _playing)
    {
        if (voice.Id == 0)
            continue;
        voice.AddTo(samples);

        // One that has played to its end stays for as long as plans name it, or it would join again.
        if (voice.LastPlan < planNumber && voice.RampLeft == 0)
            voice = {};
        else
            oldest = std::min(oldest, voice.LastPlan);
    }
    // Stored only after the voices were added: from now on Hand may free what older plans named.
    _oldestPlanInUse = oldest;
    Limit(samples);
}

void SoundMix::Follow(const Plan& plan)
{
    for (auto& line : std::span(plan.Lines).first(plan.Count))
    {
        auto voice =
            std::ranges::find_if(_playing, [&](auto& one) { return one.Id == line.Id && one.Samples == line.Samples; });
        if (voice == _playing.end())
        {
            voice = std::ranges::find(_playing, 0u, &Playing::Id);
            // All places are taken. A later plan that still names the voice can bring it in, at
            // the frame given there.
            if (voice == _playing.end())
                continue;

            // A ramp would blunt the attack of a blow. Loops begin anywhere in their wave.
            static_cast<Line&>(*voice) = line;
            // With gain and target equal, the RampTo below does nothing and the sound starts at
            // full gain. Otherwise it rises from zero.
            voice->Gain = voice->Target = line.Frame == 0 && !line.IsLoop ? line.Target : StereoGain{};
        }
        voice->LastPlan = plan.Number;
        voice->RampTo(line.Target);
    }

    for (auto& voice : _playing)
        if (voice.LastPlan < plan.Number)
            voice.RampTo({});
}

void SoundMix::Playing::RampTo(StereoGain target)
{
    // Each plan repeats its targets, and a ramp under way must not start over.
    if (target == Target)
        return;
    Target = target;
    RampLeft = RampFrames;
}

// In pieces that end with the ramp or the clip.
void SoundMix::Playing::AddTo(std::span<float> samples)
{
    const auto length = Samples->Frames();
    while (samples.size() >= 2 && Frame < length)
    {
        auto count = std::min(samples.size() / 2, length - Frame);
        StereoGain step;
        if (RampLeft > 0)
        {
            // With 220 frames of ramp left, a buffer of 512 is done in pieces of 220 and 292.
            count = std::min(count, RampLeft);
            step = {(Target.Left - Gain.Left) / float(RampLeft), (Target.Right - Gain.Right) / float(RampLeft)};
            RampLeft -= count;
        }
        AddFrames(*Samples, Frame, samples.first(2 * count), Gain, step);

        Gain = RampLeft == 0 ? Target
                             : StereoGain{Gain.Left + step.Left * float(count), Gain.Right + step.Right * float(count)};
        samples = samples.subspan(2 * count);
        Frame = IsLoop ? (Frame + count) % length : Frame + count;
    }
    // A clip that ended within its ramp would never finish it, and Mix would never free its place.
    if (Frame >= length)
        RampLeft = 0;
}

void SoundMix::Limit(std::span<float> samples)
{
    for (std::size_t i = 0; i + 1 < samples.size(); i += 2)
    {
        _peak = std::max({_peak * PeakDecay, std::abs(samples[i]), std::abs(samples[i + 1]), Knee});
        if (_peak == Knee)
            continue;

        const float over = _peak - Knee, room = 1 - Knee;
        // A peak of 1.25 is 0.5 over the knee and comes down to about 0.917; higher ones approach
        // 1. Both ears share the factor, so the sound keeps its side.
        const float gain = (Knee + room * over / (over + room)) / _peak;
        samples[i] *= gain;
        samples[i + 1] *= gain;
    }
}

}
