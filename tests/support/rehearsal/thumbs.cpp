/*
 * Turns wanted directions into queued touch or mouse events on the HUD's controls. Walking goes to
 * the left finger, or to the keys when the mouse works the buttons; attacks go to the right
 * finger. HoldAttack is meant for repeated calls: it tries to press a button until one is found,
 * then drags from it or, for taps, lifts. The press time outlives that lift, so no further blow
 * begins until ReleaseAttack clears it.
 */
#include "tests/support/rehearsal/thumbs.h"

#include "client/battle/hud/controls/joystick_ability_button.h"
#include "config/abilities/ability_config.h"
#include "core/math/vector_extension.h"
#include "engine/input/input.h"
#include "engine/loop/clock.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_search.h"
#include "engine/ui/canvas/canvas.h"

namespace Rehearsal
{

using namespace Lib::Engine;
using namespace App::Client::Battle::Views;
using Mathematics::VectorExtension;

// units
static constexpr float WalkingWay = 100, KnobRadius = 32, RimRadius = 148;
// longer than a tick, within which a tap casts straight ahead
static constexpr double TapSeconds = 0.15;

static Vector2 CentreOf(const Component& control)
{
    // Opposite corners, so their mean is the middle.
    const auto corners = RectOf(control).WorldCorners();
    return Vector2(corners[0] + corners[2]) / 2.0f;
}

void Thumbs::Finger::Press(Vector2 pixel)
{
    Origin = Place = pixel;
    Input::Queue({.Kind = IsMouse ? InputKind::MouseDown : InputKind::TouchBegan, .Finger = Number, .Position = Place});
}

void Thumbs::Finger::Move(Vector2 way)
{
    // Counted from the origin, not from the last place, so repeated calls do not add up. Press
    // must have come first.
    Place = *Origin + way * Canvas::PixelsPerUnit();
    Input::Queue(
        {.Kind = IsMouse ? InputKind::MouseMoved : InputKind::TouchMoved, .Finger = Number, .Position = Place});
}

void Thumbs::Finger::Lift()
{
    // Emptying the origin makes a second lift do nothing, so the destructor and ReleaseAttack may
    // lift a finger that is already up.
    if (std::exchange(Origin, std::nullopt))
        Input::Queue(
            {.Kind = IsMouse ? InputKind::MouseUp : InputKind::TouchEnded, .Finger = Number, .Position = Place});
}

Thumbs::~Thumbs()
{
    _left.Lift();
    _right.Lift();
}

bool Thumbs::TouchStick()
{
    if (!_stick || !_stick->IsOn())
    {
        // The stick that was held is gone or off. Without this lift the origin would stay set and
        // the new stick would get no press.
        _left.Lift();
        _stick = FindFirst<JoystickView>();
    }
    if (_stick && !_left.Origin)
        _left.Press(CentreOf(*_stick));
    return _left.Origin.has_value();
}

void Thumbs::Walk(Vector2 direction)
{
    if (_habits.UsesMouse)
        _keys.Walk(direction);
    else if (direction == Vector2(0, 0))
        _left.Lift();
    else if (TouchStick())
        _left.Move(glm::normalize(direction) * WalkingWay);
}

void Thumbs::PressButton()
{
    std::vector<JoystickAbilityButton*> buttons;
    FindAll(buttons);

    // the skills stand after the attack
    for (auto* button : buttons | std::views::reverse)
    {
        const auto action = button->GetAbilityActionType();
        const bool isWanted =
            action == AbilityActionEnum::Attack || (_habits.UsesSkills && action != AbilityActionEnum::Maneuver);
        if (!isWanted || !button->Control->TakesInput())
            continue;

        _right.Press(CentreOf(*button->Control));
        _pressTime = Clock::Now();
        // A button 200 units wide gives 100 - 32 = 68.
        _blindRadius = RectOf(*button->Control).Size().x / 2 - KnobRadius;
        _reach = button->Ability->AllowSelectPosition() ? button->Ability->AutoAimRadius() : 0;
        return;
    }
}

void Thumbs::HoldAttack(Vector2 way)
{
    if (!_pressTime)
        return PressButton();

    if (!_habits.Taps)
    {
        // With a reach of 8 and a way of 4 the share is 0.5, and from a blind radius of 68 the
        // finger goes to 108 units. The lower bound keeps it beyond the blind radius even for a
        // tiny way.
        const float share = _reach > 0 ? std::clamp(glm::length(way) / _reach, 0.05f, 1.0f) : 1;
        _right.Move(VectorExtension::NormalizeSafely(way, {0, 1}) * std::lerp(_blindRadius, RimRadius, share));
    }
    else if (Clock::Now() >= *_pressTime + TapSeconds)
        _right.Lift();
}

void Thumbs::ReleaseAttack()
{
    _right.Lift();
    _pressTime.reset();
}

}
