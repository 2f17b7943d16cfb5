#pragma once

#include "engine/audio/audio_source.h"
#include "engine/base/event_list.h"
#include "engine/scene/scene_behaviour.h"
#include "engine_support/pooling/poolable_object.h"

namespace Mechanic::Battle::Impl::Client
{
class ControlMaterialProxy;
}

namespace App::Client::Battle::Audio
{

class AudioKey;

// The sounds of an actor's own body. Nobody hears whom he may not see.
class ActorAudioHolder final : public Lib::Engine::SceneBehaviour, public Lib::Engine::Pooling::ITearDown
{
public:
    // Not over another cry of his, nor at each of many quick blows: flames would make him stutter.
    void PlayDamageSound();
    void PlayerDeathSound() { Play(_deathAudioKey, _deathSource); }

    // Told again and again; he is heard when somebody has raised him.
    void SetDown(bool isDown);

    void TearDown() override;

    static void Describe(Lib::Engine::TypeBuilder<ActorAudioHolder>& type);

private:
    using Source = Lib::Engine::Ref<Lib::Engine::AudioSource>;

    void OnEnabled() override;
    void PlayStep() { Play(_stepsAudioKey, _stepsSource); }
    void Play(const AudioKey* key, Source& source);

    AudioKey* _stepsAudioKey = nullptr;
    AudioKey* _damageReceivedAudioKey = nullptr;
    AudioKey* _deathAudioKey = nullptr;
    AudioKey* _raisedAudioKey = nullptr;

    // Pooled ones. Most actors make few sounds, so each takes one with its first.
    Source _stepsSource;
    Source _damageReceivedSource;
    Source _deathSource;
    Source _raisedSource;

    Lib::Engine::Ref<Mechanic::Battle::Impl::Client::ControlMaterialProxy> _look;
    double _silentUntil = 0;
    bool _isListeningToFeet = false;
    bool _isDown = false;
    Lib::Engine::Subscription _leftFoot;
    Lib::Engine::Subscription _rightFoot;
};

}
