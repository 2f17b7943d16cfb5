#include "client/battle/hud/controls/joystick_button.h"

#include "client/battle/hud/controls/cancel_ability_zone.h"
#include "core/math/math_extension.h"
#include "core/math/vector_extension.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"
#include "engine_support/device/device_helpers.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;

// enough to tell a direction
static constexpr float ShortestInput = 0.01f;

static float RadiusOf(const RectTransform& rect) { return std::max(rect.Size().x, rect.Size().y) / 2; }

void JoystickButton::OnCreated()
{
    const float knob = RadiusOf(*JoystickKnob);
    _blindZoneRadius = _overrideBlindZone ? _blindZoneRadiusOverride : std::max(RadiusOf(RectOf(*this)) - knob, 0.0f);
    _maxJoystickRadius = RadiusOf(*JoystickContainer) - knob;
    JoystickContainer->Node().SetActive(!_isHid);
}

void JoystickButton::OnDisabled()
{
    Release(true);
    MultiImageSelecatble::OnDisabled();
}

void JoystickButton::ClearAllSubscriptions()
{
    OnClick.RemoveAll();
    for (auto* event : {&OnJoystickMove, &OnJoystickExitBlindZone, &OnJoystickEnterBlindZone,
                        &OnJoystickEnterCancelZone, &OnJoystickConfirmed, &OnJoystickCanceled})
        event->RemoveAll();
}

bool JoystickButton::Allows(AllowedAimingModes mode) const
{
    return (std::to_underlying(_mode) & std::to_underlying(mode)) != 0;
}

Vector2 JoystickButton::KnobDirection() const
{
    return Mathematics::VectorExtension::NormalizeSafely(_joystickLocalPosition, {0, 1});
}

Vector2 JoystickButton::JoystickInput() const
{
    const float beyond = glm::length(_joystickLocalPosition) - _blindZoneRadius;
    return KnobDirection() * (beyond > 0 ? beyond / (_maxJoystickRadius - _blindZoneRadius) : ShortestInput);
}

void JoystickButton::PlaceKnob(Vector2 position)
{
    _joystickLocalPosition = Mathematics::MathExtension::ClampLength(position, 0, _maxJoystickRadius);
    if (JoystickKnob)
        JoystickKnob->SetAnchoredPosition(_joystickLocalPosition);
}

bool JoystickButton::IsInCancelZone(Vector2 pixel) const
{
    return _cancelAbilityZone && glm::distance(pixel, _cancelAbilityZone->Position()) <= _cancelAbilityZone->Radius();
}

void JoystickButton::OnPointerDown(PointerEvent& event)
{
    if (_holderId || !event.IsMain())
        return;

    // also while it is blocked: the finger may begin to aim as soon as it is free
    _holderId = event.PointerId;
    if (TakesInput() && Allows(AllowedAimingModes::Tap))
        SwitchState(State::Button);
}

void JoystickButton::OnDrag(PointerEvent& event)
{
    if (_holderId != event.PointerId || !Allows(AllowedAimingModes::ManualTargeting))
        return;

    PlaceKnob(JoystickContainer->PointInRect(event.Position));
    if (!TakesInput())
        return;

    const bool isAiming = IsJoystickOutsideBlindZone() || IsJoystickInCancelZone();
    if (isAiming && IsInCancelZone(event.Position))
        return SwitchState(State::JoystickInCancelZone);

    if (glm::length(_joystickLocalPosition) <= _blindZoneRadius && Allows(AllowedAimingModes::Tap))
        return SwitchState(State::Button);

    SwitchState(State::JoystickOutsideOfBlindZone);
    OnJoystickMove.Raise(JoystickInput());
}

void JoystickButton::OnPointerUp(PointerEvent& event)
{
    if (_holderId == event.PointerId)
        Release(event.IsCancelled);
}

bool JoystickButton::PressByKey()
{
    if (!TakesInput() || !IsJoystickHidden())
        return false;

    _holderId = KeyId;
    PlaceKnob(Vector2(0));
    SwitchState(State::Button);
    return true;
}

void JoystickButton::ReleaseByKey(bool isCancelled)
{
    if (_holderId == KeyId)
        Release(isCancelled);
}

void JoystickButton::Release(bool isCancelled)
{
    const auto state = _state;
    const auto input = JoystickInput();
    // first, since a listener may hide the control, which would cancel what is being cast
    Reset();

    if (state == State::None)
        return;
    if (isCancelled || state == State::JoystickInCancelZone)
        return OnJoystickCanceled.Raise(input);
    if (state == State::Button)
        return OnClick.Raise();
    OnJoystickConfirmed.Raise(input);
}

void JoystickButton::Reset()
{
    _holderId.reset();
    PlaceKnob(Vector2(0));
    SwitchState(State::None);
}

void JoystickButton::SwitchState(State state)
{
    const auto before = std::exchange(_state, state);
    if (state == before)
        return;

    const bool beginsToAim = before == State::Button && state == State::JoystickOutsideOfBlindZone;
    if (_enableVibration && (beginsToAim || state == State::JoystickInCancelZone))
        Vibration::ShortVibration();

    if (JoystickContainer)
        JoystickContainer->Node().SetActive(state != State::None || !_isHid);
    SetPressed(state != State::None);

    if (state == State::Button)
        OnJoystickEnterBlindZone.Raise(JoystickInput());
    else if (state == State::JoystickOutsideOfBlindZone)
        OnJoystickExitBlindZone.Raise(JoystickInput());
    else if (state == State::JoystickInCancelZone)
        OnJoystickEnterCancelZone.Raise(JoystickInput());
}

void JoystickButton::Describe(TypeBuilder<JoystickButton>& type)
{
    type.Define<MultiImageSelecatble>({
        FIELD(_enableVibration),
        FIELD(_isHid),
        FIELD(JoystickContainer, .Required = true),
        FIELD(JoystickKnob, .Required = true),
        FIELD(_cancelAbilityZone),
        FIELD(_overrideBlindZone),
        FIELD(_blindZoneRadiusOverride),
    });
}

}
