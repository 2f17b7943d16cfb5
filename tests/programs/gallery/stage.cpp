#include "tests/programs/gallery/stage.h"

#include "engine/animation/skinned_mesh_renderer.h"
#include "engine/base/numbers.h"
#include "engine/device/screen.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/render_pipeline.h"
#include "engine/scene/scenes.h"
#include "tests/programs/gallery/gallery_content.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

namespace Gallery
{

namespace
{

constexpr float filledShare = 0.88f;
constexpr float menuPitch = 8;
constexpr float menuOutline = 0.014f;

int OutlineWidthId() { return ShaderPropertyId("_OutlineWidth"); }

// A skinned renderer's own bounds have room for every clip, and would leave it tiny.
Bounds BoundsAtRest(const Renderer& renderer)
{
    auto* skinned = dynamic_cast<const SkinnedMeshRenderer*>(&renderer);
    if (!skinned || !skinned->Mesh)
        return renderer.WorldBounds();
    return skinned->Mesh->LocalBounds().Moved(renderer.GetTransform().ToWorld());
}

// Without a renderer, the room of a fighter.
Bounds BoundsBelow(const SceneNode& node)
{
    std::vector<Renderer*> renderers;
    node.FindComponentsBelow(renderers);
    std::erase_if(renderers, [](auto* renderer) { return !renderer->IsOn(); });
    if (renderers.empty())
        return {{0, 1, 0}, {1, 1, 1}};
    auto bounds = BoundsAtRest(*renderers.front());
    for (auto* renderer : renderers)
        bounds = bounds.Joined(BoundsAtRest(*renderer));
    return bounds;
}

std::array<Vector3, 8> CornersOf(const Bounds& bounds)
{
    std::array<Vector3, 8> corners;
    for (int i = 0; i < 8; ++i)
        corners[i] = bounds.Center + bounds.Extents * (Vector3(i & 1, i >> 1 & 1, i >> 2) * 2.0f - 1.0f);
    return corners;
}

// What the bounds and their shadow cover on the screen, with a little grass around.
PixelArea CutAround(const Camera& camera, const Bounds& bounds)
{
    const Vector3 shadowPerHeight(0.76f, -1, 0.58f);
    const Vector2 screen(Screen::Width, Screen::Height);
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

// Keeps the game's height and angle, and so its scale.
void AimFromAbove(Camera& camera, const Bounds& bounds)
{
    auto& place = camera.GetTransform();
    place.SetPosition(bounds.Center + place.Forward() * ((place.Position().y - bounds.Center.y) / place.Forward().y));
}

void FillPicture(Camera& camera, const Bounds& bounds, View view)
{
    auto& place = camera.GetTransform();
    place.SetEuler({view == View::Top ? 90 : view == View::Menu ? menuPitch : 0, 0, 0});

    const float slope = std::tan(glm::radians(camera.FieldOfView / 2)) * filledShare;
    float halfHeight = 0.01f, distance = 0.01f;
    for (auto corner : CornersOf(bounds))
    {
        const Vector3 seen = place.DirectionToLocal(corner - bounds.Center);
        const float aside = std::max(std::abs(seen.y), std::abs(seen.x) / camera.Aspect());
        halfHeight = std::max(halfHeight, aside);
        distance = std::max(distance, aside / slope - seen.z);
    }
    const float reach = glm::length(bounds.Extents) + 0.01f;
    distance = std::max(distance, 2 * reach);

    camera.IsOrthographic = view != View::Menu;
    camera.OrthographicSize = halfHeight / filledShare;
    camera.Near = distance / 10;
    camera.Far = distance * 3;
    place.SetPosition(bounds.Center - place.Forward() * distance);
}

void UseMenuPipeline()
{
    GlobalShaderValues().SetFloat(OutlineWidthId(), menuOutline);
    RenderPipelineAsset::Active = &LoadNow<RenderPipelineAsset>("Preloaded/Config/Rendering/MetaPipeline");
}

}

void UseTier(const std::string& tier)
{
    GlobalShaderValues().SetFloat(OutlineWidthId(), Shader::Find("Actor")->Defaults().GetFloat(OutlineWidthId()));
    RenderPipelineAsset::Active = &LoadNow<RenderPipelineAsset>("Preloaded/Config/Rendering/" + tier + "Pipeline");
}

Exhibit ShowOnStage(View view, const std::string& tier, const std::function<void(SceneNode& place)>& put)
{
    view == View::Battle ? UseTier(tier) : UseMenuPipeline();
    OpenScene(view == View::Battle ? "Stages/Battle" : "Stages/Menu");
    Ref<Camera> camera = Camera::Main();
    Ref<SceneNode> place = &MakeNode("Exhibit");
    put(*place);

    Exhibit exhibit;
    exhibit.Turn = [=](float degrees) {
        place->GetTransform().SetEuler({0, (view == View::Top ? 0 : 180) + degrees, 0});
        view == View::Battle ? AimFromAbove(*camera, BoundsBelow(*place))
                             : FillPicture(*camera, BoundsBelow(*place), view);
    };
    exhibit.Turn(0);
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
    camera->OrthographicSize = Screen::Height / 2;

    auto texture = std::make_shared<Texture>();
    texture->Create(still.Size.x, still.Size.y, still.Pixels, {.IsSmooth = false});
    auto material = std::make_shared<Material>(Shader::Find("Unlit"));
    material->SetTexture(ShaderPropertyId("_MainTex"), texture.get());

    // on whole pixels
    const PixelSize corner = (PixelSize(Screen::Width, Screen::Height) - still.Size) / 2;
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
