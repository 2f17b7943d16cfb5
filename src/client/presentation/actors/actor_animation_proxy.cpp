#include "client/presentation/actors/actor_animation_proxy.h"

#include "engine/animation/animator.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"

#include <algorithm>
#include <cmath>

using Lib::Engine::AnimatorParameterKind;

namespace Mechanic::Battle::Impl::Client
{

void ActorAnimationProxy::OnCreated()
{
    if (!Animator)
        Animator = Node().FindComponentBelow<Lib::Engine::Animator>(true);
}

const ActorAnimationProxy::Parameter* ActorAnimationProxy::FindParameter(int id)
{
    auto* animator = Animator.Get();
    if (!animator)
        return nullptr;
    if (std::exchange(_controller, animator->Controller()) != animator->Controller())
    {
        _animatorParameterHashes.clear();
        for (auto& parameter : animator->Parameters())
            _animatorParameterHashes.push_back({parameter.NameHash(), parameter.Kind});
    }
    const auto found = std::ranges::find(_animatorParameterHashes, id, &Parameter::NameHash);
    return found != _animatorParameterHashes.end() ? &*found : nullptr;
}

bool ActorAnimationProxy::Declares(int id, AnimatorParameterKind kind)
{
    auto* parameter = FindParameter(id);
    return parameter && parameter->Kind == kind;
}

bool ActorAnimationProxy::TrySetInteger(int id, int value)
{
    if (!Declares(id, AnimatorParameterKind::Integer) || Animator->GetInteger(id) == value)
        return false;
    Animator->SetInteger(id, value);
    return true;
}

bool ActorAnimationProxy::TrySetFloat(int id, float value)
{
    if (!Declares(id, AnimatorParameterKind::Float) || std::abs(Animator->GetFloat(id) - value) < 1e-4f)
        return false;
    Animator->SetFloat(id, value);
    return true;
}

bool ActorAnimationProxy::TrySetBool(int id, bool value)
{
    if (!Declares(id, AnimatorParameterKind::Bool) || Animator->GetBool(id) == value)
        return false;
    Animator->SetBool(id, value);
    return true;
}

void ActorAnimationProxy::TrySetTrigger(int id)
{
    if (FindParameter(id))
        Animator->SetTrigger(id);
}

void ActorAnimationProxy::SetAction(int actionId)
{
    if (actionId != 0)
        TrySetInteger(ACTION_HASH, actionId);
}

void ActorAnimationProxy::Describe(Lib::Engine::TypeBuilder<ActorAnimationProxy>& type)
{
    type.Define<SceneBehaviour>({FIELD(Animator)});
}

}
