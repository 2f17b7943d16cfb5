#include "client/presentation/audio/audio_effect_proxy.h"

#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/audio/audio_key.h"
#include "engine/describe/type_builder.h"

namespace App::Client::Battle::Audio
{

void AudioEffectProxy::Play(const AudioKey& key)
{
    auto& sound = key.GetAudioData();
    _maxVolume = sound.Volume();
    sound.Play(*_audioSource);
}

void AudioEffectProxy::FadeOut(float state) { _audioSource->Volume = _maxVolume * state; }

void AudioEffectProxy::Describe(Lib::Engine::TypeBuilder<AudioEffectProxy>& type)
{
    type.Define<SceneBehaviour>({FIELD(_audioSource, .Required = true)});
}

}
