#include "screens/main/preview/animator_fx_emitter.h"

#include "client/presentation/effects/attach_to_bone_fx.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/transform.h"
#include "engine_support/pooling/object_pool.h"
#include "engine_support/scene/scene_node_extension.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using Pooling::ObjectPool;

void AnimatorFxEmitter::OnCreated()
{
    if (auto root = FindChildWithName(Node(), "Bone"))
        NoteBones(*root);
}

void AnimatorFxEmitter::NoteBones(SceneNode& bone)
{
    _bones.emplace(bone.Name(), &bone);
    for (auto& child : bone.Children())
        NoteBones(*child);
}

void AnimatorFxEmitter::OnShowFxAnimationEvent(Ref<SceneNode> blueprint)
{
    const auto wish = blueprint->FindComponent<Battle::Views::AttachToBoneFx>();
    const auto bone = wish ? _bones.find(wish->BoneName()) : _bones.end();

    auto& effect = ObjectPool::Take(blueprint.Get(), bone != _bones.end() ? bone->second.Get() : &Node());
    effect.GetTransform().SetLocalPosition({0, 0, 0});
    effect.GetTransform().SetLocalRotation({1, 0, 0, 0});
    SetLayerRecursively(effect, Node().Layer());
    _effects.emplace_back(&effect);
}

void AnimatorFxEmitter::ClearAllFXes()
{
    for (auto& effect : std::exchange(_effects, {}))
    {
        const auto pooled = effect ? effect->FindComponent<Pooling::PoolableObject>() : nullptr;
        if (effect && (!pooled || pooled->IsTaken))
            ObjectPool::ReturnOrDestroy(*effect);
    }
}

void AnimatorFxEmitter::Describe(TypeBuilder<AnimatorFxEmitter>& type)
{
    type.Define<SceneBehaviour>({});
    type.Operations({OPERATION(OnShowFxAnimationEvent)});
}

}
