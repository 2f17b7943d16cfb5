#include "engine/render/frame/shadow_view.h"

#include "engine/render/camera.h"
#include "engine/render/render_pipeline.h"
#include "engine/scene/transform.h"

#include <glm/common.hpp>
#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include <algorithm>
#include <limits>

namespace Lib::Engine
{

namespace
{

constexpr float Lowest = -1;
constexpr float Highest = 6;

// Of a camera that looks to the horizon only so much gets shadows, or the texels would grow without end.
constexpr float LongestStretch = 60;

// how far towards the sun casters are looked for
constexpr float CasterReach = 30;

// A surface must lie so far behind a caster to be in its shadow, or it would shade itself in stripes.
constexpr float DepthBias = 0.06f;

// Room for the map's clear border and for the taps of soft shadows.
constexpr float MarginInTexels = 4;

// The corners of the camera's view between two distances, cut to the heights, as offsets from the camera.
class SeenCorners
{
public:
    SeenCorners(const Camera& camera, float from, float to) : _height(camera.GetTransform().Position().y)
    {
        const auto rotation = camera.GetTransform().Rotation();
        const auto near = camera.FrustumCorners(from), far = camera.FrustumCorners(to);
        for (std::size_t i = 0; i < 4; ++i)
        {
            const auto next = (i + 1) % 4;
            AddEdge(rotation * near[i], rotation * far[i]);
            AddEdge(rotation * near[i], rotation * near[next]);
            AddEdge(rotation * far[i], rotation * far[next]);
        }
    }

    bool IsEmpty() const { return _count == 0; }

    // along the axes of a rotation
    Bounds Around(const Quaternion& rotation) const
    {
        auto turned = _corners;
        for (auto& corner : std::span(turned).first(_count))
            corner = glm::conjugate(rotation) * corner;
        return Bounds::Around(std::span(turned).first(_count));
    }

private:
    void AddEdge(Vector3 low, Vector3 high)
    {
        if (low.y > high.y)
            std::swap(low, high);
        const float bottom = Lowest - _height, top = Highest - _height;
        if (high.y < bottom || low.y > top)
            return;
        auto at = [&](float y) { return glm::mix(low, high, (y - low.y) / (high.y - low.y)); };
        _corners[_count++] = low.y < bottom ? at(bottom) : low;
        _corners[_count++] = high.y > top ? at(top) : high;
    }

    float _height;
    std::array<Vector3, 24> _corners{};
    std::size_t _count = 0;
};

SeenCorners CornersWithShadows(const Camera& camera)
{
    const SeenCorners all(camera, camera.Near, camera.Far);
    const float first = all.Around(camera.GetTransform().Rotation()).Min().z;
    return {camera, camera.Near, std::min(camera.Far, first + LongestStretch)};
}

LightShadows ModeOf(const Light* light, const RenderPipelineAsset& pipeline)
{
    if (!light || pipeline.ShadowMapSize <= 2 * MarginInTexels)
        return LightShadows::None;
    return std::min(light->Shadows, pipeline.HasSoftShadows ? LightShadows::Soft : LightShadows::Hard);
}

}

std::optional<ShadowView> ShadowView::For(const Camera& camera)
{
    auto& pipeline = RenderPipelineAsset::ActiveOrDefault();
    auto* light = Light::Brightest();
    const auto mode = ModeOf(light, pipeline);
    if (mode == LightShadows::None)
        return {};
    const auto corners = CornersWithShadows(camera);
    if (corners.IsEmpty())
        return {};

    // north is up in the map, as on the screen: so the two waste little of each other
    const auto direction = light->GetTransform().Forward();
    const auto rotation = LookRotation(direction, std::abs(direction.z) < 0.99f ? Vector3(0, 0, 1) : Vector3(0, 1, 0));
    const auto seen = corners.Around(rotation);

    // whole units, so that rounding in the camera's height doesn't change the texels
    const auto texels = static_cast<float>(pipeline.ShadowMapSize);
    const auto texel = (glm::floor(seen.Extents * 2.f) + 1.f) / (texels - 2 * MarginInTexels);
    const auto half = texel * (texels / 2);
    const auto center =
        glm::round((glm::conjugate(rotation) * camera.GetTransform().Position() + seen.Center) / texel) * texel;

    const auto view = InversePoseMatrix(Vector3(0), rotation, {1, 1, -1});
    const auto min = center - half, max = center + half;
    const auto projection = glm::orthoRH_NO(min.x, max.x, min.y, max.y, min.z - CasterReach, max.z);
    return ShadowView{mode, pipeline.ShadowMapSize, direction, view, projection, Frustum(projection * view)};
}

Matrix4 ShadowView::ToMap() const
{
    const auto toShares = glm::scale(glm::translate(Matrix4(1), Vector3(0.5f)), Vector3(0.5f));
    return glm::translate(toShares * Projection * View, -Direction * DepthBias);
}

bool ShadowView::Matters(const Bounds& caster, const Frustum& view) const
{
    if (!Room.Touches(caster))
        return false;

    // a level or rising light has no ground to end on
    if (Direction.y > -0.01f)
        return true;
    auto shadowFrom = [&](float height) {
        const auto end = caster.Center + Direction * (std::max(height - Lowest, 0.f) / -Direction.y);
        return Bounds{{end.x, Lowest, end.z}, {caster.Extents.x, 0, caster.Extents.z}};
    };
    return view.Touches(caster, shadowFrom(caster.Min().y).Joined(shadowFrom(caster.Max().y)));
}

}
