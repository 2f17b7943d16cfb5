#pragma once

#include "client/battle/hud/controls/base_ability_button.h"

namespace App::Client::Battle::Views
{

class KeyTag;

// One slot of consumables, with the uses that are left.
class ConsumableButton final : public BaseAbilityButton
{
public:
    void Initialize(std::uint16_t index);
    std::uint16_t Index() const { return _index; }

    // False while it is hidden or blocked.
    bool PressByKey();

    void StartCooldown() override;

    static void Describe(TypeBuilder<ConsumableButton>& type);

private:
    void AwakeImpl() override;
    void DataReadyHandler() override;
    void OnDestroyImpl() override;
    void OnCooldownFinished() override { Shade(_currentCharges > 0); }

    void Shade(bool interactable);
    void Redraw();
    void OnClick() { InputCollector.FireConsumableUse(_index); }

    Ref<Button> _control;
    Ref<TextLabel> _chargesCount;
    Ref<SceneNode> _chargesBg;
    Ref<CanvasGroup> _counterBlocker;
    Lib::Engine::UI::BoolInitializableRef _hasAvailibleCharge;
    Ref<KeyTag> _keyTag;
    float _blockedAlpha = 0.5f;

    std::uint16_t _index = 0;
    const Configs::ConsumableConfig* _currentConfig = nullptr;
    int _currentCharges = 0;
};

// Makes a button for each slot that fighters have.
class ConsumablesPanel final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<ConsumablesPanel>& type);

private:
    void OnCreated() override;

    Ref<ConsumableButton> _buttonBlueprint;
};

}
