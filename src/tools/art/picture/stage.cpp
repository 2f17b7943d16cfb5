/*
 * Opens a scene at once, turns a thing towards the viewer and places a camera so that the thing is
 * well seen. Bounds are in world space, so a node has to be turned before BoundsBelow measures it,
 * and Aim comes after both. The battle view only moves the camera and keeps its angle and lens;
 * the other views set its angle, distance, projection and clipping planes anew. The outline's
 * width is a global shader value and stays until the next call.
 */
#include "tools/art/picture/stage.h"

#include "engine/animation/skinned_mesh_renderer.h"
#include "engine/loop/posted_work.h"
#include "engine/render/camera.h"
#include "engine/scene/scene_loading.h"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

using namespace Lib::Engine;

namespace Lib::Art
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
    // Without a mesh there is nothing to measure at rest, so such a renderer falls back on its own
    // bounds.
    auto* skinned = dynamic_cast<const SkinnedMeshRenderer*>(&renderer);
    if (!skinned || !skinned->Mesh)
        return renderer.WorldBounds();
    return skinned->Mesh->LocalBounds().Moved(renderer.GetTransform().ToWorld());
}

// Keeps the game's height and angle, and so its scale.
void AimFromAbove(Camera& camera, const Bounds& bounds)
{
    auto& place = camera.GetTransform();
    // Goes back from the centre along the line of sight until the old height is reached. At height
    // 10, with Forward().y = -0.5 and a centre at height 1, the factor is 9 / -0.5 = -18, and the
    // new height is 1 + 18 * 0.5 = 10. A camera that looks level would divide by zero.
    place.SetPosition(bounds.Center + place.Forward() * ((place.Position().y - bounds.Center.y) / place.Forward().y));
}

void FillPicture(Camera& camera, const Bounds& bounds, View view)
{
    auto& place = camera.GetTransform();
    place.SetEuler({view == View::Top ? 90 : view == View::Menu ? menuPitch : 0, 0, 0});

    // Half of what is seen at a distance of 1, less the margin. A corner lies at depth distance +
    // seen.z, so it fits if aside / slope is no more than that; the nearest or widest corner
    // decides.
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
    // At twice the reach or more, the whole box lies between half and one and a half times the
    // distance, well within the planes at a tenth and three times.
    distance = std::max(distance, 2 * reach);

    camera.IsOrthographic = view != View::Menu;
    camera.OrthographicSize = halfHeight / filledShare;
    camera.Near = distance / 10;
    camera.Far = distance * 3;
    place.SetPosition(bounds.Center - place.Forward() * distance);
}

}

void OpenScene(const std::string& address)
{
    // No frames pass during this wait, so the queues that carry the load on are run by hand.
    auto load = LoadScene(address, SceneMode::Single);
    while (!load.IsDone())
    {
        // its pack is opened by a task, on another thread
        RunPostedWork();
        RunContinuations();
        RunAssetOperations();
    }
    if (!load.Result())
        throw InvalidOperationError("the scene " + address + " cannot be loaded");
    load.Release();
}

const char* StageAddress(View view) { return view == View::Battle ? "Stages/Battle" : "Stages/Menu"; }

void UseOutline(View view)
{
    UseOutline(view == View::Battle ? Shader::Find("Actor")->Defaults().GetFloat(OutlineWidthId()) : menuOutline);
}

void UseOutline(float width) { GlobalShaderValues().SetFloat(OutlineWidthId(), width); }

Bounds BoundsBelow(const SceneNode& node)
{
    std::vector<Renderer*> renderers;
    node.FindComponentsBelow(renderers);
    std::erase_if(renderers, [](auto* renderer) { return !renderer->IsOn(); });
    // A box from -1 to 1 sideways and from 0 to 2 in height.
    if (renderers.empty())
        return {{0, 1, 0}, {1, 1, 1}};
    // Starts from a real box, as an empty one at the origin would stretch the result to there.
    // Joining the first with itself changes nothing.
    auto bounds = BoundsAtRest(*renderers.front());
    for (auto* renderer : renderers)
        bounds = bounds.Joined(BoundsAtRest(*renderer));
    return bounds;
}

std::array<Vector3, 8> CornersOf(const Bounds& bounds)
{
    std::array<Vector3, 8> corners;
    // The three bits of i choose the sides: 5 is binary 101, which gives (1, 0, 1) and then the
    // signs (1, -1, 1).
    for (int i = 0; i < 8; ++i)
        corners[i] = bounds.Center + bounds.Extents * (Vector3(i & 1, i >> 1 & 1, i >> 2) * 2.0f - 1.0f);
    return corners;
}

void TurnToViewer(SceneNode& node, View view, Vector3 degrees)
{
    const Quaternion yaw = FromEuler({0, (view == View::Top ? 0 : 180) + degrees.x, 0});
    // The rightmost turn comes first: yaw about the upright axis, then pitch and roll about the
    // stage's axes and not the node's own. So roll always tilts the thing within the picture when
    // it is seen from the front.
    node.GetTransform().SetRotation(FromEuler({0, 0, degrees.z}) * FromEuler({-degrees.y, 0, 0}) * yaw);
}

void Aim(Camera& camera, const Bounds& bounds, View view)
{
    view == View::Battle ? AimFromAbove(camera, bounds) : FillPicture(camera, bounds, view);
}

}
