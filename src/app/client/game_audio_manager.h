#pragma once

#include "core/bus/unsubscriber.h"
#include "engine/scene/scene_behaviour.h"

#include <string>

namespace Lib::Engine
{
class AudioMixer;
}

namespace App::Client
{

// Keeps the mixer at the volume of the player's settings.
class GameAudioManager final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<GameAudioManager>& type);

private:
    void OnStarted() override;
    void OnDestroyed() override { _unsubscriber.UnsubscribeAll(); }

    void SetVolume(float volume);
    void OnAudioSwitched(bool isOn);

    Lib::Engine::Ref<Lib::Engine::AudioMixer> _mixer;
    std::string _volumeParameter;
    float zeroVolume = -80; // decibels

    Lib::Basis::Unsubscriber _unsubscriber;
};

}
