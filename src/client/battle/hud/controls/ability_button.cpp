#include "client/battle/hud/controls/ability_button.h"

#include "config/abilities/ability_config.h"
#include "engine/base/engine_log.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/image.h"

namespace App::Client::Battle::Views
{

void AbilityButton::SetCard(Ref<Sprite> icon, const Configs::AbilityConfig* ability)
{
    _icon->SetSprite(icon);
    ShowPips(ability ? ability->CooldownCount : 0);
    SetCard(ability);
}

void AbilityButton::SetCard(const Configs::AbilityConfig* ability)
{
    if (!ability)
        return Lib::Engine::EngineLog::Error("Ability config is null for {0}", Name());

    _icon->SetEnabled(static_cast<bool>(_icon->GetSprite()));
    _isUltimateAbility.Init(ability->IsUltimate);
    TakeCooldownOf(*ability);

    if (IsCooldownRunning())
        return;
    _maxCooldownCount = ability->CooldownCount;
    UpdateCharges(_maxCooldownCount);
}

void AbilityButton::ClearCard()
{
    AbilityConfigId = {};
    _icon->SetEnabled(false);
    _isUltimateAbility.Init(false);
    ShowPips(0);

    StopCooldown();
    _maxCooldownCount = 0;
    UpdateCharges(0);
}

void AbilityButton::StartCooldown()
{
    // Begun here and by the server: it will refuse what the player has released meanwhile.
    _isBegunTwice = _currentCooldownCounter == 0;
    UpdateCharges(std::max(_currentCooldownCounter, 1u) - 1);
    if (!IsCooldownRunning())
        RunCooldownFrom(0);
}

void AbilityButton::UndoCooldown()
{
    if (std::exchange(_isBegunTwice, false))
        return;
    UpdateCharges(std::min(_currentCooldownCounter + 1, _maxCooldownCount));
    if (_currentCooldownCounter == _maxCooldownCount)
        StopCooldown();
    else if (!IsCooldownRunning())
        RunCooldownFrom(CooldownTimer());
}

// On a full button this starts a run too, which shows nothing.
void AbilityButton::ChangeCooldown(float amount) { RunCooldownFrom(CooldownTimer() + amount); }

void AbilityButton::OnCooldownFinished()
{
    _isBegunTwice = false;
    UpdateCharges(std::min(_currentCooldownCounter + 1, _maxCooldownCount));
    // not from 0, or each charge would fall further behind the server's
    if (_currentCooldownCounter < _maxCooldownCount)
        RunCooldownFrom(CooldownTimer());
}

void AbilityButton::ShowPips(std::uint32_t count)
{
    for (std::uint32_t i = 0; i < _charges.size(); ++i)
        _charges[i]->Node().SetActive(i < count && count > 1);
}

void AbilityButton::UpdateCharges(std::uint32_t charges)
{
    _currentCooldownCounter = charges;
    _blocker->SetInteractable(charges != 0);
    _hasAvailibleCharge.Init(charges != 0);
    _hasUnfinishedCharge.Init(charges < _maxCooldownCount);

    for (std::uint32_t i = 0; i < _charges.size(); ++i)
        _charges[i]->SetColor(i < charges ? _activeChargeColor : _unActiveChargeColor);
}

void AbilityButton::Describe(TypeBuilder<AbilityButton>& type)
{
    type.Define<BaseAbilityButton>({
        FIELD(_hasAvailibleCharge),
        FIELD(_hasUnfinishedCharge),
        FIELD(_isUltimateAbility),
        FIELD(_charges),
        FIELD(_activeChargeColor),
        FIELD(_unActiveChargeColor),
    });
}

}
