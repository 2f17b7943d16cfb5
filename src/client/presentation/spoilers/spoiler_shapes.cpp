#include "client/presentation/spoilers/spoiler_shapes.h"

#include "config/abilities/ability_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/describe/type_builder.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene_node.h"

#include <glm/trigonometric.hpp>

namespace Mechanic::Battle::Impl::Client
{

using namespace Shared::Configs;
using Lib::Engine::Color;
using Lib::Engine::Material;
using Lib::Engine::ShaderPropertyId;
using Lib::Engine::TypeBuilder;
using Lib::Engine::Vector3;

namespace
{

struct MarkingProperties
{
    int MainColor = ShaderPropertyId("_Main_Color");
    int EdgeColor = ShaderPropertyId("_Edge_Color");
    int Danger = ShaderPropertyId("_Danger");
    int MainTexture = ShaderPropertyId("_Main_Texture");
    int TileTexture = ShaderPropertyId("_Tile_Texture");
    int Edge = ShaderPropertyId("_Edge");
    int RadiusOuter = ShaderPropertyId("_Radius_Outer");
    int RadiusInner = ShaderPropertyId("_Radius_Inner");
    int Angle = ShaderPropertyId("_Angle");
    int EdgeH = ShaderPropertyId("_Edge_H");
    int EdgeV = ShaderPropertyId("_Edge_V");
};

const MarkingProperties& Ids()
{
    static const MarkingProperties ids;
    return ids;
}

}

// The own material is made now, while a pool fills, not at the first cast.
void BaseSpoiler::OnCreated()
{
    if (auto renderer = Node().FindComponent<Lib::Engine::Renderer>())
        renderer->OwnMaterial();
}

void BaseSpoiler::Setup(const ICastingSpoiler& shape, const CastingSpoilerVisual& visual)
{
    auto& material = *Node().FindComponent<Lib::Engine::Renderer>()->OwnMaterial();
    const bool isShown = DoSetup(shape, visual, material);
    Node().SetActive(isShown);
    if (!isShown)
        return;

    if (_canceledSpoilerColor == Color{})
        _canceledSpoilerColor = GameConfigProvider::Instance().GetGameConfig().PlayerConfig.CanceledSpoilerColor;

    material.SetTexture(Ids().MainTexture, visual.Texture);
    material.SetVector(Ids().TileTexture, {visual.TileTexture.x, visual.TileTexture.y, 0, 0});
    material.SetColor(Ids().MainColor, _useCanceledColor ? _canceledSpoilerColor : visual.MainColor);
    material.SetColor(Ids().EdgeColor, _useCanceledColor ? _canceledSpoilerColor : visual.EdgeColor);
    material.SetFloat(Ids().Danger, _isDanger ? 1.0f : 0.0f);
}

bool CircleSpoiler::DoSetup(const ICastingSpoiler& shape, const CastingSpoilerVisual& visual, Material& material)
{
    auto* circle = std::get_if<CastingSpoilerCircle>(&shape);
    if (!circle || !(circle->Radius > 0))
        return false;

    GetTransform().SetLocalScale(Vector3(circle->Radius));
    material.SetFloat(Ids().Edge, visual.Edge / circle->Radius);
    return true;
}

bool SectorSpoiler::DoSetup(const ICastingSpoiler& shape, const CastingSpoilerVisual& visual, Material& material)
{
    auto* segment = std::get_if<CastingSpoilerRingSegment>(&shape);
    if (!segment || !(segment->MaxRadius > 0))
        return false;

    GetTransform().SetLocalScale(Vector3(segment->MaxRadius));
    material.SetFloat(Ids().Angle, glm::radians(segment->Angle));
    material.SetFloat(Ids().RadiusOuter, 1);
    material.SetFloat(Ids().RadiusInner, segment->MinRadius / segment->MaxRadius);
    material.SetFloat(Ids().Edge, visual.Edge / segment->MaxRadius);
    return true;
}

bool BoxSpoiler::DoSetup(const ICastingSpoiler& shape, const CastingSpoilerVisual& visual, Material& material)
{
    auto* box = std::get_if<CastingSpoilerBox>(&shape);
    if (!box || !(box->Width > 0 && box->Height > 0))
        return false;

    GetTransform().SetLocalScale({box->Width, 1, box->Height});
    material.SetFloat(Ids().Angle, 1);
    material.SetFloat(Ids().RadiusOuter, 1);
    material.SetFloat(Ids().EdgeH, visual.EdgeWide / box->Width);
    material.SetFloat(Ids().EdgeV, visual.Edge / box->Height);
    return true;
}

void BaseSpoiler::Describe(TypeBuilder<BaseSpoiler>& type)
{
    type.Define<SceneBehaviour>({FIELD(_canceledSpoilerColor)});
}

void CircleSpoiler::Describe(TypeBuilder<CircleSpoiler>& type) { type.Define<BaseSpoiler>({}); }
void SectorSpoiler::Describe(TypeBuilder<SectorSpoiler>& type) { type.Define<BaseSpoiler>({}); }
void BoxSpoiler::Describe(TypeBuilder<BoxSpoiler>& type) { type.Define<BaseSpoiler>({}); }

}
