#pragma once

#include "client/battle/hud/a_view.h"
#include "client/battle/hud/inventory_view_model.h"
#include "client/battle/input/input_collector.h"

#include <string_view>
#include <vector>

namespace App::Client::Battle::Views
{

class ConsumableButton;
class JoystickAbilityButton;
class JoystickView;

// The keyboard in battle; content/Input.asset says which key has which name.
//
// - Keys work the controls below its node, as fingers that don't drag. So no key acts while its control is hidden or
//   blocked, or a window is open.
// - The key of an ability that is still down when its button becomes free presses it then.
class PcInputController final : public AView<InventoryViewModel>
{
public:
    static constexpr float PRECISION = 0.001f;
    static constexpr std::string_view HORIZONTAL_MOVEMENT_AXIS = "Horizontal";
    static constexpr std::string_view VERTICAL_MOVEMENT_AXIS = "Vertical";

    // the name for that slot; empty for one beyond the fifth
    static std::string_view ConsumableInput(std::size_t slot);

    Battle::InputCollector InputCollector;
    // off while the player watches somebody else
    bool Enabled = true;

    static void Describe(Lib::Engine::TypeBuilder<PcInputController>& type);

private:
    struct AbilityKey
    {
        std::string_view InputName;
        Lib::Engine::Ref<JoystickAbilityButton> Button;
        bool IsWaiting = false; // it is down, and has not pressed its button yet
    };

    void OnViewModelReady() override;
    void DataReadyHandler() override { _initialized = true; }
    void OnUpdate() override;
    void OnFocusChanged(bool hasFocus) override;

    void UpdateMovement();
    void UpdateConsumables();
    void UpdateAbility(AbilityKey& key);
    void FireOnKey(std::string_view inputName, AbilityActionEnum action);
    // stops the fighter, and cancels what he holds
    void LetGo();

    Lib::Engine::Ref<JoystickView> _stick;
    std::vector<AbilityKey> _abilityButtons;
    std::vector<Lib::Engine::Ref<ConsumableButton>> _consumableButtons;
    bool _initialized = false;
};

}
