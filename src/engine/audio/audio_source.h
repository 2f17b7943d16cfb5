#pragma once

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_mixer.h"
#include "engine/audio/stereo_gain.h"
#include "engine/scene/component.h"

#include <cstdint>

namespace Lib::Engine
{

// Plays one clip at a time, at its node's place. Disabling or destroying it stops it.
class AudioSource final : public Component
{
public:
    // These two count from the next start, all others at once.
    Ref<AudioClip> Clip;
    bool Loop = false;

    float Volume = 1; // 0 to 1
    Ref<AudioMixerGroup> Group;

    // from 0, the plain sound, to 1, where distance and side count in full
    float SpatialBlend = 0;

    // at full volume within the first, then falling linearly to silence at the second
    float MinDistance = 1;
    float MaxDistance = 20;

    // at its creation, and each time it comes on again
    bool PlaysWhenEnabled = false;

    // Starts anew. One that is off, or has no clip, stays silent.
    void Play();
    void Stop();

    // By the frames' real time, so the same with and without a device.
    bool IsPlaying() const;

    // from volume, group and place
    StereoGain Gain() const;

    static void Describe(TypeBuilder<AudioSource>& type);

private:
    void OnSwitched(bool isOn) override;

    double _endTime = 0;
    std::uint64_t _voice = 0;
};

}
