#include "client/presentation/audio/actor_audio_holder.h"

#include "battle/foundation/audio/audio_database.h"
#include "client/presentation/actors/animation_listeners.h"
#include "client/presentation/actors/control_material_proxy.h"
#include "client/presentation/equipment/mannequin.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine_support/pooling/object_pool.h"

namespace App::Client::Battle::Audio
{

using Lib::Engine::Clock;
using Lib::Engine::Pooling::ObjectPool;
using Views::Actors::FootAnimationEventListener;
using Views::Equipment::Attachment::Mannequin;

// less than the quickest weapon needs
constexpr double SecondsBetweenCries = 0.45;

void ActorAudioHolder::OnEnabled()
{
    _look = Node().FindComponent<Mechanic::Battle::Impl::Client::ControlMaterialProxy>();
    if (!_stepsAudioKey || _isListeningToFeet)
        return;

    auto mannequin = Node().FindComponentBelow<Mannequin>(true);
    auto feet = mannequin ? mannequin->Node().FindComponent<FootAnimationEventListener>() : nullptr;
    if (!feet)
        return;
    _leftFoot = feet->OnFootL.Add({this, &ActorAudioHolder::PlayStep});
    _rightFoot = feet->OnFootR.Add({this, &ActorAudioHolder::PlayStep});
    _isListeningToFeet = true;
}

void ActorAudioHolder::PlayDamageSound()
{
    auto isHeard = [](const Source& source) { return source && source->IsPlaying(); };
    const double now = Clock::UnscaledNow();
    if (now < _silentUntil || isHeard(_damageReceivedSource) || isHeard(_deathSource))
        return;
    _silentUntil = now + SecondsBetweenCries;
    Play(_damageReceivedAudioKey, _damageReceivedSource);
}

void ActorAudioHolder::SetDown(bool isDown)
{
    if (std::exchange(_isDown, isDown) && !isDown)
        Play(_raisedAudioKey, _raisedSource);
}

void ActorAudioHolder::Play(const AudioKey* key, Source& source)
{
    if (!key || !AudioDatabase::Instance().AudioIsOn() || (_look && !_look->IsVisible()))
        return;
    if (!source)
        source = &AudioData::CreateAudioSourceForTarget(GetTransform());
    key->GetAudioData().Play(*source);
}

void ActorAudioHolder::TearDown()
{
    _leftFoot.Dispose();
    _rightFoot.Dispose();
    _isListeningToFeet = false;
    _isDown = false;
    _silentUntil = 0;

    for (auto* source : {&_stepsSource, &_damageReceivedSource, &_deathSource, &_raisedSource})
        if (*source)
        {
            (*source)->Clip = nullptr;
            ObjectPool::ReturnOrDestroy((*source)->Node());
            *source = nullptr;
        }
}

void ActorAudioHolder::Describe(Lib::Engine::TypeBuilder<ActorAudioHolder>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_stepsAudioKey),
        FIELD(_damageReceivedAudioKey),
        FIELD(_deathAudioKey),
        FIELD(_raisedAudioKey),
    });
}

}
