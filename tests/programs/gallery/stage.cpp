/*
 * Builds the scenes in which a single thing is looked at. ShowOnStage chooses a pipeline, opens
 * the stage of the view, has the caller fill a node, and returns an exhibit whose functions go on
 * working with that node and the stage's camera. ShowStill needs no stage: it makes a flat scene
 * in which one unit is one pixel.
 */
#include "tests/programs/gallery/stage.h"

#include "engine/base/numbers.h"
#include "engine/device/screen.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/render_pipeline.h"
#include "engine/scene/scenes.h"
#include "tests/programs/gallery/gallery_content.h"

#include <glm/common.hpp>

namespace Gallery
{

namespace
{

// What the bounds and their shadow cover on the screen, with a little grass around.
PixelArea CutAround(const Camera& camera, const Bounds& bounds)
{
    // Leads from a point at height 1 to its shadow. A corner at height 2 is moved by (1.52, -2,
    // 1.16) and so lands at height 0.
    const Vector3 shadowPerHeight(0.76f, -1, 0.58f);
    const Vector2 screen(Screen::Width, Screen::Height);
    // The limits start at the wrong ends, so the first point replaces both. Points are clamped to
    // the screen, which keeps the cut inside it.
    Vector2 least = screen, most(0);
    for (auto corner : CornersOf({bounds.Center, bounds.Extents + Vector3(0.5f, 0, 0.5f)}))
        for (auto point : {corner, corner + shadowPerHeight * corner.y})
        {
            const Vector2 pixel = glm::clamp(Vector2(camera.WorldToScreenPoint(point)), Vector2(0), screen);
            least = glm::min(least, pixel);
            most = glm::max(most, pixel);
        }
    return {TruncTo<int>(least.x), TruncTo<int>(least.y), TruncTo<int>(most.x - least.x),
            TruncTo<int>(most.y - least.y)};
}

void UseMenuPipeline()
{
    UseOutline(View::Menu);
    RenderPipelineAsset::Active = &LoadNow<RenderPipelineAsset>("Preloaded/Config/Rendering/MetaPipeline");
}

}

void UseTier(const std::string& tier)
{
    UseOutline(View::Battle);
    RenderPipelineAsset::Active = &LoadNow<RenderPipelineAsset>("Preloaded/Config/Rendering/" + tier + "Pipeline");
}

Exhibit ShowOnStage(View view, const std::string& tier, const std::function<void(SceneNode& place)>& put)
{
    view == View::Battle ? UseTier(tier) : UseMenuPipeline();
    OpenScene(StageAddress(view));
    // The camera belongs to the stage, so it can be looked up only when the scene is open.
    Ref<Camera> camera = Camera::Main();
    Ref<SceneNode> place = &MakeNode("Exhibit");
    put(*place);

    Exhibit exhibit;
    // Copies its captures, as it outlives this function. The bounds change with the angle, so the
    // camera is aimed anew after each turn.
    exhibit.Turn = [=](float degrees) {
        TurnToViewer(*place, view, {degrees, 0, 0});
        Aim(*camera, BoundsBelow(*place), view);
    };
    exhibit.Turn(0);
    // The bounds are taken when the cut is asked for, so it fits the last turn. The other views
    // leave Cut unset.
    if (view == View::Battle)
        exhibit.Cut = [=] { return CutAround(*camera, BoundsBelow(*place)); };
    return exhibit;
}

Exhibit ShowStill(const Still& still)
{
    RenderPipelineAsset::Active = nullptr;
    ActivateSceneNow(MakeScene("Still", SceneMode::Single));

    auto camera = MakeNode("Camera").AddComponent<Camera>();
    camera->IsOrthographic = true;
    // The size is half of the visible height, which makes a unit as large as a pixel.
    camera->OrthographicSize = Screen::Height / 2;

    auto texture = std::make_shared<Texture>();
    texture->Create(still.Size.x, still.Size.y, still.Pixels, {.IsSmooth = false});
    auto material = std::make_shared<Material>(Shader::Find("Unlit"));
    material->SetTexture(ShaderPropertyId("_MainTex"), texture.get());

    // on whole pixels
    const PixelSize corner = (PixelSize(Screen::Width, Screen::Height) - still.Size) / 2;
    // The camera looks at the middle of the screen, so the corner is converted to a distance from
    // there. A still 101 wide on a screen of 1920 has its corner at 909 and its middle at -0.5;
    // its edges, -51 and 50, fall between pixels.
    const Vector2 middle = Vector2(corner) + (Vector2(still.Size) - Vector2(Screen::Width, Screen::Height)) / 2.0f;
    auto quad = MakeNode("Still").AddComponent<MeshRenderer>();
    quad->Mesh = &LoadNow<Mesh>("Meshes/Quad");
    quad->SetSharedMaterial(material.get());
    quad->GetTransform().SetPosition({middle, 1});
    quad->GetTransform().SetLocalScale({still.Size, 1});

    return {.Moves = false,
            .Cut = [corner, size = still.Size] { return PixelArea{corner.x, corner.y, size.x, size.y}; },
            .Made = {texture, material}};
}

}
