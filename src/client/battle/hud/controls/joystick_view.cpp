#include "client/battle/hud/controls/joystick_view.h"

#include "app/client/client_app.h"
#include "app/settings/game_settings_model.h"
#include "core/bus/reactive_property_extensions.h"
#include "core/math/math_extension.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/rect_transform.h"

#include <glm/geometric.hpp>

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;
using Mathematics::MathExtension;

void JoystickView::OnEnabled()
{
    if (ClientApp::InstanceExists())
        SubscribeAndFireWith(ClientApp::Instance().Settings.EnableFloatingJoystick, {this, &JoystickView::SetFloating},
                             _unsubscriber);

    _joystickRadius = Joystick->Size().x / 2;
    _defaultJoystickPosition = Joystick->AnchoredPosition();
    Reset();
}

void JoystickView::OnDisabled()
{
    Reset();
    _unsubscriber.UnsubscribeAll();
}

void JoystickView::OnUpdate()
{
    if (glm::length(_joystickDirection) > BlindRadius)
        InputCollector.AddToMovementJoystick(glm::normalize(_joystickDirection) * static_cast<float>(Clock::Delta()));
}

void JoystickView::OnPointerDown(PointerEvent& event)
{
    if (!event.IsMain())
        return;

    _isMoving = true;
    const auto point = RectOf(*this).PointInRect(event.Position);
    PlaceBase(point);
    Deflect(point);
}

void JoystickView::OnDrag(PointerEvent& event)
{
    if (_isMoving)
        Deflect(RectOf(*this).PointInRect(event.Position));
}

void JoystickView::Reset()
{
    _isMoving = false;
    _joystickDirection = Vector2(0);
    InputCollector.SetMovementJoystick(Vector2(0));

    if (!Joystick || !_handle)
        return;
    Joystick->SetAnchoredPosition(_defaultJoystickPosition);
    _handle->SetAnchoredPosition(Vector2(0));
}

Vector2 JoystickView::IntoUsableCircle(Vector2 point) const
{
    const auto& area = RectOf(*this);
    const auto centre = (Vector2(0.5f) - area.Pivot()) * area.Size();
    const float radius = std::min(area.Size().x, area.Size().y) / 2 - _joystickRadius * JoystickRangeOffset;
    return centre + MathExtension::ClampLength(point - centre, 0, std::max(radius, 0.0f));
}

void JoystickView::PlaceBase(Vector2 point) { Joystick->SetLocalPosition(Vector3(IntoUsableCircle(point), 0)); }

void JoystickView::Deflect(Vector2 point)
{
    const Vector2 base(Joystick->LocalPosition());
    auto direction = (point - base) / _joystickRadius;

    if (const float length = glm::length(direction); length > _handleRange)
    {
        if (_isJoystickFloating)
            PlaceBase(base + direction / length * (length - _handleRange) * _joystickRadius);
        if (length > BlindRadius)
            direction *= _handleRange / length;
    }

    _handle->SetAnchoredPosition(_joystickRadius * _handleRange * direction);
    _joystickDirection = direction;
}

void JoystickView::Describe(TypeBuilder<JoystickView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(BlindRadius),
        FIELD(_handleRange, .Json = "handleRange"),
        FIELD(JoystickRangeOffset),
        FIELD(Joystick, .Required = true),
        FIELD(_handle, .Json = "Handle", .Required = true),
    });
}

}
