#include "client/battle/hud/controls/consumable_button.h"

#include "client/battle/hud/controls/key_tag.h"
#include "client/battle/input/pc_input_controller.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/consumable_config.h"
#include "config/game_config/game_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/items_config.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/copying.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"

namespace App::Client::Battle::Views
{

void ConsumableButton::AwakeImpl() { _control->OnClick().Add({this, &ConsumableButton::OnClick}); }

void ConsumableButton::OnDestroyImpl()
{
    if (_control)
        _control->OnClick().RemoveAll();
}

void ConsumableButton::Initialize(std::uint16_t index)
{
    _index = index;
    if (const auto input = PcInputController::ConsumableInput(index); _keyTag && !input.empty())
        _keyTag->ShowKeyOf(input);
    DataReadyHandler();
}

void ConsumableButton::DataReadyHandler()
{
    const auto& slots = ViewModel().Consumables();
    const auto [config, uses] = _index < slots.size() ? slots[_index] : InventoryViewModel::Consumable{};
    _currentCharges = config ? uses : 0;

    // what has taken the slot doesn't wait for its predecessor's cooldown
    if (config && config != _currentConfig)
    {
        StopCooldown();
        _currentConfig = config;
        TakeCooldownOf(*config->AbilityConfig);
    }

    if (!IsCooldownRunning())
    {
        _cooldown.Init(0);
        Shade(_currentCharges > 0);
    }
    Redraw();
}

void ConsumableButton::Redraw()
{
    const bool isFilled = _currentCharges > 0;
    _icon->SetColor({1, 1, 1, isFilled ? 1.0f : 0.0f});
    _icon->SetSprite(isFilled ? _currentConfig->Sprite() : nullptr);
    _chargesCount->SetCaption(isFilled ? std::to_string(_currentCharges) : "");
    _chargesBg->SetActive(isFilled);
}

void ConsumableButton::Shade(bool interactable)
{
    const float alpha = interactable ? 1 : _blockedAlpha;
    _hasAvailibleCharge.Init(interactable);
    _counterBlocker->SetAlpha(alpha);
    _blocker->SetInteractable(interactable);
    _blocker->SetAlpha(alpha);
}

void ConsumableButton::StartCooldown()
{
    if (IsCooldownRunning())
        return;
    Shade(false);
    RunCooldownFrom(0);
}

bool ConsumableButton::PressByKey()
{
    if (!_control->TakesInput())
        return false;
    _control->Click();
    return true;
}

void ConsumableButton::Describe(TypeBuilder<ConsumableButton>& type)
{
    type.Define<BaseAbilityButton>({
        FIELD(_control, .Required = true),
        FIELD(_chargesCount, .Required = true),
        FIELD(_chargesBg, .Required = true),
        FIELD(_counterBlocker, .Required = true),
        FIELD(_hasAvailibleCharge),
        FIELD(_keyTag),
        FIELD(_blockedAlpha),
    });
}

void ConsumablesPanel::OnCreated()
{
    const auto& slots = Configs::GameConfigProvider::Instance().GetGameConfig().Items->DefaultConsumableSlots;
    for (std::uint16_t index = 0; index < slots.size(); ++index)
        Instantiate(*_buttonBlueprint, &Node()).Initialize(index);
}

void ConsumablesPanel::Describe(TypeBuilder<ConsumablesPanel>& type)
{
    type.Define<SceneBehaviour>({FIELD(_buttonBlueprint, .Required = true)});
}

}
