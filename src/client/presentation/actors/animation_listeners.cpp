#include "client/presentation/actors/animation_listeners.h"

#include "client/presentation/equipment/mannequin.h"
#include "engine/describe/type_builder.h"
#include "engine/particles/particle_system.h"
#include "engine_support/scene/layer_holder.h"

using namespace Lib::Engine;

namespace App::Client::Battle::Views::Actors
{

void FootAnimationEventListener::FootL(AnimationEvent event) { _isLeftDue |= event.Weight >= _minClipBlendWeight; }
void FootAnimationEventListener::FootR(AnimationEvent event) { _isRightDue |= event.Weight >= _minClipBlendWeight; }

void FootAnimationEventListener::OnLateUpdate()
{
    if (std::exchange(_isLeftDue, false))
        OnFootL.Raise();
    if (std::exchange(_isRightDue, false))
        OnFootR.Raise();
}

void FootAnimationEventListener::Describe(TypeBuilder<FootAnimationEventListener>& type)
{
    type.Define<SceneBehaviour>({FIELD(_minClipBlendWeight)});
    type.Operations({OPERATION(FootL), OPERATION(FootR)});
}

void AnimationCallbackEventListener::Describe(TypeBuilder<AnimationCallbackEventListener>& type)
{
    type.Define<SceneBehaviour>({});
    type.Operations({OPERATION(Hit), OPERATION(Land)});
}

void FootprintEffectActivator::OnCreated()
{
    _mannequin = Node().FindComponentBelow<Equipment::Attachment::Mannequin>(true);
    auto& listener = *_mannequin->Node().FindComponent<FootAnimationEventListener>();
    listener.OnFootL.Add({this, &FootprintEffectActivator::OnLeftFoot});
    listener.OnFootR.Add({this, &FootprintEffectActivator::OnRightFoot});
}

void FootprintEffectActivator::OnLeftFoot() { RaiseDust(_mannequin->LeftFoot.Get()); }
void FootprintEffectActivator::OnRightFoot() { RaiseDust(_mannequin->RightFoot.Get()); }

void FootprintEffectActivator::RaiseDust(const Transform* foot)
{
    // dust of the hidden would show their way when they step out
    if (foot && _dustEffect->Node().Layer() != LayerHolder::NOT_VISIBLE_LAYER)
        _dustEffect->Emit(foot->Position(), foot->Euler().y + _footprintAngleOffset);
}

void FootprintEffectActivator::Describe(TypeBuilder<FootprintEffectActivator>& type)
{
    type.Define<SceneBehaviour>({FIELD(_dustEffect, .Required = true), FIELD(_footprintAngleOffset)});
}

}
