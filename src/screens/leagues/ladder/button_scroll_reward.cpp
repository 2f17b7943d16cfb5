/*
 * Fades a scroll button out, moves it to its new side and fades it in again. ChangeState records
 * the state and builds the sequence; Place, called from the middle of it, reads that state and
 * sets activity, anchors, position and mirroring.
 */
#include "screens/leagues/ladder/button_scroll_reward.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_label.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

void ButtonScrollReward::ChangeState(ButtonScrollState newState, bool isImmediately)
{
    // Stores the new state and compares the old one in a single step. Asking for Hidden first does
    // nothing, as that is the initial state.
    if (std::exchange(_state, newState) == newState)
        return;

    auto fadeTo = [&](float alpha) {
        return TweenTo(*_fader, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha,
                       isImmediately ? 0 : _showAnimationTime);
    };
    // An unfinished fade is stopped first, so its callbacks can't interfere with the new one. The
    // button takes no input until it is fully shown.
    _fade.Kill();
    _fader->SetInteractable(false);
    const auto fade = MakeSequence().SetTarget(this);
    _fade.SetTween(fade);
    // Moving at alpha 0 keeps the jump from one side to the other out of sight.
    fade.Append(fadeTo(0)).AppendCallback([this] { Place(); });
    if (newState != ButtonScrollState::Hidden)
        fade.Append(fadeTo(1)).OnComplete([this] { _fader->SetInteractable(true); });
}

void ButtonScrollReward::Place()
{
    Node().SetActive(_state != ButtonScrollState::Hidden);
    // Read once, before the first move; a later reading could return a position already set here.
    if (!_initPosition)
        _initPosition = _rectTransform->AnchoredPosition();

    const bool isRight = _state == ButtonScrollState::Right;
    // An authored position of (30, -20) becomes (-30, -20) from the right corner, the same
    // distance inward.
    const Vector2 corner(isRight ? 1 : 0, 1), mirrored(-_initPosition->x, _initPosition->y);
    _rectTransform->SetAnchors(corner, corner);
    _rectTransform->SetAnchoredPosition(!isRight ? *_initPosition : _mirrorRightPosition ? mirrored : _rightPosition);

    // the label is turned twice, and so reads the right way round
    const Vector3 scale(isRight ? -1 : 1, 1, 1);
    RectOf(*_button).SetLocalScale(scale);
    if (_text)
        RectOf(*_text).SetLocalScale(scale);
}

void ButtonScrollAnchor::SetText(std::string_view text) { WriteValue(_text, text); }

void ButtonScrollReward::Describe(TypeBuilder<ButtonScrollReward>& type)
{
    type.Define<SceneBehaviour>({FIELD(_showAnimationTime), FIELD(_mirrorRightPosition), FIELD(_rightPosition),
                                 FIELD(_button, .Required = true), FIELD(_fader, .Required = true),
                                 FIELD(_rectTransform, .Required = true), FIELD(_text)});
}

// Adds no fields, because the label it writes to is described by the base.
void ButtonScrollAnchor::Describe(TypeBuilder<ButtonScrollAnchor>& type) { type.Define<ButtonScrollReward>({}); }

}
