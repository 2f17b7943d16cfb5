/*
 * Lays a tinted quad over the upper part of the view. Create prepares quad and material,
 * AddRenderPasses queues the pass while the feature is enabled, and Execute then uses both.
 */
#include "client/presentation/features/zarvik_render_feature.h"

#include "engine/describe/type_builder.h"
#include "engine/render/draw_now.h"
#include "engine/render/frame/profiling.h"
#include "engine_support/rendering/mesh_generator.h"

namespace App::Client::Battle::Graphics::Zarvik
{

using namespace Lib::Engine;

void ZarvikRenderFeature::Create()
{
    // Taken over once, unlike the colour, distances and blend, which Execute reads anew so that
    // changes show in the next draw.
    Event = renderSettings.renderPassEvent;
    _quad = MeshGenerator::GenerateQuad();
    _material = MaterialOf("ZarvikPostShader");
}

void ZarvikRenderFeature::AddRenderPasses(RenderPassQueue& renderer, const RenderingData&)
{
    if (IsEnabled)
        renderer.EnqueuePass(*this);
}

void ZarvikRenderFeature::Execute(const RenderingData& data)
{
    _material->SetColor(ShaderPropertyId("_ZarvikColor"), renderSettings.zarvikColor);
    _material->SetFloat(ShaderPropertyId("_ZarvikStart"), renderSettings.zarvikStart);
    _material->SetFloat(ShaderPropertyId("_ZarvikEnd"), renderSettings.zarvikEnd);
    _material->SetFloat(ShaderPropertyId("_Blend"), renderSettings.blend);

    const Profiling::Scope row("DrawHalfScreenZarvik");
    const float part = renderSettings.partOfScreen;
    // The quad is placed by its middle, so half its height is taken off the top: a part of 0.3
    // puts the middle at 0.85 and covers 0.7 to 1.
    DrawNow::Draw({*_quad, *_material, BeforeCamera(data.Camera, {0.5f, 1 - part / 2}, {1, part})});
}

void ZarvikRenderFeature::ZarvikRenderSettings::Describe(TypeBuilder<ZarvikRenderSettings>& type)
{
    type.Define({FIELD(renderPassEvent), FIELD(zarvikColor), FIELD(zarvikStart), FIELD(zarvikEnd), FIELD(blend),
                 FIELD(partOfScreen)});
}

void ZarvikRenderFeature::Describe(TypeBuilder<ZarvikRenderFeature>& type)
{
    type.Define<RendererFeature>({FIELD(renderSettings)});
}

}
