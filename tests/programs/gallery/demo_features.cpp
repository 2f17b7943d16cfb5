/*
 * Adds two effects to the camera's picture: darkness around a circle on a plane, and a glow from
 * the objects of chosen layers. In both, Create makes the materials and sets when the passes run,
 * so it must come first; AddRenderPasses then only queues passes, whose drawing happens later in
 * the frame. The darkness does its work in one pass, by way of a smaller mask. The glow needs two,
 * which share a small texture: the first fills it and the second adds it to the picture.
 */
#include "tests/programs/gallery/demo_features.h"

#include "engine/base/numbers.h"
#include "engine/render/camera.h"
#include "engine_support/rendering/command_buffer_extensions.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace Gallery
{

static std::unique_ptr<Material> MaterialOf(std::string_view shader)
{
    return std::make_unique<Material>(Shader::Find(shader));
}

static Ref<Texture> GlobalTexture(std::string_view name)
{
    return GlobalShaderValues().GetTexture(ShaderPropertyId(name));
}

void DarknessFeature::Create()
{
    Event = RenderPassEvent::BeforePostProcessing;
    _copy = MaterialOf("Hidden/BlitCopy");
    _darkness = MaterialOf("Demo/Darkness");
}

void DarknessFeature::AddRenderPasses(RenderPassQueue& renderer, const RenderingData& renderingData)
{
    if (IsEnabled && SeesOutside(renderingData.Camera) && GlobalTexture("_CameraColorTexture"))
        renderer.EnqueuePass(*this);
}

// Follows the rays through the screen's four corners to the plane. A circle has no dents, so if
// all four points lie in it, so does the view between them, and the pass can be left out. With a
// radius of 10, corners at distances 6, 6, 9 and 9 give false, and one at 12 gives true.
bool DarknessFeature::SeesOutside(const Camera& camera) const
{
    const Vector2 size(camera.PixelWidth(), camera.PixelHeight());
    return std::ranges::any_of(std::array<Vector2, 4>{{{0, 0}, {size.x, 0}, {0, size.y}, size}}, [&](Vector2 corner) {
        const auto ray = camera.ScreenPointToRay(corner);
        return glm::distance(ray.PointAt(Plane().DistanceAlong(ray)), Center) > Radius;
    });
}

void DarknessFeature::Execute(const RenderingData& renderingData)
{
    static const int copy = ShaderPropertyId("_CameraColorTextureCopy"), mask = ShaderPropertyId("_DarknessMask");
    // A scaled size of 1280 x 720 gives a mask of 512 x 288.
    constexpr double maskScale = 0.4;

    auto& camera = renderingData.Camera;
    _darkness->SetMatrix(ShaderPropertyId("_inverseView"), camera.InverseViewMatrix());
    _darkness->SetVector(ShaderPropertyId("_TopRight"), Vector4(camera.FrustumCorners(1)[2], 0));
    _darkness->SetVector(ShaderPropertyId("_Circle"), Vector4(Center.x, Center.z, Radius, 0));

    const auto picture = GlobalTexture("_CameraColorTexture");
    // The colours are copied first, because the last blit writes to the picture, and a texture
    // can't reliably be read while it is drawn to.
    CommandBuffer buffer{{
        BeginProfilingCommand{"Darkness"},
        GetTemporaryTextureCommand{copy, picture->Width(), picture->Height()},
        BlitCommand{picture, copy, _copy.get()},
        SetGlobalTextureCommand{ShaderPropertyId("_Source"), copy},
        GetTemporaryTextureCommand{mask, RoundTo<int>(maskScale * renderingData.ScaledWidth),
                                   RoundTo<int>(maskScale * renderingData.ScaledHeight)},
    }};
    CommandBufferExtensions::BlitFullscreenTriangle(buffer, picture, mask, _darkness.get(), 0, RenderLoadAction::Clear);
    // The old content needn't be loaded, as the triangle covers the whole target.
    CommandBufferExtensions::BlitFullscreenTriangle(buffer, mask, picture, _darkness.get(), 1,
                                                    RenderLoadAction::DontCare);
    buffer.Commands.insert(buffer.Commands.end(), {ReleaseTemporaryTextureCommand{mask},
                                                   ReleaseTemporaryTextureCommand{copy}, EndProfilingCommand{}});
    buffer.Submit();
}

void GlowFeature::Create()
{
    _drawLayers.Event = RenderPassEvent::BeforeSky;
    // Both functions hold this, so the feature must stay at its address after Create.
    _drawLayers.Run = [this](const RenderingData& renderingData) { DrawLayers(renderingData); };
    _addToPicture.Event = RenderPassEvent::BeforePostProcessing;
    _addToPicture.Run = [this](const RenderingData&) { AddToPicture(); };
    _depthCopy = MaterialOf("Hidden/DepthCopy");
    _glow = MaterialOf("Demo/Glow");
}

void GlowFeature::AddRenderPasses(RenderPassQueue& renderer, const RenderingData&)
{
    if (!IsEnabled)
        return;
    renderer.EnqueuePass(_drawLayers);
    renderer.EnqueuePass(_addToPicture);
}

void GlowFeature::DrawLayers(const RenderingData& renderingData)
{
    const auto screen = GlobalShaderValues().GetVector(ShaderPropertyId("_ScaledScreenParams"));
    // A quarter of the screen each way, but at least 1, since a 3 pixel wide screen would give 0.
    // The texture is made anew only when this size changes.
    const int width = std::max(TruncTo<int>(screen.x) / 4, 1), height = std::max(TruncTo<int>(screen.y) / 4, 1);
    if (!_small || _small->Width() != width || _small->Height() != height)
        _small = std::make_unique<RenderTexture>("GlowingObjects", width, height, 16);

    // The scene's depth goes in first, so that objects behind others don't glow through them. Only
    // colour is cleared after that, as clearing depth would undo the copy.
    CommandBuffer{{
                      BeginProfilingCommand{"Glowing objects"},
                      BlitCommand{GlobalTexture("_CameraDepthTexture"), _small.get(), _depthCopy.get(), 0},
                      SetRenderTargetCommand{_small.get()},
                      ClearRenderTargetCommand{false, true, Color()},
                  }}
        .Submit();
    renderingData.Renderers.Draw(
        {.FirstQueue = RenderQueue::Ground + 1, .Layers = Layers, .Sorting = RendererSorting::FarToNear});
    // Submitted apart from the first buffer, so that the profiled span includes the drawing
    // between them.
    CommandBuffer{{EndProfilingCommand{}}}.Submit();
}

void GlowFeature::AddToPicture()
{
    // Relies on DrawLayers having run earlier in the frame, which creates and fills the small
    // texture.
    CommandBuffer{{
                      BeginProfilingCommand{"Glow"},
                      BlitCommand{_small.get(), GlobalTexture("_CameraColorTexture"), _glow.get()},
                      EndProfilingCommand{},
                  }}
        .Submit();
}

}
