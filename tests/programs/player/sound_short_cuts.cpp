#include "tests/programs/player/sound_short_cuts.h"

#include "battle/foundation/audio/audio_database.h"
#include "engine/audio/sound.h"
#include "engine/audio/voices.h"
#include "engine/base/files.h"
#include "engine/base/numbers.h"
#include "engine/render/png_file.h"
#include "tests/programs/player/player.h"
#include "tools/art/sound/sound_picture.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <ranges>
#include <set>

namespace Walks
{

using namespace Lib::Engine;
using App::Client::Battle::Audio::AudioDatabase;

namespace
{

// in seconds, beyond a recording's own length: frames may be slow
constexpr double PatienceForRecording = 60;

// A step between two samples beyond those beside it: no sound of ours makes one, but one that is cut off does.
constexpr float Step = 0.3f;

constexpr float FullScale = 0.999f;

// A sound that ends so many seconds early was not cut off.
constexpr double Slack = 0.1;

struct Start
{
    std::uint64_t Voice;
    double Time;
    std::string Key;
    std::string Clip;
    StereoGain Gain;
    double Length; // of the clip; 0 of a loop
    double End = 0;
};

// The name of the key that plays the clip, or else that of the clip.
std::string KeyOf(AudioClip& clip)
{
    for (auto& category : AudioDatabase::Instance().Categories())
        for (auto& [key, data] : category.AudioDatas)
            if (std::ranges::count(data->Clips(), &clip) > 0)
                return key->Name();
    return clip.Name();
}

class Recording
{
public:
    Recording(std::string name, double seconds) : _name(std::move(name)), _seconds(seconds)
    {
        // what was playing at the end of the one before fades here
        std::array<float, SampleRate / 50> before;
        MixSound(before);
    }

    bool IsComplete() const { return Length() >= _seconds; }

    void Add(double seconds)
    {
        NoteStarts(seconds);
        _time += seconds;
        const auto frames = RoundTo<std::size_t>(std::min(_time, _seconds) * SampleRate) - _samples.size() / 2;
        const auto begin = _samples.size();
        _samples.resize(begin + 2 * frames);
        MixSound(std::span(_samples).subspan(begin));
    }

    // as a whole file of 16-bit stereo
    std::string ToWav() const
    {
        const auto samples = AudioSamples::FromFloats(2, _samples);
        const auto size = std::uint32_t(samples.Values.size() * sizeof(std::int16_t));
        std::string wav;
        auto write = [&](auto value) { wav.append(reinterpret_cast<const char*>(&value), sizeof value); };
        wav += "RIFF";
        write(std::uint32_t(36 + size));
        wav += "WAVEfmt ";
        write(std::uint32_t(16));
        write(std::uint16_t(1));
        write(std::uint16_t(2));
        write(std::uint32_t(SampleRate));
        write(std::uint32_t(SampleRate * 4));
        write(std::uint16_t(4));
        write(std::uint16_t(16));
        wav += "data";
        write(size);
        wav.append(reinterpret_cast<const char*>(samples.Values.data()), size);
        return wav;
    }

    PngPicture ToPicture() const { return Lib::Art::DrawSound(AudioSamples::FromFloats(2, _samples), 1600, 600); }

    float Peak() const
    {
        float peak = 0;
        for (float sample : _samples)
            peak = std::max(peak, std::abs(sample));
        return peak;
    }

    // decibels of the mean energy
    double Mean() const
    {
        double energy = 0;
        for (float sample : _samples)
            energy += double(sample) * sample;
        return 10 * std::log10(energy / double(std::max<std::size_t>(_samples.size(), 1)) + 1e-12);
    }

    float LargestStep() const
    {
        auto stepAt = [&](std::size_t i) { return std::abs(_samples[i] - _samples[i - 2]); };
        float step = 0;
        for (std::size_t i = 4; i + 2 < _samples.size(); ++i)
            step = std::max(step, stepAt(i) - std::max(stepAt(i - 2), stepAt(i + 2)));
        return step;
    }

    void Print() const
    {
        fmt::print("         {}: peak {:.3f}, mean {:.1f} dB, largest step {:.3f}\n", _name, Peak(), Mean(),
                   LargestStep());
        for (auto& start : Starts)
        {
            fmt::print("         {:6.2f}  {:20} {:.2f} {:.2f}", start.Time, start.Clip, start.Gain.Left,
                       start.Gain.Right);
            const double heard = start.End - start.Time;
            if (start.End < _time && heard < start.Length - Slack)
                fmt::print("  cut after {:.2f} of {:.2f} s", heard, start.Length);
            fmt::print("\n");
        }
        std::fflush(stdout);
    }

