#pragma once

#include "engine/assets/ref.h"

#include <vector>

namespace Lib::Engine
{

class Material;
class Renderer;
class SceneNode;
class Shader;
class TagObject;

}

namespace Mechanic::Battle::Impl::Client
{

// What an actor is drawn with: its body, what it wears and the objects of its effects. All of them show one shader, or
// each its own ones; who joins late joins in the present look.
class ActorRenderers
{
public:
    using ShaderRef = Lib::Engine::Ref<Lib::Engine::Shader>;

    // properties of the shaders: 1 shows the whole actor, 0 nothing of it
    static int DeathProperty();
    static int SpawnProperty();

    // The renderers of a node and all below it, but for those with the tag.
    void Add(Lib::Engine::SceneNode& root, const Lib::Engine::TagObject* skipped);
    // They leave as they came.
    void Remove(Lib::Engine::SceneNode& root);

    // The hidden are on the layer "NotVisible".
    bool IsVisible() const { return _isVisible; }
    void SetVisible(bool isVisible);

    // none: their own ones. It ends a fade.
    ShaderRef Shader() const { return _shader; }
    void SetShader(ShaderRef shader);

    void Fade(int property, float value);

private:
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

    void AddRenderer(Lib::Engine::Renderer& renderer, const Lib::Engine::TagObject* skipped);
    void ApplyLayer(const RendererInfo& info, bool isVisible);
    void ApplyShader(const RendererInfo& info);
    void RestoreShaders(const RendererInfo& info);

    std::vector<RendererInfo> _renderers;
    std::vector<DefaultShader> _defaultShaders; // of the materials that show the present shader
    bool _isVisible = true;
    ShaderRef _shader;
    int _fadeProperty = -1; // with its latest value, for renderers that join late
    float _fadeValue = 0;
};

}
