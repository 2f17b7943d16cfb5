/*
 * Works out a group's loudness as a factor, and lets a mixer change or read a group's volume by
 * name. Gain walks up the parents at each call and stores nothing, so a volume set through the
 * mixer counts from the next call.
 */
#include "engine/audio/audio_mixer.h"

#include "engine/base/error.h"
#include "engine/describe/type_builder.h"

#include <algorithm>
#include <cmath>

namespace Lib::Engine
{

constexpr int MostLevels = 16;
constexpr float Loudest = 20;

float AudioMixerGroup::Gain() const
{
    // Decibels add up where factors multiply: -6 under a parent of -6 makes -12, a factor of about
    // 0.25.
    float decibels = 0;
    auto* group = this;
    for (int level = 0; group && level < MostLevels; ++level, group = group->Parent)
    {
        // Written as a negation so that NaN is silent too.
        if (!(group->Volume > Silence))
            return 0;
        decibels += group->Volume;
    }
    return std::pow(10.0f, std::min(decibels, Loudest) / 20);
}

void AudioMixerGroup::RefuseCircle()
{
    // After 16 steps the chain must have ended, so a group has at most 15 above it.
    auto* group = this;
    for (int level = 0; group && level < MostLevels; ++level)
        group = group->Parent;
    if (group)
        throw InvalidOperationError("The parents of the group " + Name() + " form a circle.");
}

void AudioMixerGroup::Describe(TypeBuilder<AudioMixerGroup>& type)
{
    type.Define<Asset>({FIELD(Parent), FIELD(Volume), FIELD(Parameter)});
    type.Prepare<&AudioMixerGroup::RefuseCircle>();
}

bool AudioMixer::SetParameter(std::string_view name, float decibels)
{
    auto* group = FindGroup(name);
    if (group)
        group->Volume = decibels;
    return group != nullptr;
}

std::optional<float> AudioMixer::Parameter(std::string_view name) const
{
    auto* group = FindGroup(name);
    return group ? std::optional(group->Volume) : std::nullopt;
}

AudioMixerGroup* AudioMixer::FindGroup(std::string_view parameter) const
{
    // The first match wins. An empty name finds nothing, not the groups without a parameter.
    for (auto* group : Groups)
        if (group && !parameter.empty() && group->Parameter == parameter)
            return group;
    return nullptr;
}

void AudioMixer::Describe(TypeBuilder<AudioMixer>& type) { type.Define<Asset>({FIELD(Groups)}); }

}
