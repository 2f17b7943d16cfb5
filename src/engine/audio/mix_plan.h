#pragma once

#include "engine/audio/audio_samples.h"
#include "engine/audio/stereo_gain.h"

#include <cstdint>
#include <memory>

namespace Lib::Engine
{

inline constexpr std::size_t MostHeardVoices = 32;

// as many again may be running out
inline constexpr std::size_t MostPlannedVoices = 2 * MostHeardVoices;

// A line in the list of all that is to be heard from now on. The list is whole each time, so it does no harm when the
// sound thread misses one.
struct PlannedVoice
{
    std::uint64_t Id; // of one start of a source
    std::shared_ptr<const AudioSamples> Samples;
    bool IsLoop;
    std::size_t From; // the frame at which it joins, unless it is playing already
    StereoGain Gain;
};

}
