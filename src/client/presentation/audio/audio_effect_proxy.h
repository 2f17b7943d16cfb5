#pragma once

#include "engine/audio/audio_source.h"
#include "engine/scene/scene_behaviour.h"

namespace App::Client::Battle::Audio
{

class AudioData;
class AudioKey;

// On the view of a sound that the battle server started.
class AudioEffectProxy final : public Lib::Engine::SceneBehaviour
{
public:
    void Play(const AudioKey& key);

    // from 1, the full volume, to 0
    void FadeOut(float state);

    static void Describe(Lib::Engine::TypeBuilder<AudioEffectProxy>& type);

private:
    Lib::Engine::Ref<Lib::Engine::AudioSource> _audioSource;
    float _maxVolume = 0;
};

}
