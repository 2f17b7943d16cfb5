#pragma once

#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/data_ports.h"
#include "battle/abilities/effects/transform_part.h"
#include "battle/foundation/audio/audio_key.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

class AudioPart final : public NodePart
{
public:
    App::Client::Battle::Audio::AudioKey* AudioKey = nullptr;

    // in place of a fixed one
    DataInputPort<App::Client::Battle::Audio::AudioKey*> ParametrizedAudioKey;

    // no key is no error
    bool IgnoreIfNull = false;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<AudioPart>& type);

private:
    void KeepSilent(const EffectContext& context, Entity entity) const;
};

// Lets clients play a sound. It runs as long as the sound lasts, a loop until it is interrupted.
class AudioNode final : public ACompositeEcsNode
{
public:
    TransformPart Transform;
    AudioPart Audio;

    static void Describe(Lib::Engine::TypeBuilder<AudioNode>& type);
};

}
