#include "client/presentation/actors/control_material_proxy.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine_support/pooling/object_pool.h"
#include "engine_support/scene/tags.h"

using namespace Lib::Engine;
using Lib::Engine::Pooling::ObjectPool;

namespace Mechanic::Battle::Impl::Client
{

void ControlMaterialProxy::AddRenderers(SceneNode& root) { _renderers.Add(root, _skipRendererTag.Get()); }

void ControlMaterialProxy::SetHitEffect()
{
    Begin(EffectType::Hit, _hitShader);
    if (_hitDuration <= 0)
        RemoveEffect();
}

void ControlMaterialProxy::SetDeadEffect(bool enable)
{
    if (!enable && End(EffectType::Death))
        Remove(_deathEffect);
    if (!enable || _currentEffect == EffectType::Death)
        return;

    Begin(EffectType::Death, _deathShader);
    _renderers.Fade(ActorRenderers::DeathProperty(), 1);
    Show(_deathEffect, _deathBlueprint, nullptr);
}

void ControlMaterialProxy::SetAppearEffect(bool enable)
{
    if (!enable)
    {
        // also when a hit has ended the fade: the seal would lie there for the rest of his life
        Remove(_appearEffect);
        if (End(EffectType::Appear))
            ShowEndingSpawnEffect();
        return;
    }
    if (_currentEffect == EffectType::Appear)
        return;

    Begin(EffectType::Appear, _appearShader);
    _renderers.Fade(ActorRenderers::SpawnProperty(), 0);
    Show(_appearEffect, _appearBlueprint, nullptr);
}

void ControlMaterialProxy::SetInvisibility(bool enable)
{
    Switch(EffectType::Invisibility, enable, _invisibilityShader);
}

void ControlMaterialProxy::SetAstralWorldEffect(bool enable, bool isMainPlayer, bool isTeamMate)
{
    auto ofOthers = isTeamMate ? _astralWorldShaderTeammate : _astralWorldShader;
    Switch(EffectType::AstralWorld, enable, isMainPlayer ? _astralWorldShaderMainPlayer : ofOthers);
}

void ControlMaterialProxy::SetCustomShader(Ref<Shader> shader)
{
    if (_currentEffect != EffectType::CustomShader || _renderers.Shader() != shader)
        Begin(EffectType::CustomShader, shader);
}

void ControlMaterialProxy::ShowExitAstralWorldEffect()
{
    if (!std::exchange(_exitAstralWorldEffectShown, true))
        Show(_exitAstralWorldEffect, _exitAstralWorldEffectBlueprint, &Node(), _exitAstralWorldBlueprintLifeTime);
}

void ControlMaterialProxy::ShowEndingSpawnEffect()
{
    if (!std::exchange(_endSpawnEffectShown, true))
        Show(_endSpawnEffect, _appearEndBlueprint, &Node(), AppearEndBlueprintLifeTime);
}

void ControlMaterialProxy::CreateCaptureEffect()
{
    if (_captureEffectBlueprint)
        ObjectPool::Take(_captureEffectBlueprint.Get(), GetTransform().Position(), GetTransform().Rotation(), nullptr);
}

void ControlMaterialProxy::OnUpdate()
{
    const auto seconds = static_cast<float>(Clock::Delta());
    _effectTime += seconds;

    // the last value of a fade is never written
    if (_currentEffect == EffectType::Hit && _effectTime >= _hitDuration)
        RemoveEffect();
    else if (_currentEffect == EffectType::Death && _effectTime < AnimationTime)
        _renderers.Fade(ActorRenderers::DeathProperty(), 1 - _effectTime / AnimationTime);
    else if (_currentEffect == EffectType::Appear && _effectTime < AppearAnimationLifeTime)
        _renderers.Fade(ActorRenderers::SpawnProperty(), _effectTime / AppearAnimationLifeTime);

    for (auto* effect : {&_endSpawnEffect, &_exitAstralWorldEffect})
        if (effect->Node && (effect->TimeLeft -= seconds) <= 0)
            Remove(*effect);
}

void ControlMaterialProxy::TearDown()
{
    SetVisible(true);
    RemoveEffectObjects();
    RemoveEffect();
}

// The other two are its children, and end with it.
void ControlMaterialProxy::OnDestroyed()
{
    Remove(_deathEffect);
    Remove(_appearEffect);
}

// Without a shader the default ones come back.
void ControlMaterialProxy::Begin(EffectType effect, ShaderRef shader)
{
    _currentEffect = effect;
    _effectTime = 0;
    _renderers.SetShader(shader);
}

void ControlMaterialProxy::Switch(EffectType effect, bool enable, ShaderRef shader)
{
    if (!enable)
        End(effect);
    else if (_currentEffect != effect)
        Begin(effect, shader);
}

bool ControlMaterialProxy::End(EffectType effect)
{
    if (_currentEffect != effect)
        return false;
    RemoveEffect();
    return true;
}

void ControlMaterialProxy::RemoveEffect() { Begin(EffectType::None, nullptr); }

void ControlMaterialProxy::Show(EffectObject& effect, Blueprint blueprint, SceneNode* parent, float seconds)
{
    Remove(effect);
    if (!blueprint)
        return;
    auto& node = ObjectPool::Take(blueprint.Get(), GetTransform().Position(), GetTransform().Rotation(), parent);
    effect = {&node, seconds};
    AddRenderers(node);
}

void ControlMaterialProxy::Remove(EffectObject& effect)
{
    auto* node = std::exchange(effect.Node, nullptr).Get();
    if (!node || node->IsEnding())
        return;
    RemoveRenderers(*node);
    ObjectPool::ReturnOrDestroy(*node);
}

void ControlMaterialProxy::RemoveEffectObjects()
{
    for (auto* effect : {&_deathEffect, &_exitAstralWorldEffect, &_appearEffect, &_endSpawnEffect})
        Remove(*effect);
}

void ControlMaterialProxy::Describe(TypeBuilder<ControlMaterialProxy>& type)
{
    type.Define<Shared::Configs::AppearTimes>({
        FIELD(_hitDuration),
        FIELD(_hitShader),
        FIELD(_appearShader),
        FIELD(_appearBlueprint),
        FIELD(_appearEndBlueprint),
        FIELD(_deathShader),
        FIELD(_deathBlueprint),
        FIELD(AnimationTime),
        FIELD(_invisibilityShader),
        FIELD(_astralWorldShader),
        FIELD(_astralWorldShaderMainPlayer),
        FIELD(_astralWorldShaderTeammate),
        FIELD(_exitAstralWorldEffectBlueprint),
        FIELD(_exitAstralWorldBlueprintLifeTime),
        FIELD(_captureEffectBlueprint),
        FIELD(_skipRendererTag),
    });
}

}
