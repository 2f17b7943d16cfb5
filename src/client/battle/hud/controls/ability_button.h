#pragma once

#include "client/battle/hud/controls/base_ability_button.h"

namespace App::Client::Battle::Views
{

// The charges of an ability: they come back one after the other, each after one cooldown.
class AbilityButton : public BaseAbilityButton
{
public:
    // as the rules of casting say, charges aside
    bool CanCast = true;

    std::uint32_t Charges() const { return _currentCooldownCounter; }

    // Both leave the charges alone while a cooldown runs. The first also shows the icon and a pip for each charge.
    void SetCard(Ref<Sprite> icon, const Configs::AbilityConfig* ability);
    void SetCard(const Configs::AbilityConfig* ability);

    void StartCooldown() override;
    void UndoCooldown() override;
    void ChangeCooldown(float amount) override;

    static void Describe(TypeBuilder<AbilityButton>& type);

protected:
    // without icon and charges, so it is blocked
    void ClearCard();

private:
    void OnCooldownFinished() override;
    void ShowPips(std::uint32_t count);
    void UpdateCharges(std::uint32_t charges);

    Lib::Engine::UI::BoolInitializableRef _hasAvailibleCharge;
    Lib::Engine::UI::BoolInitializableRef _hasUnfinishedCharge;
    Lib::Engine::UI::BoolInitializableRef _isUltimateAbility;
    std::vector<Ref<Image>> _charges;
    Color _activeChargeColor = Color::White();
    Color _unActiveChargeColor = Color::Black();

    std::uint32_t _currentCooldownCounter = 0;
    std::uint32_t _maxCooldownCount = 0;
    bool _isBegunTwice = false; // the cooldown that runs
};

}
