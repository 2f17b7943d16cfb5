#pragma once

#include "engine/assets/asset.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

// Sources that get louder and softer together.
class AudioMixerGroup : public Asset
{
public:
    static constexpr float Silence = -80;

    AudioMixerGroup* Parent = nullptr;
    float Volume = 0;      // decibels
    std::string Parameter; // the name by which the mixer sets the volume, if any

    // the factor of this group and all above it
    float Gain() const;

    static void Describe(TypeBuilder<AudioMixerGroup>& type);

private:
    void RefuseCircle();
};

class AudioMixer : public Asset
{
public:
    std::vector<AudioMixerGroup*> Groups;

    // An unknown name answers false, or none.
    bool SetParameter(std::string_view name, float decibels);
    std::optional<float> Parameter(std::string_view name) const;

    static void Describe(TypeBuilder<AudioMixer>& type);

private:
    AudioMixerGroup* FindGroup(std::string_view parameter) const;
};

}
