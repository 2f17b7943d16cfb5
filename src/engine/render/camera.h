#pragma once

#include "engine/base/color.h"
#include "engine/render/layer_set.h"
#include "engine/render/ray.h"
#include "engine/render/render_texture.h"
#include "engine/scene/component.h"

#include <array>
#include <optional>
#include <span>

namespace Lib::Engine
{

enum class CameraClear
{
    Color,
    DepthOnly, // it draws over the cameras before it
};

void Describe(EnumBuilder<CameraClear>& values);

// Looks along its node's forward. Cameras with a texture draw first, then the others by their order.
//
// Screen points are pixels from the bottom left corner of its target. All answers are right at once after a move, and
// without a device too.
class Camera : public Component
{
public:
    float FieldOfView = 60; // degrees from bottom to top
    bool IsOrthographic = false;
    float OrthographicSize = 5; // half the height

    // Aspects. On a target narrower than the first the view keeps its width and grows higher instead, until the second.
    float KeepsWidthBelow = 0;
    float KeepsWidthDownTo = 0;

    float Near = 0.3f;
    float Far = 1000;

    LayerSet Mask = LayerSet::All();
    CameraClear Clear = CameraClear::Color;
    Color Background = Color::Black();
    int Order = 0;
    bool IsMain = false;

    ~Camera() override;

    // the first enabled one that is marked so, or none
    static Ref<Camera> Main();

    // those that are on, in the order in which they came on
    static std::span<Camera* const> AllEnabled();

    // With a texture it runs no features and no shadow map, and has 4 samples. When that texture is released it draws
    // nothing; set to none, it draws on the screen again.
    Ref<RenderTexture> TargetTexture() const { return _targetTexture; }
    void SetTargetTexture(Ref<RenderTexture> texture);
    bool DrawsOnScreen() const { return _targetTexture.Handle() == ObjectHandle(); }

    // width by height: its target's unless set
    float Aspect() const;

    // of its target
    int PixelWidth() const;
    int PixelHeight() const;

    // The view looks along -z, and ignores the node's scale.
    Matrix4 ViewMatrix() const;
    Matrix4 InverseViewMatrix() const;
    Matrix4 ProjectionMatrix() const;

    // z is the distance along the view, negative behind the camera
    Vector3 WorldToScreenPoint(const Vector3& point) const;

    // from the near plane
    Ray ScreenPointToRay(const Vector2& pixel) const;

    // In its node's space: bottom left, top left, top right, bottom right.
    std::array<Vector3, 4> FrustumCorners(float distance) const;

    static void Describe(TypeBuilder<Camera>& type);

private:
    void OnSwitched(bool isOn) override;

    // half the width and height of what it sees at a distance
    Vector2 HalfSizeAt(float distance) const;

    Ref<RenderTexture> _targetTexture;
    std::optional<float> _aspect;
};

}
