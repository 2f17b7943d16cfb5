#include "client/presentation/actors/actor_renderers.h"

#include "engine/particles/particle_renderer.h"
#include "engine_support/pooling/tree_parts.h"
#include "engine_support/scene/layer_holder.h"
#include "engine_support/scene/scene_node_extension.h"
#include "engine_support/scene/tags.h"

#include <algorithm>

using namespace Lib::Engine;
using Lib::Engine::Pooling::TreeParts;

namespace Mechanic::Battle::Impl::Client
{

// the value of a fade at which the shaders show nothing
static constexpr float GoneAt = 0.2f;

int ActorRenderers::DeathProperty()
{
    static const int id = ShaderPropertyId("_Death_Anim");
    return id;
}

int ActorRenderers::SpawnProperty()
{
    static const int id = ShaderPropertyId("_Spawn");
    return id;
}

void ActorRenderers::Add(SceneNode& root, const TagObject* skipped)
{
    TreeParts<Renderer>(root).ForEach([this, skipped](Renderer& renderer) { AddRenderer(renderer, skipped); });
}

void ActorRenderers::AddRenderer(Renderer& renderer, const TagObject* skipped)
{
    if (skipped && HasTag(renderer.Node(), *skipped))
        return;
    if (std::ranges::count(_renderers, Ref<Renderer>(&renderer), &RendererInfo::Renderer) > 0)
        return;

    auto& info = _renderers.emplace_back(&renderer, renderer.Node().Layer(), renderer.BlobRadius,
                                         PartOf<ParticleRenderer>(renderer));
    // now, not at the first hit
    if (!info.IsParticleSystem)
        for (auto material : renderer.OwnMaterials())
        {
            material->SetFloat(DeathProperty(), 1);
            material->SetFloat(SpawnProperty(), 1);
        }
    _defaultShaders.reserve(_renderers.size());

    ApplyLayer(info, _isVisible);
    if (_shader)
        ApplyShader(info);
    if (_fadeProperty >= 0)
        Fade(_fadeProperty, _fadeValue);
}

void ActorRenderers::Remove(SceneNode& root)
{
    TreeParts<Renderer>(root).ForEach([this](Renderer& renderer) {
        const auto info = std::ranges::find(_renderers, Ref<Renderer>(&renderer), &RendererInfo::Renderer);
        if (info == _renderers.end())
            return;
        ApplyLayer(*info, true);
        RestoreShaders(*info);
        _renderers.erase(info);
    });
}

void ActorRenderers::SetVisible(bool isVisible)
{
    if (std::exchange(_isVisible, isVisible) == isVisible)
        return;
    for (auto& info : _renderers)
        ApplyLayer(info, isVisible);
}

void ActorRenderers::SetShader(ShaderRef shader)
{
    _shader = shader;
    _fadeProperty = -1;
    for (auto& info : _renderers)
        shader ? ApplyShader(info) : RestoreShaders(info);
}

void ActorRenderers::Fade(int property, float value)
{
    _fadeProperty = property;
    _fadeValue = value;
    for (auto& changed : _defaultShaders)
        if (changed.Material)
            changed.Material->SetFloat(property, value);

    // or a dark spot would lie where the body has gone
    for (auto& info : _renderers)
        if (info.Renderer && _shader)
            info.Renderer->BlobRadius = info.DefaultBlobRadius * std::clamp((value - GoneAt) / 0.4f, 0.0f, 1.0f);
}

void ActorRenderers::ApplyLayer(const RendererInfo& info, bool isVisible)
{
    if (info.Renderer)
        info.Renderer->Node().SetLayer(isVisible ? info.DefaultLayer : LayerHolder::NOT_VISIBLE_LAYER);
}

void ActorRenderers::ApplyShader(const RendererInfo& info)
{
    if (info.IsParticleSystem || !info.Renderer)
        return;
    info.Renderer->BlobRadius = info.DefaultBlobRadius;
    for (auto material : info.Renderer->OwnMaterials())
    {
        if (std::ranges::count(_defaultShaders, material, &DefaultShader::Material) == 0)
            _defaultShaders.push_back({material, material->GetShader()});
        material->SetShader(_shader);
    }
}

void ActorRenderers::RestoreShaders(const RendererInfo& info)
{
    if (info.IsParticleSystem || !info.Renderer)
        return;
    info.Renderer->BlobRadius = info.DefaultBlobRadius;
    for (auto material : info.Renderer->OwnMaterials())
        if (auto known = std::ranges::find(_defaultShaders, material, &DefaultShader::Material);
            known != _defaultShaders.end())
        {
            material->SetShader(known->Shader);
            _defaultShaders.erase(known);
        }
}

}
