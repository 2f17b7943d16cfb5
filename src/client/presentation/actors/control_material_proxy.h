#pragma once

#include "battle/foundation/model/appear_times.h"
#include "client/presentation/actors/actor_renderers.h"
#include "engine_support/pooling/poolable_object.h"

namespace Mechanic::Battle::Impl::Client
{

// How an actor looks while it appears, is hit, dies, or is in a state with a shader of its own.
//
// - One effect is current at a time. A new one ends the one before, which doesn't come back.
// - Switching an effect off does nothing unless it is the current one, so all switches may be called in every frame.
// - It times its effects itself instead of starting fibers: a hit must not allocate.
class ControlMaterialProxy final : public Shared::Configs::AppearTimes, public Lib::Engine::Pooling::ITearDown
{
public:
    enum class EffectType : std::int32_t
    {
        None = 0,
        Hit = 1,
        Death = 2,
        Invisibility = 3,
        AstralWorld = 4,
        RealWorld = 5, // never current
        Appear = 6,
        CustomShader = 7,
    };

    float AnimationTime = 1; // of dissolving

    EffectType CurrentEffect() const { return _currentEffect; }
    // Nothing of the dead is left to see.
    bool IsGone() const { return _currentEffect == EffectType::Death && _effectTime >= AnimationTime; }

    // also all that it wears, and the objects of its effects
    bool IsVisible() const { return _renderers.IsVisible(); }
    void SetVisible(bool isVisible) { _renderers.SetVisible(isVisible); }

    void SetHitEffect();
    void SetDeadEffect(bool enable);
    void SetAppearEffect(bool enable);
    void SetInvisibility(bool enable);
    void SetAstralWorldEffect(bool enable, bool isMainPlayer, bool isTeamMate);
    void SetCustomShader(Lib::Engine::Ref<Lib::Engine::Shader> shader);
    void RemoveCustomShader() { End(EffectType::CustomShader); }

    // Beside the current effect, and once in the life of a pooled view.
    void ShowExitAstralWorldEffect();
    void ShowEndingSpawnEffect();

    // It ends by itself.
    void CreateCaptureEffect();

    // The renderers of a node and all below it join the actor, in its present look; or leave it, as they came. Those
    // that the actor was made with have joined by themselves.
    void AddRenderers(Lib::Engine::SceneNode& root);
    void RemoveRenderers(Lib::Engine::SceneNode& root) { _renderers.Remove(root); }

    void TearDown() override;

    static void Describe(Lib::Engine::TypeBuilder<ControlMaterialProxy>& type);

private:
    using Blueprint = Lib::Engine::Ref<Lib::Engine::SceneNode>;
    using ShaderRef = ActorRenderers::ShaderRef;

    // An object of a pool that the actor holds.
    struct EffectObject
    {
        Lib::Engine::Ref<Lib::Engine::SceneNode> Node;
        float TimeLeft = 0;
    };

    void OnCreated() override { AddRenderers(Node()); }
    void OnUpdate() override;
    void OnDestroyed() override;

    void Begin(EffectType effect, ShaderRef shader);
    void Switch(EffectType effect, bool enable, ShaderRef shader);
    bool End(EffectType effect);
    void RemoveEffect();

    void Show(EffectObject& effect, Blueprint blueprint, Lib::Engine::SceneNode* parent, float seconds = 0);
    void Remove(EffectObject& effect);
    void RemoveEffectObjects();

    float _hitDuration = 0;
    ShaderRef _hitShader;
    ShaderRef _appearShader;
    Blueprint _appearBlueprint;
    Blueprint _appearEndBlueprint;
    ShaderRef _deathShader; // none: the body stays
    Blueprint _deathBlueprint;
    ShaderRef _invisibilityShader;
    ShaderRef _astralWorldShader; // of enemies
    ShaderRef _astralWorldShaderMainPlayer;
    ShaderRef _astralWorldShaderTeammate;
    Blueprint _exitAstralWorldEffectBlueprint;
    float _exitAstralWorldBlueprintLifeTime = 3;
    Blueprint _captureEffectBlueprint;
    Lib::Engine::Ref<Lib::Engine::TagObject> _skipRendererTag;

    ActorRenderers _renderers;
    EffectType _currentEffect = EffectType::None;
    float _effectTime = 0;

    EffectObject _deathEffect;
    EffectObject _appearEffect;
    EffectObject _endSpawnEffect;
    EffectObject _exitAstralWorldEffect;
    bool _endSpawnEffectShown = false;
    bool _exitAstralWorldEffectShown = false;
};

}
