/*
 * Follows the appearance mode and moves two buttons to match: the current mode's button sits at x
 * 0, the other is shifted left, and with no mode the container is hidden. Init and enabling may
 * come in either order, since both lead to OnEnabled, which waits for a property.
 */
#include "screens/inventory/appearance/appearance_mode_switch_presenter.h"

#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/tween/tween.h"
#include "ui/animated/animated_showing.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

void AppearanceModeSwitchPresenter::Init(const Lib::Basis::IReadOnlyReactiveProperty<AppearanceMode>& appearanceMode)
{
    _appearanceMode = &appearanceMode;
    if (IsOn())
        OnEnabled();
}

void AppearanceModeSwitchPresenter::OnEnabled()
{
    // Init can call this while a subscription exists; dropping it first prevents handling each
    // change twice.
    _unsubscriber.UnsubscribeAll();
    if (!_appearanceMode)
        return;
    SubscribeWith(*_appearanceMode, {this, &AppearanceModeSwitchPresenter::HandleAppearanceMode}, _unsubscriber);
    // The state on enabling is set without animation; later changes animate.
    Show(_appearanceMode->Value(), true);
}

void AppearanceModeSwitchPresenter::Show(AppearanceMode mode, bool isAtOnce)
{
    _animatedContainer->TransitionIsShown(mode != AppearanceMode::None, isAtOnce);
    Move(*_repaintingRect, mode == AppearanceMode::Repainting, isAtOnce);
    Move(*_remodelingRect, mode == AppearanceMode::Remodeling, isAtOnce);
}

void AppearanceModeSwitchPresenter::Move(RectTransform& button, bool isCurrent, bool isAtOnce) const
{
    // A running move is completed first, so it can't keep writing the position and y is read from
    // its end state.
    KillTweens(button, TweenEnd::Complete);
    const Vector2 place(isCurrent ? 0 : -_inactiveButtonShift, button.AnchoredPosition().y);
    if (isAtOnce)
        button.SetAnchoredPosition(place);
    else
        TweenTo(button, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, place,
                _buttonMoveDuration);
}

void AppearanceModeSwitchPresenter::Describe(TypeBuilder<AppearanceModeSwitchPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_animatedContainer, .Required = true), FIELD(_repaintingRect, .Required = true),
                                 FIELD(_remodelingRect, .Required = true), FIELD(_inactiveButtonShift),
                                 FIELD(_buttonMoveDuration)});
}

}
