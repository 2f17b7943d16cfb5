/*
 * Declares a button that can be hidden or stand at the left or right edge, and a variant whose
 * label can be set. Callers only name the wanted state; the fade and the placement follow from it.
 */
#pragma once

#include "engine/ui/controls/button.h"
#include "engine_support/timing/weak_tween_ptr.h"
#include "screens/names.h"

namespace App::Client::Meta::Views
{

enum class ButtonScrollState : std::int32_t
{
    Hidden = 0,
    Left = 1,
    Right = 2
};

// Floats at the edge of the strip behind which its stage lies. It is authored at the left one.
class ButtonScrollReward : public SceneBehaviour
{
public:
    Lib::Engine::Button& Button() const { return *_button; }

    void ChangeState(ButtonScrollState newState, bool isImmediately);

    static void Describe(TypeBuilder<ButtonScrollReward>& type);

protected:
    // Protected so that ButtonScrollAnchor can write it; it may be missing, and Place checks for
    // that.
    Ref<TextLabel> _text;

private:
    void Place();

    float _showAnimationTime = 0.2f;
    // When true, the right position is the authored one with its x negated, and _rightPosition is
    // ignored.
    bool _mirrorRightPosition = true;
    Lib::Engine::Vector2 _rightPosition{0, 0};
    Ref<Lib::Engine::Button> _button;
    Ref<CanvasGroup> _fader;
    Ref<RectTransform> _rectTransform;

    ButtonScrollState _state = ButtonScrollState::Hidden;
    // Empty until the first Place, which tells an unread position from a real (0, 0).
    std::optional<Lib::Engine::Vector2> _initPosition;
    Lib::Engine::WeakSequencePtr _fade;
};

class ButtonScrollAnchor final : public ButtonScrollReward
{
public:
    void SetText(std::string_view text);

    static void Describe(TypeBuilder<ButtonScrollAnchor>& type);
};

}
