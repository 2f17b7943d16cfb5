#pragma once

#include "core/bus/unsubscriber.h"
#include "engine/audio/audio_source.h"
#include "engine/base/curve.h"
#include "engine/scene/scene_behaviour.h"

namespace App::Client::Battle::Audio
{

class AudioKey;

// A sound that belongs to a place, a screen or a visual effect.
//
// It plays once, at its creation. What comes from a pool, or is shown many times, plays at each enabling instead.
class AudioEffectStatic final : public Lib::Engine::SceneBehaviour
{
public:
    // anew; also for the events of clips
    void PlaySound();

    static void Describe(Lib::Engine::TypeBuilder<AudioEffectStatic>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    Lib::Engine::Fiber FadeIn(float volume);

    AudioKey* _audioKey = nullptr;
    Lib::Engine::Ref<Lib::Engine::AudioSource> _audioSource; // without one, that of its node
    bool _playsAtEachEnabling = false;
    bool _waitForPlayerDeploy = false;
    bool _fadeIn = false;
    float _fadeInDuration = 1; // seconds
    Lib::Engine::Curve _fadeCurve{{{0, 0, 1, 1}, {1, 1, 1, 1}}};

    Lib::Engine::FiberHandle _fade;
    Lib::Basis::Unsubscriber _unsubscriber;
};

}
