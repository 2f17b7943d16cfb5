#pragma once

#include "engine/audio/mix_plan.h"

#include <array>
#include <atomic>
#include <span>
#include <vector>

namespace Lib::Engine
{

// Adds voices up to one stereo sound, between two threads: one hands plans over, the other one mixes.
//
// - Mixing never allocates, frees or waits.
// - Nothing clicks: changes of gain, stops and late joins are ramped over 5 ms, and loops have no gap.
// - A soft limiter keeps the sum below 1.
class SoundMix
{
public:
    // The planning thread. What the plan lacks fades out.
    void Hand(std::span<const PlannedVoice> voices);

    // The mixing thread: fills whole frames.
    void Mix(std::span<float> samples);

private:
    struct Line
    {
        std::uint64_t Id = 0; // 0 for none
        const AudioSamples* Samples = nullptr;
        bool IsLoop = false;
        std::size_t Frame = 0;
        StereoGain Target;
    };

    struct Plan
    {
        std::uint64_t Number = 0;
        std::array<Line, MostPlannedVoices> Lines;
        std::size_t Count = 0;
    };

    struct Playing : Line
    {
        std::uint64_t LastPlan = 0;
        StereoGain Gain;
        std::size_t RampLeft = 0;

        void RampTo(StereoGain target);
        void AddTo(std::span<float> samples);
    };

    struct KeptSamples
    {
        std::shared_ptr<const AudioSamples> Samples;
        std::uint64_t LastPlan;
    };

    void Keep(const std::shared_ptr<const AudioSamples>& samples);
    void Follow(const Plan& plan);
    void Limit(std::span<float> samples);

    // Each thread has one of three plans, and swaps it for the one between them.
    static constexpr int IsFresh = 4;
    std::array<Plan, 3> _plans;
    std::atomic<int> _between = 1;

    // The mixing thread reads no samples that only older plans named.
    std::atomic<std::uint64_t> _oldestPlanInUse = 0;

    // of the planning thread
    int _written = 0;
    std::uint64_t _planNumber = 0;
    std::vector<KeptSamples> _kept;

    // of the mixing thread
    int _read = 2;
    std::array<Playing, 2 * MostPlannedVoices> _playing;
    float _peak = 0;
};

}
