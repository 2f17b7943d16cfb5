/*
 * Shows an actor's effects by changing the shaders, layers and blob radii of its renderers, and
 * puts the defaults back afterwards. An effect starts in Begin, which restarts the clock and
 * visits all renderers; OnUpdate then moves the fades and ends what has run out. ApplyShader notes
 * the default shader of each material in _defaultShaders and RestoreShaders takes it out again, so
 * a renderer must be restored before it leaves the list. Effect objects come from the pool through
 * Show, join the actor's renderers, and go back through Remove.
 */
#include "battle/foundation/model/control_material_proxy.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/particles/particle_renderer.h"
#include "engine_support/pooling/object_pool.h"
#include "engine_support/pooling/tree_parts.h"
#include "engine_support/scene/layer_holder.h"
#include "engine_support/scene/scene_node_extension.h"
#include "engine_support/scene/tags.h"

#include <algorithm>

using namespace Lib::Engine;
using Lib::Engine::Pooling::ObjectPool;
using Lib::Engine::Pooling::TreeParts;

namespace Mechanic::Battle::Impl::Shared::Configs
{

// the value of a fade at which the shaders show nothing
static constexpr float GoneAt = 0.2f;

// Looked up at the first call, not at program start, and kept for the calls of later frames.
static int DeathProperty()
{
    static const int id = ShaderPropertyId("_Death_Anim");
    return id;
}

static int SpawnProperty()
{
    static const int id = ShaderPropertyId("_Spawn");
    return id;
}

void ControlMaterialProxy::SetVisible(bool isVisible)
{
    if (std::exchange(_isVisible, isVisible) == isVisible)
        return;
    for (auto& info : _renderers)
        ApplyLayer(info, isVisible);
}

void ControlMaterialProxy::SetHitEffect()
{
    // Starts anew even during a hit, so a second hit gets the full time again.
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
    // Must follow Begin, which clears the fade and fills _defaultShaders, the list of materials
    // that Fade writes to. Without a death shader that list is empty and the body stays as it is.
    Fade(DeathProperty(), 1);
    // With no parent the object stays where it was put instead of following the actor.
    Show(_deathEffect, _deathBlueprint, nullptr);
}

void ControlMaterialProxy::SetAppearEffect(bool enable)
{
    if (!enable)
    {
        // also when a hit has ended the fade: the seal would lie there for the rest of his life
        Remove(_appearEffect);
        // The ending object appears only if the fade was still current, not after another effect
        // has replaced it.
        if (End(EffectType::Appear))
            ShowEndingSpawnEffect();
        return;
    }
    if (_currentEffect == EffectType::Appear)
        return;

    Begin(EffectType::Appear, _appearShader);
    Fade(SpawnProperty(), 0);
    Show(_appearEffect, _appearBlueprint, nullptr);
}

void ControlMaterialProxy::SetInvisibility(bool enable)
{
    Switch(EffectType::Invisibility, enable, _invisibilityShader);
}

void ControlMaterialProxy::SetAstralWorldEffect(bool enable, bool isMainPlayer, bool isTeamMate)
{
    auto ofOthers = isTeamMate ? _astralWorldShaderTeammate : _astralWorldShader;
    // The main player's shader wins over the teammate's. While the effect is on, other arguments
    // don't change the shader, since Switch begins only what isn't current.
    Switch(EffectType::AstralWorld, enable, isMainPlayer ? _astralWorldShaderMainPlayer : ofOthers);
}

void ControlMaterialProxy::SetCustomShader(Ref<Shader> shader)
{
    // The shader is compared too: another one replaces the first, while the same one doesn't start
    // again.
    if (_currentEffect != EffectType::CustomShader || _currentCustomShader != shader)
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
    // The object isn't kept and its renderers don't join, so hiding or tearing down the actor
    // doesn't touch it.
    if (_captureEffectBlueprint)
        ObjectPool::Take(_captureEffectBlueprint.Get(), GetTransform().Position(), GetTransform().Rotation(), nullptr);
}

// Values come from the time since Begin, with death falling and appearing rising. With the default
// times, 0.25 seconds of death give 1 - 0.25 / 1 = 0.75, and 3 seconds of appearing give 3 / 15 =
// 0.2. The comparison before each division also rules out a division by zero.
void ControlMaterialProxy::OnUpdate()
{
    const auto seconds = static_cast<float>(Clock::Delta());
    _effectTime += seconds;

    // the last value of a fade is never written
    if (_currentEffect == EffectType::Hit && _effectTime >= _hitDuration)
        RemoveEffect();
    else if (_currentEffect == EffectType::Death && _effectTime < AnimationTime)
        Fade(DeathProperty(), 1 - _effectTime / AnimationTime);
    else if (_currentEffect == EffectType::Appear && _effectTime < AppearAnimationLifeTime)
        Fade(SpawnProperty(), _effectTime / AppearAnimationLifeTime);

    // Only these two run out by time. The death and appear objects stay until they are removed.
    for (auto* effect : {&_endSpawnEffect, &_exitAstralWorldEffect})
        if (effect->Node && (effect->TimeLeft -= seconds) <= 0)
            Remove(*effect);
}

void ControlMaterialProxy::TearDown()
{
    // Also makes _isVisible true again, so renderers that join later aren't hidden.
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
    // Set before the loop, because ApplyShader reads it.
    _currentCustomShader = shader;
    _effectTime = 0;
    // Otherwise a renderer that joins during the new effect would get the fade of the one before.
    _fadeProperty = -1;
    for (auto& info : _renderers)
        shader ? ApplyShader(info) : RestoreShaders(info);
}

void ControlMaterialProxy::Switch(EffectType effect, bool enable, ShaderRef shader)
{
    if (!enable)
        End(effect);
    else if (_currentEffect != effect)
        Begin(effect, shader);
}

// The result tells the caller whether the effect was still current or had already been replaced.
bool ControlMaterialProxy::End(EffectType effect)
{
    if (_currentEffect != effect)
        return false;
    RemoveEffect();
    return true;
}

void ControlMaterialProxy::RemoveEffect() { Begin(EffectType::None, nullptr); }

// The blob shrinks with the value: full from 0.6 up, half at 0.4, as (0.4 - 0.2) / 0.4 = 0.5, and
// gone from 0.2 down.
void ControlMaterialProxy::Fade(int property, float value)
{
    _fadeProperty = property;
    _fadeValue = value;
    for (auto& changed : _defaultShaders)
        if (changed.Material)
            changed.Material->SetFloat(property, value);

    // or a dark spot would lie where the body has gone
    for (auto& info : _renderers)
        if (info.Renderer && _currentCustomShader)
            info.Renderer->BlobRadius = info.DefaultBlobRadius * std::clamp((value - GoneAt) / 0.4f, 0.0f, 1.0f);
}

void ControlMaterialProxy::AddRenderers(SceneNode& root)
{
    TreeParts<Renderer>(root).ForEach([this](Renderer& renderer) { AddRenderer(renderer); });
}

void ControlMaterialProxy::AddRenderer(Renderer& renderer)
{
    if (_skipRendererTag && HasTag(renderer.Node(), *_skipRendererTag))
        return;
    // A second entry would take the present layer and radius, perhaps those of a hidden or fading
    // actor, for the defaults.
    if (std::ranges::count(_renderers, Ref<Renderer>(&renderer), &RendererInfo::Renderer) > 0)
        return;

    auto& info = _renderers.emplace_back(&renderer, renderer.Node().Layer(), renderer.BlobRadius,
                                         PartOf<ParticleRenderer>(renderer));
    // now, not at the first hit
    if (!info.IsParticleSystem)
        for (auto material : renderer.OwnMaterials())
        {
            // At 1 both fades show the whole body.
            material->SetFloat(DeathProperty(), 1);
            material->SetFloat(SpawnProperty(), 1);
        }
    // Makes room for one material per renderer, so that a hit needn't allocate; with more
    // materials the list may still grow.
    _defaultShaders.reserve(_renderers.size());

    ApplyLayer(info, _isVisible);
    if (_currentCustomShader)
        ApplyShader(info);
    // After ApplyShader, which has just listed the new materials for Fade to find.
    if (_fadeProperty >= 0)
        Fade(_fadeProperty, _fadeValue);
}

void ControlMaterialProxy::RemoveRenderers(SceneNode& root)
{
    TreeParts<Renderer>(root).ForEach([this](Renderer& renderer) {
        const auto info = std::ranges::find(_renderers, Ref<Renderer>(&renderer), &RendererInfo::Renderer);
        // The tree may hold renderers that never joined, such as those with the skipped tag.
        if (info == _renderers.end())
            return;
        ApplyLayer(*info, true);
        RestoreShaders(*info);
        // Last, because the two calls above read the defaults from this entry.
        _renderers.erase(info);
    });
}

void ControlMaterialProxy::ApplyLayer(const RendererInfo& info, bool isVisible)
{
    if (info.Renderer)
        info.Renderer->Node().SetLayer(isVisible ? info.DefaultLayer : LayerHolder::NOT_VISIBLE_LAYER);
}

void ControlMaterialProxy::ApplyShader(const RendererInfo& info)
{
    if (info.IsParticleSystem || !info.Renderer)
        return;
    // An earlier fade may have left it smaller.
    info.Renderer->BlobRadius = info.DefaultBlobRadius;
    for (auto material : info.Renderer->OwnMaterials())
    {
        // When one effect follows another, the material already shows an effect's shader, which
        // must not be noted as its default.
        if (std::ranges::count(_defaultShaders, material, &DefaultShader::Material) == 0)
            _defaultShaders.push_back({material, material->GetShader()});
        material->SetShader(_currentCustomShader);
    }
}

void ControlMaterialProxy::RestoreShaders(const RendererInfo& info)
{
    if (info.IsParticleSystem || !info.Renderer)
        return;
    info.Renderer->BlobRadius = info.DefaultBlobRadius;
    for (auto material : info.Renderer->OwnMaterials())
        if (auto known = std::ranges::find(_defaultShaders, material, &DefaultShader::Material);
            known != _defaultShaders.end())
        {
            material->SetShader(known->Shader);
            // Fade now leaves the material alone, and the next effect notes its shader afresh.
            _defaultShaders.erase(known);
        }
}

void ControlMaterialProxy::Show(EffectObject& effect, Blueprint blueprint, SceneNode* parent, float seconds)
{
    // The old object goes back even if there is no blueprint for a new one.
    Remove(effect);
    if (!blueprint)
        return;
    auto& node = ObjectPool::Take(blueprint.Get(), GetTransform().Position(), GetTransform().Rotation(), parent);
    effect = {&node, seconds};
    AddRenderers(node);
}

void ControlMaterialProxy::Remove(EffectObject& effect)
{
    // The slot is emptied first, so a second call does nothing.
    auto* node = std::exchange(effect.Node, nullptr).Get();
    if (!node || node->IsEnding())
        return;
    // Before the return, so that the pool gets the object with its own layers and shaders.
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
    // Only the settings are listed; the state of running effects is left out.
    type.Define<SceneBehaviour>({
        FIELD(_hitDuration),
        FIELD(_hitShader),
        FIELD(_appearShader),
        FIELD(_appearBlueprint),
        FIELD(AppearAnimationLifeTime),
        FIELD(_appearEndBlueprint),
        FIELD(AppearEndBlueprintLifeTime),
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
