#pragma once

#include "client/battle/hud/controls/ability_button.h"
#include "client/battle/hud/controls/joystick_button.h"

namespace App::Client::Battle::Views
{

// Turns what happens to its stick into commands. One of these buttons is in use at a time, and blocks the others. Only
// the key of an ability that isn't held gets through: one can dash out of a blow, which begins anew after the dash.
//
// - A held ability tells in each frame whether it is pressed or idle, so that a lost release is made up for. Its
//   cooldown starts here, at the release.
// - Any other ability sends one release, and its cooldown waits for the server's event.
class JoystickAbilityButton : public AbilityButton
{
public:
    Ref<JoystickButton> Control;
    // none on an empty button
    const Configs::AbilityConfig* Ability = nullptr;

    virtual AbilityActionEnum GetAbilityActionType() const = 0;

    // no other button is in use
    bool IsInteractable() const { return !_currentActiveButton || IsInUse(); }

    // Drops a press with all that it has not sent yet, even its cancelling.
    void InterruptInput();

    // False while it is hidden or blocked. An ability that isn't held is cast at once.
    bool PressByKey();
    void ReleaseByKey(bool isCancelled) { Control->ReleaseByKey(isCancelled); }

    static void Describe(TypeBuilder<JoystickAbilityButton>& type);

protected:
    void ShowAbility(const Configs::AbilityConfig* ability, Ref<Sprite> icon);
    void ShowCard(int index);

private:
    void AwakeImpl() override;
    void OnUpdate() override;
    void OnDisabled() override;
    void OnDestroyImpl() override;

    bool IsInUse() const { return _currentActiveButton == this; }
    bool IsBlockedByAnotherOnly() const;
    bool IsCutShort() const;
    void CutShort(double seconds);
    void SetInUse(bool isInUse);
    void FollowStick();
    void UpdateInteractiveCasting(std::optional<Vector2> direction, AbilityActionEventEnum event);
    void Cast(std::optional<Vector2> direction);

    void OnClick() { Cast(std::nullopt); }
    void OnConfirm(Vector2 input) { Cast(input); }
    void OnAim(Vector2 input);
    void OnCancel(Vector2 input);

    bool _interactiveCasting = false; // the ability is held
    double _cutShortUntil = 0;        // by a dash

    static inline Ref<JoystickAbilityButton> _currentActiveButton;
};

// of the weapon in hand
class AttackButton final : public JoystickAbilityButton
{
public:
    AbilityActionEnum GetAbilityActionType() const override { return AbilityActionEnum::Attack; }

    static void Describe(TypeBuilder<AttackButton>& type);

private:
    void DataReadyHandler() override;
};

class SkillButton final : public JoystickAbilityButton
{
public:
    AbilityActionEnum GetAbilityActionType() const override { return _id; }

    static void Describe(TypeBuilder<SkillButton>& type);

private:
    void DataReadyHandler() override { ShowCard(std::to_underlying(_id)); }

    AbilityActionEnum _id = AbilityActionEnum::Skill1;
};

class ManeuverButton final : public JoystickAbilityButton
{
public:
    AbilityActionEnum GetAbilityActionType() const override { return AbilityActionEnum::Maneuver; }

    static void Describe(TypeBuilder<ManeuverButton>& type);

private:
    void DataReadyHandler() override;
};

}
