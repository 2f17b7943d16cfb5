#include "client/presentation/effects/trails.h"

#include "client/presentation/actors/animation_listeners.h"
#include "client/presentation/actors/control_material_proxy.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/particles/particle_system.h"
#include "engine_support/pooling/object_pool.h"

using namespace Lib::Engine;

namespace App::Client::Battle::Views::Actors
{

static bool IsOnHiddenActor(const SceneNode& node)
{
    auto looks = node.FindComponentAbove<Mechanic::Battle::Impl::Client::ControlMaterialProxy>();
    return looks && !looks->IsVisible();
}

void TrailEffectActivator::OnCreated()
{
    auto listener = Node().FindComponentBelow<AnimationCallbackEventListener>(true);
    if (!listener)
        return;
    _mannequin = &listener->Node();
    listener->OnHit.Add({this, &TrailEffectActivator::ShowTrail});
}

void TrailEffectActivator::ShowTrail(Ref<SceneNode> blueprint)
{
    if (blueprint && !IsOnHiddenActor(Node()))
        Pooling::ObjectPool::Take(blueprint.Get(), _mannequin.Get());
}

void TrailEffectActivator::Describe(TypeBuilder<TrailEffectActivator>& type) { type.Define<SceneBehaviour>({}); }

void TrailView::OnCreated() { _particleSystem = Node().FindComponentBelow<ParticleSystem>(true); }

void TrailView::OnLateUpdate()
{
    _counter += static_cast<float>(Clock::Delta());
    if (_counter < _particleSystem->Duration && !IsOnHiddenActor(Node()))
        return;
    if (auto poolable = Node().FindComponent<Pooling::PoolableObject>())
        poolable->ReturnToPool();
}

void TrailView::Describe(TypeBuilder<TrailView>& type) { type.Define<SceneBehaviour>({}); }

}
