#pragma once

#include "client/battle/hud/hud_names.h"
#include "server/tutorial/tutorial_controls.h"
#include "ui/elements/multi_image_controls.h"

#include <optional>

namespace App::Client::Battle::Views
{

class CancelAbilityZone;

using Mechanic::Battle::Tutorial::AllowedAimingModes;

// The control of an ability: a button when it is tapped, a stick that aims when it is dragged.
//
// - It belongs to the finger that came first, or to a key, which is a finger that never drags.
// - Only the player's own release casts. A cancelled touch, a lost focus and being hidden cancel.
class JoystickButton final : public Lib::Engine::UI::Elements::MultiImageSelecatble, public Lib::Engine::IDragHandler
{
public:
    enum class State
    {
        None,
        Button,
        JoystickOutsideOfBlindZone,
        JoystickInCancelZone
    };

    // All but the first tell the JoystickInput.
    Lib::Engine::EventList<> OnClick;
    Lib::Engine::EventList<Vector2> OnJoystickMove;
    Lib::Engine::EventList<Vector2> OnJoystickExitBlindZone;
    Lib::Engine::EventList<Vector2> OnJoystickEnterBlindZone;
    Lib::Engine::EventList<Vector2> OnJoystickEnterCancelZone;
    Lib::Engine::EventList<Vector2> OnJoystickConfirmed;
    Lib::Engine::EventList<Vector2> OnJoystickCanceled;
    void ClearAllSubscriptions();

    bool IsJoystickHidden() const { return _state == State::None; }
    bool IsJoystickPressed() const { return _state == State::Button; }
    bool IsJoystickOutsideBlindZone() const { return _state == State::JoystickOutsideOfBlindZone; }
    bool IsJoystickInCancelZone() const { return _state == State::JoystickInCancelZone; }

    // Of length 1 at the rim, and next to none up to the edge of the blind zone.
    Vector2 JoystickInput() const;
    Vector2 BlindZonePosition() const { return KnobDirection() * _blindZoneRadius; }

    // what fingers may do; keys don't ask
    void SetButtonState(AllowedAimingModes mode) { _mode = mode; }

    // Lets go without a word to the listeners.
    void Reset();

    // False when it takes no input, or a finger has it.
    bool PressByKey();
    void ReleaseByKey(bool isCancelled);
    bool IsHeldByKey() const { return _holderId == KeyId; }

    void OnPointerDown(Lib::Engine::PointerEvent& event) override;
    void OnPointerUp(Lib::Engine::PointerEvent& event) override;
    void OnDrag(Lib::Engine::PointerEvent& event) override;

    static void Describe(TypeBuilder<JoystickButton>& type);

private:
    // no finger and no button of the mouse has it
    static constexpr int KeyId = -100;

    void OnCreated() override;
    void OnDisabled() override;

    bool Allows(AllowedAimingModes mode) const;
    Vector2 KnobDirection() const;
    void PlaceKnob(Vector2 position);
    bool IsInCancelZone(Vector2 pixel) const;
    void Release(bool isCancelled);
    void SwitchState(State state);

    bool _enableVibration = true;
    bool _isHid = true; // the container, while nobody holds it
    Ref<RectTransform> JoystickContainer;
    Ref<RectTransform> JoystickKnob;
    Ref<CancelAbilityZone> _cancelAbilityZone;
    bool _overrideBlindZone = false;
    float _blindZoneRadiusOverride = 35;

    State _state = State::None;
    AllowedAimingModes _mode = AllowedAimingModes::All;
    std::optional<int> _holderId;

    // units of the canvas
    Vector2 _joystickLocalPosition{0};
    float _blindZoneRadius = 0;
    float _maxJoystickRadius = 1;
};

}
