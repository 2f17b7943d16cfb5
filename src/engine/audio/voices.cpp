#include "engine/audio/voices.h"

#include "engine/audio/audio_source.h"
#include "engine/base/numbers.h"
#include "engine/device/graphics_mode.h"
#include "engine/loop/clock.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace Lib::Engine::Voices
{
namespace
{

constexpr double TwinSeconds = 0.03;
constexpr int MostTwins = 2;

// The loudspeakers lag behind the frames' clock. So a voice that is no older than this joins at its first sample, and
// one that has ended stays in the plan for twice as long.
constexpr double Lag = 0.1;

struct Voice
{
    std::uint64_t Id;
    Ref<AudioSource> Source;
    Ref<AudioClip> Clip;
    bool IsLoop;
    double StartTime;
    double Length;

    StereoGain Gain{};
    bool IsHeard = false;

    // Counts long frames as short ones: a sound that started at the end of one must not be cut off.
    double LeastAge = 0;

    double Age() const { return Clock::UnscaledNow() - StartTime; }
    bool HasEnded() const { return !IsLoop && Age() >= Length; }
    float Loudness() const { return std::max(Gain.Left, Gain.Right); }
};

struct VoiceList
{
    std::vector<Voice> All;
    std::vector<Voice*> Audible;
    std::vector<PlannedVoice> Plan;
    std::uint64_t LastId = 0;

    VoiceList()
    {
        // Room for a loud fight: the moment that needs it must not pay for it.
        All.reserve(256);
        Audible.reserve(256);
        Plan.reserve(MostPlannedVoices);
    }
};

// Never ends: sources may outlive everything else.
VoiceList& voices = *new VoiceList;

bool IsGone(const Voice& voice)
{
    if (!voice.Clip)
        return true;
    if (voice.HasEnded())
        return !voice.IsHeard || voice.LeastAge > voice.Length + 2 * Lag;
    return !voice.Source;
}

// the loudest first
void FindAudible()
{
    voices.Audible.clear();
    for (auto& voice : voices.All)
    {
        if (voice.HasEnded())
            continue;
        voice.IsHeard = false;
        voice.Gain = voice.Source->Gain();
        if (voice.Loudness() > 0 && voice.Clip->Samples())
            voices.Audible.push_back(&voice);
    }
    std::ranges::sort(voices.Audible, {}, [](auto* voice) { return std::pair(-voice->Loudness(), voice->Id); });
}

bool HasEnoughTwins(const Voice& voice, std::span<Voice* const> chosen)
{
    return MostTwins <= std::ranges::count_if(chosen, [&](auto* other) {
               return other->Clip == voice.Clip && std::abs(other->StartTime - voice.StartTime) < TwinSeconds;
           });
}

void AddToPlan(const Voice& voice)
{
    auto& samples = voice.Clip->Samples();
    if (!samples || samples->Frames() == 0 || voices.Plan.size() == MostPlannedVoices)
        return;
    const auto frame = voice.Age() <= Lag ? 0 : TruncTo<std::size_t>(voice.Age() * SampleRate);
    const auto from = voice.IsLoop ? frame % samples->Frames() : std::min(frame, samples->Frames());
    voices.Plan.push_back({voice.Id, samples, voice.IsLoop, from, voice.Gain});
}

void PlanLoudest()
{
    std::size_t count = 0;
    for (auto* voice : voices.Audible)
    {
        if (count == MostHeardVoices)
            return;
        if (HasEnoughTwins(*voice, std::span(voices.Audible).first(count)))
            continue;
        voice->IsHeard = true;
        voices.Audible[count++] = voice;
        AddToPlan(*voice);
    }
}

}

std::uint64_t Start(AudioSource& source)
{
    if (CurrentGraphicsMode() == GraphicsMode::None)
        return 0;
    voices.All.push_back(
        {++voices.LastId, &source, source.Clip, source.Loop, Clock::UnscaledNow(), source.Clip->Length()});
    return voices.LastId;
}

void Stop(std::uint64_t id)
{
    std::erase_if(voices.All, [&](auto& voice) { return voice.Id == id; });
}

const std::vector<PlannedVoice>& Plan()
{
    std::erase_if(voices.All, IsGone);
    FindAudible();

    voices.Plan.clear();
    PlanLoudest();
    for (auto& voice : voices.All)
    {
        if (voice.HasEnded())
            AddToPlan(voice);
        voice.LeastAge += std::min(Clock::UnscaledDelta(), Lag);
    }
    return voices.Plan;
}

const std::vector<PlannedVoice>& LastPlan() { return voices.Plan; }

Ref<AudioClip> ClipOf(std::uint64_t id)
{
    auto found = std::ranges::find(voices.All, id, &Voice::Id);
    return found == voices.All.end() ? nullptr : found->Clip;
}

void Clear()
{
    voices.All.clear();
    voices.Plan.clear();
}

}
