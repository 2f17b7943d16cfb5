#pragma once

#include "engine/scene/scene_behaviour.h"
#include "engine_support/pooling/poolable_object.h"

namespace Lib::Engine
{
class ParticleSystem;
}

namespace App::Client::Battle::Views::Actors
{

// On an actor's view: shows the trails that its clips name at their blows.
class TrailEffectActivator final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<TrailEffectActivator>& type);

private:
    void OnCreated() override;
    void ShowTrail(Lib::Engine::Ref<Lib::Engine::SceneNode> blueprint);

    Lib::Engine::Ref<Lib::Engine::SceneNode> _mannequin;
};

// Goes back to its pool after the duration of its particle system, or when its actor is hidden.
class TrailView final : public Lib::Engine::SceneBehaviour, public Lib::Engine::Pooling::IStateReset
{
public:
    void ResetState() override { _counter = 0; }

    static void Describe(Lib::Engine::TypeBuilder<TrailView>& type);

private:
    void OnCreated() override;
    void OnLateUpdate() override;

    Lib::Engine::Ref<Lib::Engine::ParticleSystem> _particleSystem;
    float _counter = 0; // seconds
};

}
