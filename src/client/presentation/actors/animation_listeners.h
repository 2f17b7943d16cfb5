#pragma once

#include "engine/base/event_list.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{

class ParticleSystem;
struct AnimationEvent;

}

namespace App::Client::Battle::Views::Equipment::Attachment
{

class Mannequin;

}

// What stands beside an actor's animator and hears the events of its clips.
namespace App::Client::Battle::Views::Actors
{

// Blended clips mark the same step several times. It tells each foot once in a frame, and not for faint clips.
class FootAnimationEventListener final : public Lib::Engine::SceneBehaviour
{
public:
    Lib::Engine::EventList<> OnFootL;
    Lib::Engine::EventList<> OnFootR;

    void FootL(Lib::Engine::AnimationEvent event);
    void FootR(Lib::Engine::AnimationEvent event);

    static void Describe(Lib::Engine::TypeBuilder<FootAnimationEventListener>& type);

private:
    void OnLateUpdate() override;

    float _minClipBlendWeight = 0.5f;
    bool _isLeftDue = false;
    bool _isRightDue = false;
};

class AnimationCallbackEventListener final : public Lib::Engine::SceneBehaviour
{
public:
    Lib::Engine::EventList<Lib::Engine::Ref<Lib::Engine::SceneNode>> OnHit; // with the template of the blow's trail
    Lib::Engine::EventList<> OnLand;

    void Hit(Lib::Engine::Ref<Lib::Engine::SceneNode> trail) { OnHit.Raise(trail); }
    void Land() { OnLand.Raise(); }

    static void Describe(Lib::Engine::TypeBuilder<AnimationCallbackEventListener>& type);
};

// A puff of dust at each step.
class FootprintEffectActivator final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<FootprintEffectActivator>& type);

private:
    void OnCreated() override;
    void OnLeftFoot();
    void OnRightFoot();
    void RaiseDust(const Lib::Engine::Transform* foot);

    Lib::Engine::Ref<Lib::Engine::ParticleSystem> _dustEffect;
    float _footprintAngleOffset = -90;
    Lib::Engine::Ref<Equipment::Attachment::Mannequin> _mannequin;
};

}
