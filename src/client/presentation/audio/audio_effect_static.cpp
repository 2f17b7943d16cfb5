#include "client/presentation/audio/audio_effect_static.h"

#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/audio/audio_key.h"
#include "client/battle/hud/deployment/deploy_messages.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_node.h"

#include <algorithm>

namespace App::Client::Battle::Audio
{

using namespace Lib::Engine;

void AudioEffectStatic::OnCreated()
{
    if (!_audioSource)
        _audioSource = Node().FindComponent<AudioSource>();
    if (!_waitForPlayerDeploy && !_playsAtEachEnabling)
        PlaySound();
}

void AudioEffectStatic::OnEnabled()
{
    if (_waitForPlayerDeploy)
        Lib::Basis::SubscribeWith<Views::DeployViewHidden>(
            Lib::Basis::MessagePubSub::Instance(), [this](auto&) { PlaySound(); }, _unsubscriber);
    else if (_playsAtEachEnabling)
        PlaySound();
}

void AudioEffectStatic::PlaySound()
{
    if (!_audioKey)
        return;
    auto& sound = _audioKey->GetAudioData();
    sound.Play(*_audioSource);
    if (!_fadeIn)
        return;

    _audioSource->Volume = 0;
    _fade.Stop();
    _fade = StartFiber(*this, FadeIn(sound.Volume()));
}

Fiber AudioEffectStatic::FadeIn(float volume)
{
    for (float time = 0; time < _fadeInDuration; time += float(Clock::Delta()))
    {
        const float part = std::clamp(_fadeCurve.Evaluate(time / _fadeInDuration), 0.0f, 1.0f);
        _audioSource->Volume = volume * part;
        co_await NextFrame();
    }
    _audioSource->Volume = volume;
}

void AudioEffectStatic::Describe(TypeBuilder<AudioEffectStatic>& type)
{
    type.Needs<AudioSource>();
    type.Define<SceneBehaviour>({
        FIELD(_audioKey, .IsMain = true, .Required = true),
        FIELD(_audioSource),
        FIELD(_playsAtEachEnabling),
        FIELD(_waitForPlayerDeploy),
        FIELD(_fadeIn),
        FIELD(_fadeInDuration),
        FIELD(_fadeCurve),
    });
    type.Operations({OPERATION(PlaySound)});
}

}