    const std::string& Name() const { return _name; }
    std::vector<Start> Starts;
    std::set<std::string> AtEnd; // what was still playing

private:
    double Length() const { return double(_samples.size() / 2) / SampleRate; }

    void NoteStarts(double seconds)
    {
        AtEnd.clear();
        for (auto& voice : Voices::LastPlan())
        {
            auto clip = Voices::ClipOf(voice.Id);
            if (!clip)
                continue;
            const auto key = KeyOf(*clip);
            AtEnd.insert(key);
            auto start = std::ranges::find(Starts, voice.Id, &Start::Voice);
            if (start == Starts.end())
                start = Starts.insert(
                    start, {voice.Id, _time, key, clip->Name(), voice.Gain, voice.IsLoop ? 0 : clip->Length()});
            start->End = _time + seconds;
        }
    }

    std::string _name;
    double _seconds;
    double _time = 0;
    std::vector<float> _samples;
};

// The last one is the one that runs, or is asked about.
std::vector<Recording> recordings;

void Finish(Player& player)
{
    auto& recording = recordings.back();
    Files::WriteWhole(player.OutFile(recording.Name() + ".wav"), recording.ToWav());
    Files::WriteWhole(player.OutFile(recording.Name() + ".png"), WritePng(recording.ToPicture()));
    recording.Print();
}

const Recording& LastRecording(Player& player)
{
    if (recordings.empty())
        Fail("nothing has been recorded");
    player.WaitUntil(PatienceForRecording,
                     [] { return recordings.back().IsComplete() ? Obstacle() : "the recording goes on"; });
    return recordings.back();
}

Action ExpectKey(std::string key, Words& words)
{
    const auto count = words.Take("some") ? std::nullopt : std::optional(int(words.Number("a count or some", 0, 1000)));
    const std::string side = words.Take("left") ? "left" : words.Take("right") ? "right" : "";
    return [=](Player& player) {
        int starts = 0;
        float right = 0;
        for (auto& start : LastRecording(player).Starts)
            if (start.Key == key)
            {
                ++starts;
                right += start.Gain.Right - start.Gain.Left;
            }
        if (count ? starts != *count : starts == 0)
            Fail(fmt::format("{} was heard {} times", key, starts));
        if ((side == "right" && right <= 0) || (side == "left" && right >= 0))
            Fail(fmt::format("{} was not louder on the {}", key, side));
    };
}

void ExpectClean(Player& player)
{
    auto& recording = LastRecording(player);
    if (recording.Peak() >= FullScale)
        Fail("samples are cut off");
    if (recording.LargestStep() >= Step)
        Fail(fmt::format("the wave has a step of {:.2f}", recording.LargestStep()));
}

}

Action Listen(Words& words)
{
    const auto name = words.Name();
    return [=, seconds = words.Number("seconds", 0.1, 600)](Player& player) {
        if (player.AfterFrame)
            Fail("another recording goes on");
        recordings.emplace_back(name, seconds);
        player.AfterFrame = [&player](double frame) {
            recordings.back().Add(frame);
            if (!recordings.back().IsComplete())
                return true;
            Finish(player);
            return false;
        };
    };
}

Action ExpectHeard(Words& words)
{
    const auto what = words.Word("a key, only, nothing, clean or below");
    if (what == "clean")
        return &ExpectClean;
    if (what == "nothing")
        return [](Player& player) {
            if (LastRecording(player).Peak() > 0)
                Fail("something was heard");
        };
    if (what == "only")
    {
        const auto keys = words.RemainingWords();
        return [keys = std::set(keys.begin(), keys.end())](Player& player) {
            auto& left = LastRecording(player).AtEnd;
            if (left != keys)
                Fail(fmt::format("at its end these were heard: {}", fmt::join(left, ", ")));
        };
    }
    if (what != "below")
        return ExpectKey(what, words);

    const auto other = words.Name();
    return [=, decibels = words.Number("decibels", 0, 100)](Player& player) {
        const double mean = LastRecording(player).Mean();
        auto louder = std::ranges::find(recordings, other, &Recording::Name);
        if (louder == recordings.end())
            Fail("there is no recording " + other);
        if (mean > louder->Mean() - decibels)
            Fail(fmt::format("it lies only {:.1f} dB below", louder->Mean() - mean));
    };
}

}
