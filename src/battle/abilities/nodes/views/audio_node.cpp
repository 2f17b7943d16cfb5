/*
 * Fills the entity of an audio node with what clients need to play a sound, and limits how long it
 * runs. Init chooses the key and takes fade-out and duration from its audio data. Without a key it
 * turns to KeepSilent, which disables the entity before it has run. The components set here belong
 * to the archetype that GetComponentTypes gives.
 */
#include "battle/abilities/nodes/views/audio_node.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/components/audio_effect.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/space/space_components.h"
#include "core/logging/debug_logger.h"
#include "engine/base/checked.h"
#include "engine/loop/clock.h"

#include <limits>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using App::Client::Battle::Audio::AudioEffect;
using Component::DestroyAfterFadeOut;
using Component::Identity;
using Component::Lifecycle::DeactivationTimer;
using Component::Movement::ExternalVelocity;

void AudioPart::Init(const EffectContext& context, Entity entity)
{
    // The fixed key wins. The port is read only when there is none.
    auto* key = AudioKey ? AudioKey : ParametrizedAudioKey.GetValue(context);
    if (!key)
        return KeepSilent(context, entity);

    auto& entities = context.EntityManager();
    auto& sound = key->GetAudioData();
    entities.Set(entity, Lib::Engine::Deref(context.IdentityFabric).AllocateIdentity());
    entities.Set(entity, AudioEffect(*key));
    // A sound that isn't destroyed after its fade-out gets 0, whatever duration its data holds.
    entities.Set(entity, DestroyAfterFadeOut{sound.IsDestroyedAfterFadeOut() ? sound.FadeoutDuration() : 0});
    // A loop gets 2147483647, the largest 32-bit value, so that in practice only an interruption
    // ends it. Any other sound gets its length, passed along with the clock's fixed step.
    entities.Set(entity, sound.IsLooping() ? DeactivationTimer(std::numeric_limits<std::int32_t>::max())
                                           : DeactivationTimer(sound.Length(), float(Lib::Engine::Clock::FixedStep())));
}

void AudioPart::KeepSilent(const EffectContext& context, Entity entity) const
{
    auto& entities = context.EntityManager();
    // IgnoreIfNull only silences the log. The entity is disabled either way.
    if (!IgnoreIfNull)
        Lib::Engine::Logging::DebugLogger::LogError(_node ? _node->ToString() : "AudioNode", "AudioKey is null!",
                                                    &context.EffectConfig);
    entities.Set(entity, DeactivationTimer(0));

    // the start that led here is taken back, since nothing would run
    entities.Remove<Component::Lifecycle::TagActivateRequest>(entity);
    entities.Add<ECS::Disabled>(entity);
}

// ExternalVelocity is part of the entity too, though Init gives it no value.
ECS::Archetype AudioPart::GetComponentTypes()
{
    return ECS::Archetype::Of<Identity, AudioEffect, DestroyAfterFadeOut, DeactivationTimer, ExternalVelocity>();
}

void AudioPart::Describe(Lib::Engine::TypeBuilder<AudioPart>& type)
{
    type.Define<NodePart>({FIELD(AudioKey), FIELD(ParametrizedAudioKey), FIELD(IgnoreIfNull)});
}

void AudioNode::Describe(Lib::Engine::TypeBuilder<AudioNode>& type)
{
    type.Define<ACompositeEcsNode>({FIELD(Transform), FIELD(Audio)});
}

}
