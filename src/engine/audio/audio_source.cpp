#include "engine/audio/audio_source.h"

#include "engine/audio/audio_listener.h"
#include "engine/audio/voices.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/transform.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <limits>

namespace Lib::Engine
{
namespace
{

// A sound in one ear alone is unpleasant with headphones.
constexpr float WidestPan = 0.7f;

// NaN gives 0: one such sample would silence the whole mix
float Share(float value) { return value > 0 ? std::min(value, 1.0f) : 0; }

StereoGain SpatialGain(const AudioSource& source, const Transform& ears)
{
    const auto offset = source.GetTransform().Position() - ears.Position();
    const float distance = glm::length(offset);
    const float near =
        distance <= source.MinDistance
            ? 1
            : Share((source.MaxDistance - distance) / std::max(source.MaxDistance - source.MinDistance, 0.0f));

    // By the offset, not the direction: else a step at the listener's own feet would jump from ear to ear.
    const float side = glm::dot(offset, ears.Right()) / (source.MaxDistance / 2);
    return {near * (1 - WidestPan * Share(side)), near * (1 - WidestPan * Share(-side))};
}

}

void AudioSource::Play()
{
    Stop();
    if (!IsOn() || !Clip || Clip->Length() <= 0)
        return;
    _endTime = Loop ? std::numeric_limits<double>::infinity() : Clock::UnscaledNow() + Clip->Length();
    _voice = Voices::Start(*this);
}

void AudioSource::Stop()
{
    // The loudspeakers lag behind the clock: what has ended here may still run out there.
    if (IsPlaying())
        Voices::Stop(_voice);
    _endTime = 0;
}

bool AudioSource::IsPlaying() const { return Clock::UnscaledNow() < _endTime; }

StereoGain AudioSource::Gain() const
{
    const float volume = Share(Volume) * (Group ? Group->Gain() : 1);
    const float blend = Share(SpatialBlend);
    auto* listener = AudioListener::Current();
    if (!listener || blend == 0)
        return {volume, volume};

    const auto spatial = SpatialGain(*this, listener->GetTransform());
    return {volume * std::lerp(1.0f, spatial.Left, blend), volume * std::lerp(1.0f, spatial.Right, blend)};
}

void AudioSource::OnSwitched(bool isOn)
{
    if (!isOn)
        Stop();
    else if (PlaysWhenEnabled)
        Play();
}

void AudioSource::Describe(TypeBuilder<AudioSource>& type)
{
    type.Define<Component>({
        FIELD(Clip),
        FIELD(Loop),
        FIELD(Volume),
        FIELD(Group),
        FIELD(SpatialBlend),
        FIELD(MinDistance),
        FIELD(MaxDistance),
        FIELD(PlaysWhenEnabled),
    });
    type.Operations({OPERATION(Play), OPERATION(Stop)});
}

}
