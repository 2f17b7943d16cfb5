/*
 * Works out one state for a control from its own flags and its canvas groups, and shows it by a
 * tint, a sprite and the scale of a child. The callbacks for pointer and selection set a flag and
 * call ShowState, which passes the result of State on to DoStateTransition. Nothing is shown while
 * the control is off, so OnEnabled shows the state at once, and OnDisabled clears the flags and
 * resets tint and scale itself.
 */
#include "engine/ui/controls/selectable.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/loop/waits.h"
#include "engine/scene/scene_node.h"
#include "engine/tween/ease.h"
#include "engine/ui/controls/pointers.h"
#include "engine/ui/graphics/image.h"

namespace Lib::Engine
{

static constexpr float PressedScale = 0.94f;
static constexpr double GrowingSeconds = 0.1;

Color ColorBlock::Of(SelectionState state) const
{
    // In the order of SelectionState, whose number is the index here; a new state needs its colour
    // at the same place.
    const Color colors[] = {Normal, Highlighted, Pressed, Selected, Disabled};
    const auto index = static_cast<std::size_t>(state);
    const auto color = index < std::size(colors) ? colors[index] : Color::Black();
    // Only alpha is capped: white with a multiplier of 2 gives 2, 2, 2 and an alpha of 1.
    return {color.R * Multiplier, color.G * Multiplier, color.B * Multiplier, std::min(color.A * Multiplier, 1.0f)};
}

void Selectable::SetInteractable(bool isInteractable)
{
    if (std::exchange(_isInteractable, isInteractable) != isInteractable)
        FollowInteraction();
}

bool Selectable::TakesInput() const
{
    // With a patience of 0.3, a control that was enabled at 10 takes input from 10.3 on. State
    // covers its own flag and the groups.
    return IsOn() && Clock::Now() >= _appearedAt + double(_patience) && State() != SelectionState::Disabled;
}

SelectionState Selectable::State() const
{
    // The order of these tests is the rank of the states: a disabled control shows no press, and a
    // pressed one shows neither selection nor hover.
    if (!_isInteractable || !CanvasGroup::AllowsInteraction(Node()))
        return SelectionState::Disabled;
    if (_isPressed)
        return SelectionState::Pressed;
    if (_isSelected)
        return SelectionState::Selected;
    return _isHovered ? SelectionState::Highlighted : SelectionState::Normal;
}

void Selectable::SetColors(const ColorBlock& colors)
{
    _colors = colors;
    ShowState();
}

void Selectable::OnPointerDown(PointerEvent& event)
{
    // what was disabled when the finger came down is not clicked by its release
    if (!TakesInput())
        event.MayClick = false;
    // A press whose click is already ruled out doesn't show as pressed either.
    SetPressed(event.IsMain() && event.MayClick);
}

void Selectable::OnPointerUp(PointerEvent&) { SetPressed(false); }

void Selectable::SetPressed(bool isPressed)
{
    _isPressed = isPressed;
    ShowState();
}

void Selectable::OnHover(bool isOver)
{
    _isHovered = isOver;
    ShowState();
}

void Selectable::OnSelect()
{
    _isSelected = true;
    ShowState();
}

void Selectable::OnDeselect()
{
    _isSelected = false;
    ShowState();
}

void Selectable::OnEnabled()
{
    _appearedAt = Clock::Now();
    ShowState(true);
}

void Selectable::OnDisabled()
{
    // Cleared so that the control doesn't come back pressed, hovered or selected when it is
    // enabled again.
    _isPressed = _isHovered = _isSelected = false;
    if (Pointers::Selected() == &Node())
        Pointers::SetSelected(nullptr);
    // Instant, because a growing that is under way has _isShrunk false already, and only an
    // instant call still sets the scale to 1 then.
    Shrink(false, true);
    if (_target && _transition == SelectableTransition::ColorTint)
        _target->CrossFadeColor(_colors.Of(SelectionState::Normal), 0);
}

void Selectable::FollowInteraction()
{
    // who sets a new screen up must not be seen doing it
    ShowState(!HasStarted());
    // A control that no longer takes input gives up the selection.
    if (_isSelected && !TakesInput())
        Pointers::SetSelected(nullptr);
}

void Selectable::ShowState(bool instant)
{
    if (!IsOn())
        return;
    const auto state = State();
    // When only a canvas group disables the control, and the groups don't grey their controls, it
    // looks normal though it takes no input.
    const bool keepsLook = state == SelectionState::Disabled && _isInteractable && !CanvasGroup::GreysControls(Node());
    DoStateTransition(keepsLook ? SelectionState::Normal : state, instant);
}

void Selectable::DoStateTransition(SelectionState state, bool instant)
{
    if (_target && _transition == SelectableTransition::ColorTint)
        _target->CrossFadeColor(_colors.Of(state), instant ? 0 : _colors.FadeDuration);
    // Independent of the transition, so a control without a tint can still swap its sprite. Null
    // takes the override off again.
    if (auto image = _target.As<Image>(); image && _disabledSprite)
        image->SetOverrideSprite(state == SelectionState::Disabled ? _disabledSprite : nullptr);
    Shrink(state == SelectionState::Pressed, instant);
}

void Selectable::Shrink(bool isPressed, bool instant)
{
    // An instant one also ends the growing, which a click cuts short when it switches the node off.
    const bool wasShrunk = std::exchange(_isShrunk, isPressed);
    // Without a change there is nothing to animate; an instant call goes on, to set the final
    // scale.
    if (!_shrinks || (wasShrunk == isPressed && !instant))
        return;
    // Shrinking happens at once. Only the growing back is spread over frames, and it is skipped
    // where no fiber can run.
    if (isPressed || instant || !CanRunFibers())
        return _shrinks->GetTransform().SetLocalScale(Vector3(isPressed ? PressedScale : 1));

    // Runs on unscaled time. After 0.05 of the 0.1 seconds part is 0.5, which OutQuad eases to
    // 0.75, so the scale is 0.94 + 0.06 * 0.75 = 0.985.
    StartFiber(*this, [this, start = Clock::UnscaledNow()]() -> Fiber {
        // A new press sets _isShrunk and so ends the growing, which would otherwise overwrite the
        // pressed scale. The child is tested after each wait, as it may be gone by then.
        for (float part = 0; _shrinks && !_isShrunk && part < 1;)
        {
            part = std::min(static_cast<float>((Clock::UnscaledNow() - start) / GrowingSeconds), 1.0f);
            _shrinks->GetTransform().SetLocalScale(Vector3(EasedValue(PressedScale, 1, part, Ease::OutQuad)));
            co_await NextFrame();
        }
    });
}

void Describe(EnumBuilder<SelectableTransition>& values) { values.Define({VALUE(None), VALUE(ColorTint)}); }

void ColorBlock::Describe(TypeBuilder<ColorBlock>& type)
{
    type.Define({
        FIELD(Normal),
        FIELD(Highlighted),
        FIELD(Pressed),
        FIELD(Selected),
        FIELD(Disabled),
        FIELD(Multiplier),
        FIELD(FadeDuration),
    });
}

void Selectable::Describe(TypeBuilder<Selectable>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_isInteractable, .Json = "interactable"),
        FIELD(_transition, .Json = "transition"),
        FIELD(_colors, .Json = "colors"),
        FIELD(_target, .Json = "target"),
        FIELD(_disabledSprite, .Json = "disabledSprite"),
        FIELD(_shrinks, .Json = "shrinks"),
        FIELD(_patience, .Json = "patience"),
    });
}

}
