#pragma once

#include "engine_support/pooling/poolable_object.h"

#include <vector>

namespace Lib::Engine
{

class Material;
class Renderer;
class Shader;
class TagObject;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How an actor looks while it appears, is hit, dies, or is in a state with a shader of its own. The battle only asks
// its template how long it takes to appear.
//
// - One effect is current at a time. A new one ends the one before, which doesn't come back.
// - Switching an effect off does nothing unless it is the current one, so all switches may be called in every frame.
// - It times its effects itself instead of starting fibers: a hit must not allocate.
class ControlMaterialProxy final : public Lib::Engine::SceneBehaviour, public Lib::Engine::Pooling::ITearDown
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

    // in seconds; the second follows the first
    float AppearAnimationLifeTime = 15;
    float AppearEndBlueprintLifeTime = 1;

    float AnimationTime = 1; // of dissolving

    EffectType CurrentEffect() const { return _currentEffect; }

    // The hidden are on the layer "NotVisible", with all that they wear and the objects of their effects.
    bool IsVisible() const { return _isVisible; }
    void SetVisible(bool isVisible);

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
    void RemoveRenderers(Lib::Engine::SceneNode& root);

    void TearDown() override;

    static void Describe(Lib::Engine::TypeBuilder<ControlMaterialProxy>& type);

private:
    using Blueprint = Lib::Engine::Ref<Lib::Engine::SceneNode>;
    using ShaderRef = Lib::Engine::Ref<Lib::Engine::Shader>;

    struct RendererInfo
    {
        Lib::Engine::Ref<Lib::Engine::Renderer> Renderer;
        int DefaultLayer;
        float DefaultBlobRadius;
        bool IsParticleSystem; // keeps its shaders
    };

    struct DefaultShader
    {
        Lib::Engine::Ref<Lib::Engine::Material> Material;
        ShaderRef Shader;
    };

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
    void Fade(int property, float value);

    void AddRenderer(Lib::Engine::Renderer& renderer);
    void ApplyLayer(const RendererInfo& info, bool isVisible);
    void ApplyShader(const RendererInfo& info);
    void RestoreShaders(const RendererInfo& info);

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

    std::vector<RendererInfo> _renderers;
    std::vector<DefaultShader> _defaultShaders; // of the materials that show the present shader
    bool _isVisible = true;

    EffectType _currentEffect = EffectType::None;
    ShaderRef _currentCustomShader; // none while the default shaders are in place
    float _effectTime = 0;
    int _fadeProperty = -1; // with its latest value, for renderers that join late
    float _fadeValue = 0;

    EffectObject _deathEffect;
    EffectObject _appearEffect;
    EffectObject _endSpawnEffect;
    EffectObject _exitAstralWorldEffect;
    bool _endSpawnEffectShown = false;
    bool _exitAstralWorldEffectShown = false;
};

}
