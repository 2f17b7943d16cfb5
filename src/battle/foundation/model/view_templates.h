#pragma once

#include "battle/foundation/components/vfx_attach_place.h"
#include "engine/assets/asset.h"
#include "engine/base/ordered_map.h"
#include "engine_support/pooling/poolable_object.h"

namespace Lib::Engine
{
class ParticleSystem;
}

// Templates that the battle only names and that clients show.
namespace Mechanic::Battle::Impl::Shared::Configs
{

// the root of a visual effect that lasts as long as its entity
class FeedbackView : public Lib::Engine::SceneBehaviour, public Lib::Engine::Pooling::ITearDown
{
public:
    float FadeOutTime = 2; // seconds
    bool DestroyAfterFadeout = false;

    // Nothing more is emitted, until it goes back to its pool.
    void StartFadeOut();
    bool NoParticles() const;

    void TearDown() override;

    static void Describe(Lib::Engine::TypeBuilder<FeedbackView>& type);

protected:
    void OnCreated() override;

private:
    struct Emission
    {
        Lib::Engine::Ref<Lib::Engine::ParticleSystem> System;
        bool IsOn;
    };

    std::vector<Emission> _emissionState; // as authored
};

// the root of what shows a status on its carrier
class StatusFeedbackView : public Lib::Engine::Component
{
public:
    Shared::Component::Effect::VfxAttachPlace VfxAttachPlace = Shared::Component::Effect::VfxAttachPlace::None;
    std::uint32_t TargetIdentity = 0; // of the carrier

    static void Describe(Lib::Engine::TypeBuilder<StatusFeedbackView>& type);
};

// the root of a visual effect that ends by itself
class VFxForDuration : public Lib::Engine::Component
{
public:
    float TimeToLive = 2; // seconds

    static void Describe(Lib::Engine::TypeBuilder<VFxForDuration>& type);
};

// Where effects sit on an actor's model. The battle tells a monster by it when it names a killer.
class VfxMannequin : public Lib::Engine::Component
{
public:
    // the model's root
    Lib::Engine::Ref<Lib::Engine::SceneNode> Mannequin;

    // At a place that it doesn't have, the effect sits on the model's root.
    void AttachVfx(Lib::Engine::SceneNode& vfx, Shared::Component::Effect::VfxAttachPlace place) const;

    static void Describe(Lib::Engine::TypeBuilder<VfxMannequin>& type);

private:
    Lib::Engine::Map<Shared::Component::Effect::VfxAttachPlace, Lib::Engine::Ref<Lib::Engine::SceneNode>> _dictionary;
};

}

namespace App::Client::Battle::Audio
{

// Names one sound.
class AudioKey : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AudioKey>& type);
};

}
