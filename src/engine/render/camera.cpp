/*
 * Calculates how a camera maps the world to pixels and back, and keeps the list of enabled
 * cameras. HalfSizeAt is the common base: the projection, screen points, rays and corners all take
 * the size of the view from it and so agree with each other. It relies on Aspect, which is a set
 * value or follows from the pixels of the target texture or screen. The view matrices flip z
 * through ViewAxes, while the other methods use the transform's own axes, with +z ahead.
 */
#include "engine/render/camera.h"

#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/device/screen.h"
#include "engine/render/render_pipeline.h"
#include "engine/scene/transform.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include <algorithm>

namespace Lib::Engine
{

// The one flip between the left-handed world and the device.
static const Vector3 ViewAxes(1, 1, -1);

// The list is never deleted, so a camera destroyed while the program ends can still remove itself.
static std::vector<Camera*>& Enabled()
{
    static auto& cameras = *new std::vector<Camera*>;
    return cameras;
}

Camera::~Camera() { std::erase(Enabled(), this); }

void Camera::OnSwitched(bool isOn)
{
    // Removing first prevents a second entry; a camera that is switched on again goes to the end.
    std::erase(Enabled(), this);
    if (isOn)
        Enabled().push_back(this);
}

std::span<Camera* const> Camera::AllEnabled() { return Enabled(); }

// With several main cameras, the one enabled longest wins; with none the result is null.
Ref<Camera> Camera::Main()
{
    auto found = std::ranges::find_if(Enabled(), &Camera::IsMain);
    return found == Enabled().end() ? nullptr : *found;
}

void Camera::SetTargetTexture(Ref<RenderTexture> texture) { _targetTexture = texture; }

int Camera::PixelWidth() const { return _targetTexture ? _targetTexture->Width() : RoundTo<int>(Screen::Width); }
int Camera::PixelHeight() const { return _targetTexture ? _targetTexture->Height() : RoundTo<int>(Screen::Height); }

float Camera::Aspect() const
{
    if (_aspect)
        return *_aspect;
    const int width = PixelWidth(), height = PixelHeight();
    // A target without width or height counts as square, which avoids a division by zero.
    return width > 0 && height > 0 ? static_cast<float>(width) / static_cast<float>(height) : 1;
}

Vector2 Camera::HalfSizeAt(float distance) const
{
    const float aspect = Aspect();
    // With limits 1.5 and 1, an aspect of 1.2 gives a growth of 1.25 and a width of 1.2 * 1.25 =
    // 1.5 base heights, the same as at 1.5. Below 1 the growth stays at 1.5 and the width shrinks.
    const float growth = std::max(KeepsWidthBelow / std::max(aspect, KeepsWidthDownTo), 1.f);
    // An orthographic view has the same size at every distance.
    const float height =
        growth * (IsOrthographic ? OrthographicSize : distance * std::tan(glm::radians(FieldOfView) / 2));
    return {height * aspect, height};
}

Matrix4 Camera::ViewMatrix() const
{
    // Must use the same pose and axes as InverseViewMatrix, or the two no longer undo each other.
    return InversePoseMatrix(GetTransform().Position(), GetTransform().Rotation(), ViewAxes);
}

Matrix4 Camera::InverseViewMatrix() const
{
    return PoseMatrix(GetTransform().Position(), GetTransform().Rotation(), ViewAxes);
}

Matrix4 Camera::ProjectionMatrix() const
{
    // The frustum function expects the borders on the near plane.
    const auto half = HalfSizeAt(Near);
    return IsOrthographic ? glm::orthoRH_NO(-half.x, half.x, -half.y, half.y, Near, Far)
                          : glm::frustumRH_NO(-half.x, half.x, -half.y, half.y, Near, Far);
}

Vector3 Camera::WorldToScreenPoint(const Vector3& point) const
{
    const auto local = GetTransform().DirectionToLocal(point - GetTransform().Position());

    // a point level with a perspective camera has no place on the screen
    const auto half = HalfSizeAt(local.z);
    // A share runs from -1 to 1 across the view. The 0 used for a view without height becomes the
    // middle of the screen.
    const auto share = half.y == 0 ? Vector2(0) : Vector2(local) / half;
    return {(share * 0.5f + 0.5f) * Vector2(PixelWidth(), PixelHeight()), local.z};
}

Ray Camera::ScreenPointToRay(const Vector2& pixel) const
{
    // The reverse of the step in WorldToScreenPoint: pixel (0, 0) becomes (-1, -1). An empty
    // screen counts as one pixel, so nothing is divided by 0.
    const auto share = pixel / Vector2(std::max(PixelWidth(), 1), std::max(PixelHeight(), 1)) * 2.f - 1.f;
    const Vector3 onNearPlane(share * HalfSizeAt(Near), Near);
    // Orthographic rays are parallel. Perspective ones go through the same share of the view at
    // distance 1, which works because its size grows in proportion to the distance.
    const auto direction = IsOrthographic ? Vector3(0, 0, 1) : glm::normalize(Vector3(share * HalfSizeAt(1), 1));

    auto& place = GetTransform();
    return {place.Position() + place.DirectionToWorld(onNearPlane), place.DirectionToWorld(direction)};
}

std::array<Vector3, 4> Camera::FrustumCorners(float distance) const
{
    const auto half = HalfSizeAt(distance);
    // From the lower left by the upper left and upper right to the lower right, in the camera's
    // own axes and not in the world's.
    return {{{-half.x, -half.y, distance}, {-half.x, half.y, distance}, {half, distance}, {half.x, -half.y, distance}}};
}

void Describe(EnumBuilder<CameraClear>& values) { values.Define({VALUE(Color), VALUE(DepthOnly)}); }

void Camera::Describe(TypeBuilder<Camera>& type)
{
    type.Define<Component>({
        FIELD(FieldOfView),
        FIELD(IsOrthographic),
        FIELD(OrthographicSize),
        FIELD(KeepsWidthBelow),
        FIELD(KeepsWidthDownTo),
        FIELD(Near),
        FIELD(Far),
        FIELD(_aspect, .Json = "Aspect"),
        FIELD(Mask),
        FIELD(Clear),
        FIELD(Background),
        FIELD(Order),
        FIELD(IsMain),
        FIELD(_targetTexture, .Json = "TargetTexture"),
    });
    type.OnePerNode();
}

}
