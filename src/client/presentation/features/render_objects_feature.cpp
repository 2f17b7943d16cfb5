/*
 * Turns settings into a single draw of some of the camera's renderers. Selection() translates the
 * filter into a range of queues, layers, pass names and an order; Execute starts from that, adds
 * the material and whichever of the depth, stencil and camera overrides are switched on, and hands
 * the result to the renderers. The bloom of objects uses Selection() as well, without any of the
 * overrides.
 */
#include "client/presentation/features/render_objects_feature.h"

#include "engine/describe/type_builder.h"
#include "engine/render/frame/profiling.h"

namespace App::Client::Battle::Graphics
{

using namespace Lib::Engine;

RendererSelection FilterSettings::Selection() const
{
    // On the left stands the field, on the right the enum: a name before :: is looked up without
    // regard to fields.
    const bool isOpaque = RenderQueueType == RenderQueueType::Opaque;
    // The two ranges meet at Ground without overlapping, so no queue belongs to both types. Opaque
    // things go near to far, so that depth can reject what is hidden before it is shaded;
    // transparent ones go far to near, since blending needs what is behind to be there first.
    return {.FirstQueue = isOpaque ? 0 : RenderQueue::Ground + 1,
            .LastQueue = isOpaque ? RenderQueue::Ground : RenderQueue::Last,
            .Layers = LayerMask,
            .PassNames = PassNames,
            .OnlyHidden = OnlyHidden,
            .Sorting = isOpaque ? RendererSorting::NearToFar : RendererSorting::FarToNear};
}

void RenderObjectsFeature::AddRenderPasses(RenderPassQueue& renderer, const RenderingData&)
{
    renderer.EnqueuePass(*this);
}

void RenderObjectsFeature::Execute(const RenderingData& data)
{
    // A copy made anew for each run, so the overrides below never find their way back into the
    // settings.
    auto selection = settings.filterSettings.Selection();
    selection.OtherMaterial = settings.overrideMaterial;
    selection.OtherMaterialPass = settings.overrideMaterialPassIndex;
    // Comparison and writing are replaced together. Without the switch the state stays as
    // Selection() left it.
    if (settings.overrideDepthState)
        selection.State.Depth = {settings.depthCompareFunction, settings.enableWrite};
    if (auto& stencil = settings.stencilSettings; stencil.overrideStencilState)
        selection.State.Stencil = {stencil.stencilReference, stencil.stencilCompareFunction, stencil.passOperation,
                                   stencil.failOperation, stencil.zFailOperation};
    if (auto& camera = settings.cameraSettings; camera.overrideCamera)
    {
        // One switch covers both values: whoever wants only an offset also gets the field of view
        // from the settings, 60 unless changed.
        selection.FieldOfView = camera.cameraFieldOfView;
        selection.CameraOffset = camera.offset;
    }

    // Needs a name to live until the end of the method; an unnamed scope would end before the
    // draw.
    const Profiling::Scope row(settings.passTag);
    data.Renderers.Draw(selection);
}

void Describe(EnumBuilder<RenderQueueType>& values) { values.Define({VALUE(Opaque), VALUE(Transparent)}); }

void FilterSettings::Describe(TypeBuilder<FilterSettings>& type)
{
    type.Define({FIELD(RenderQueueType), FIELD(LayerMask), FIELD(PassNames), FIELD(OnlyHidden)});
}

void RenderObjectsFeature::StencilStateData::Describe(TypeBuilder<StencilStateData>& type)
{
    type.Define({FIELD(overrideStencilState), FIELD(stencilReference), FIELD(stencilCompareFunction),
                 FIELD(passOperation), FIELD(failOperation), FIELD(zFailOperation)});
}

void RenderObjectsFeature::CustomCameraSettings::Describe(TypeBuilder<CustomCameraSettings>& type)
{
    type.Define({FIELD(overrideCamera), FIELD(offset), FIELD(cameraFieldOfView)});
}

void RenderObjectsFeature::RenderObjectsSettings::Describe(TypeBuilder<RenderObjectsSettings>& type)
{
    type.Define({FIELD(passTag), FIELD(Event), FIELD(filterSettings), FIELD(overrideMaterial),
                 FIELD(overrideMaterialPassIndex), FIELD(overrideDepthState), FIELD(depthCompareFunction),
                 FIELD(enableWrite), FIELD(stencilSettings), FIELD(cameraSettings)});
}

void RenderObjectsFeature::Describe(TypeBuilder<RenderObjectsFeature>& type)
{
    type.Define<RendererFeature>({FIELD(settings)});
}

}
