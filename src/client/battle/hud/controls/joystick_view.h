#pragma once

#include "client/battle/hud/hud_names.h"
#include "client/battle/input/input_collector.h"
#include "core/bus/unsubscriber.h"
#include "engine/ui/controls/pointer_event.h"

namespace App::Client::Battle::Views
{

// The stick that walks. Its node is the touch area: the base jumps under the finger that comes down there, and a
// floating one is dragged along.
class JoystickView final : public SceneBehaviour, public Lib::Engine::IPressHandler, public Lib::Engine::IDragHandler
{
public:
    Battle::InputCollector InputCollector;

    void OnPointerDown(Lib::Engine::PointerEvent& event) override;
    void OnPointerUp(Lib::Engine::PointerEvent&) override { Reset(); }
    void OnDrag(Lib::Engine::PointerEvent& event) override;

    // It follows the player's setting.
    void SetFloating(const bool& isFloating) { _isJoystickFloating = isFloating; }

    static void Describe(TypeBuilder<JoystickView>& type);

private:
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;

    void Reset();
    // Points are in the area's space.
    Vector2 IntoUsableCircle(Vector2 point) const;
    void PlaceBase(Vector2 point);
    void Deflect(Vector2 point);

    // in radii of the base
    float BlindRadius = 0.1f;
    float _handleRange = 0.5f;
    float JoystickRangeOffset = 1; // from the base's centre to the area's edge, at least

    Ref<RectTransform> Joystick; // the base, a child of the area
    Ref<RectTransform> _handle;  // the knob, a child of the base

    Vector2 _joystickDirection{0}; // in radii
    float _joystickRadius = 1;
    Vector2 _defaultJoystickPosition{0};
    bool _isMoving = false;
    bool _isJoystickFloating = false;
    Lib::Basis::Unsubscriber _unsubscriber;
};

}
