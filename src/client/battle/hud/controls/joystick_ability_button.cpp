#include "client/battle/hud/controls/joystick_ability_button.h"

#include "battle/foundation/components/inventory_components.h"
#include "config/ab/feature_switcher.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/abilities/weapon_config.h"
#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/image.h"

namespace App::Client::Battle::Views
{

using enum AbilityActionEventEnum;
using Lib::Engine::Clock;
using Mechanic::Battle::Impl::Shared::Component::Inventory::Card;

static const Configs::CardConfig* CardAt(std::span<const Card> deck, int index)
{
    return index < std::ssize(deck) ? deck[static_cast<std::size_t>(index)].Config() : nullptr;
}

void JoystickAbilityButton::AwakeImpl()
{
    if (!Control)
        Control = Node().FindComponentBelow<JoystickButton>(true);

    Control->OnClick.Add({this, &JoystickAbilityButton::OnClick});
    Control->OnJoystickConfirmed.Add({this, &JoystickAbilityButton::OnConfirm});
    Control->OnJoystickExitBlindZone.Add({this, &JoystickAbilityButton::OnAim});
    Control->OnJoystickCanceled.Add({this, &JoystickAbilityButton::OnCancel});
    ClearCard();
}

void JoystickAbilityButton::OnDisabled()
{
    InterruptInput();
    AbilityButton::OnDisabled();
}

void JoystickAbilityButton::OnDestroyImpl()
{
    if (Control)
        Control->ClearAllSubscriptions();
}

void JoystickAbilityButton::ShowAbility(const Configs::AbilityConfig* ability, Ref<Sprite> icon)
{
    Ability = ability;
    _interactiveCasting =
        ability && ability->InteractiveCasting && Shared::ABTesting::FeatureSwitcher::AttackPreparationEnabled();

    if (ability)
        return SetCard(icon, ability);
    InterruptInput();
    ClearCard();
}

void JoystickAbilityButton::ShowCard(int index)
{
    const auto* card = CardAt(ViewModel().ActiveSkillsDeck, index);
    ShowAbility(card ? card->Ability.Config() : nullptr, card ? card->Sprite() : nullptr);
}

void JoystickAbilityButton::OnUpdate()
{
    AbilityButton::OnUpdate();
    FollowStick();
}

void JoystickAbilityButton::FollowStick()
{
    // Two fingers came down in one frame, before either button could block the other.
    if (!IsInteractable() && !Control->IsJoystickHidden())
        Control->Reset();

    // its key gets through all the same
    const bool worksByKey = !_interactiveCasting && !Lib::Engine::Device::IsTouchDevice && CanCast && Charges() > 0;
    _blocker->SetGreysControls(!worksByKey);
    _blocker->SetInteractable(Charges() > 0 && (IsInUse() || (!_currentActiveButton && CanCast)));

    if (!_interactiveCasting)
        SetInUse(!Control->IsJoystickHidden());
    else if (Control->IsJoystickHidden())
        UpdateInteractiveCasting(std::nullopt, Inactive);
    else if (Control->IsJoystickPressed())
        UpdateInteractiveCasting(std::nullopt, Pressed);
    else if (Control->IsJoystickOutsideBlindZone())
        UpdateInteractiveCasting(Control->JoystickInput(), Pressed);
}

void JoystickAbilityButton::SetInUse(bool isInUse)
{
    if (IsInteractable())
        _currentActiveButton = isInUse ? this : nullptr;
}

void JoystickAbilityButton::UpdateInteractiveCasting(std::optional<Vector2> direction, AbilityActionEventEnum event)
{
    if (!IsInteractable())
        return;

    SetInUse(event == Pressed);
    if (event == Pressed && IsCutShort())
        return;
    _cutShortUntil = 0;
    InputCollector.FireAbilityUse(GetAbilityActionType(), direction, event);
}

bool JoystickAbilityButton::IsCutShort() const { return Clock::Now() < _cutShortUntil; }

void JoystickAbilityButton::CutShort(double seconds)
{
    if (!_interactiveCasting)
        return;
    // a second one in the same tick would cancel the dash
    if (!IsCutShort())
        InputCollector.FireAbilityUse(GetAbilityActionType(), std::nullopt, Canceled);
    _cutShortUntil = Clock::Now() + seconds;
}

void JoystickAbilityButton::Cast(std::optional<Vector2> direction)
{
    if (!IsInteractable())
        return;

    if (!_interactiveCasting)
        return InputCollector.FireAbilityUse(GetAbilityActionType(), direction, Released);
    if (IsCutShort())
        return UpdateInteractiveCasting(std::nullopt, Inactive);

    // a tap within one frame
    if (!IsInUse())
        UpdateInteractiveCasting(direction, Pressed);

    StartCooldown();
    UpdateInteractiveCasting(direction, Released);
}

void JoystickAbilityButton::OnAim(Vector2 input)
{
    if (_interactiveCasting)
        UpdateInteractiveCasting(input, Pressed);
}

void JoystickAbilityButton::OnCancel(Vector2 input)
{
    if (_interactiveCasting)
        UpdateInteractiveCasting(input, Canceled);
}

void JoystickAbilityButton::InterruptInput()
{
    if (Control)
        Control->Reset();
    SetInUse(false);
    InputCollector.Clear();
}

bool JoystickAbilityButton::IsBlockedByAnotherOnly() const
{
    return !IsInteractable() && Charges() > 0 && CanCast && Control->IsOn() &&
           Lib::Engine::CanvasGroup::AllowsInteraction(*Control->Node().Parent());
}

bool JoystickAbilityButton::PressByKey()
{
    if (!_interactiveCasting && IsBlockedByAnotherOnly())
    {
        // In mid-dash the blow would turn him to its target, and the dash with him.
        _currentActiveButton->CutShort(Ability->DirectionLockDuration);
        InputCollector.FireAbilityUse(GetAbilityActionType(), std::nullopt, Released);
        return true;
    }
    if (!IsInteractable() || !Control->PressByKey())
        return false;

    if (_interactiveCasting)
        UpdateInteractiveCasting(std::nullopt, Pressed);
    else
        ReleaseByKey(false);
    return true;
}

void JoystickAbilityButton::Describe(TypeBuilder<JoystickAbilityButton>& type)
{
    type.Define<AbilityButton>({FIELD(Control)});
}

void AttackButton::DataReadyHandler()
{
    const auto* weapon = ViewModel().ActiveWeaponConfig;
    ShowAbility(weapon ? weapon->Ability.Config() : nullptr, weapon ? weapon->Placeholder : nullptr);
}

void AttackButton::Describe(TypeBuilder<AttackButton>& type) { type.Define<JoystickAbilityButton>({}); }

void SkillButton::Describe(TypeBuilder<SkillButton>& type) { type.Define<JoystickAbilityButton>({FIELD(_id)}); }

// It keeps the icon that it was authored with.
void ManeuverButton::DataReadyHandler()
{
    const auto* card = CardAt(ViewModel().ActiveSkillsDeck, Card::MANEUVER_INDEX);
    ShowAbility(card ? card->Ability.Config() : nullptr, _icon->GetSprite());
}

void ManeuverButton::Describe(TypeBuilder<ManeuverButton>& type) { type.Define<JoystickAbilityButton>({}); }

}
