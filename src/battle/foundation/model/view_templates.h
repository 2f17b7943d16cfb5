#pragma once

#include "battle/foundation/components/vfx_attach_place.h"
#include "engine/assets/asset.h"
#include "engine/base/ordered_map.h"
#include "engine_support/pooling/poolable_object.h"

namespace Lib::Engine
{
class ParticleSystem;
}

namespace App::Client::Battle::Views
{

class IVfxScaler;

// The root of an effect whose particle systems have layers of detail. It goes back to its pool on the layer "Default".
class LODRootSerializedSceneBehaviour : public Lib::Engine::SceneBehaviour, public Lib::Engine::Pooling::ITearDown
{
public:
    // Switches off what is finer than this level, and on again what isn't. What was off at the first call stays so.
    void ApplyLOD(int level);

    void TearDown() override;

private:
    struct Detail
    {
        Lib::Engine::Ref<Lib::Engine::SceneNode> Node;
        int Layer;
    };

    std::vector<Detail> _details;
    bool _hasCollected = false;
};

}

// Templates that the battle only names and that clients show.
namespace Mechanic::Battle::Impl::Shared::Configs
{

// the root of a visual effect that lasts as long as its entity
class FeedbackView : public App::Client::Battle::Views::LODRootSerializedSceneBehaviour
{
public:
    float FadeOutTime = 2; // seconds
    bool DestroyAfterFadeout = false;
    App::Client::Battle::Views::IVfxScaler* Scaler = nullptr; // one of its children, which enters itself

    // On a template it holds for all copies that this process makes from then on.
    void SetTimeScale(float scale);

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
    float _timeScale = 1;
};

// the root of what shows a status on its carrier
class StatusFeedbackView : public App::Client::Battle::Views::LODRootSerializedSceneBehaviour
{
public:
    Shared::Component::Effect::VfxAttachPlace VfxAttachPlace = Shared::Component::Effect::VfxAttachPlace::None;
    std::uint32_t TargetIdentity = 0; // of the carrier

    static void Describe(Lib::Engine::TypeBuilder<StatusFeedbackView>& type);
};

// the root of a visual effect that goes back to its pool by itself
class VFxForDuration : public Lib::Engine::SceneBehaviour
{
public:
    float TimeToLive = 2; // seconds

    static void Describe(Lib::Engine::TypeBuilder<VFxForDuration>& type);

private:
    void OnEnabled() override;
    void OnUpdate() override;

    double _startTime = 0;
    bool _isStarted = false;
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
