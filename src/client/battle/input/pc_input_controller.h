#pragma once

#include "client/battle/hud/a_view.h"
#include "client/battle/hud/inventory_view_model.h"
#include "client/battle/input/input_collector.h"

#include <string_view>
#include <vector>

namespace App::Client::Battle::Views
{

// The keyboard in battle; content/Input.asset says which key has which name.
//
// The key of a held ability acts as a finger on its button that doesn't aim. Other keys act when they go down.
class PcInputController final : public AView<InventoryViewModel>
{
public:
    static constexpr float PRECISION = 0.001f;
    static constexpr std::string_view HORIZONTAL_MOVEMENT_AXIS = "Horizontal";
    static constexpr std::string_view VERTICAL_MOVEMENT_AXIS = "Vertical";

    Battle::InputCollector InputCollector;
    // off while the player watches somebody else
    bool Enabled = true;

    static void Describe(Lib::Engine::TypeBuilder<PcInputController>& type);

private:
    struct AbilityButton
    {
        std::string_view InputName;
        AbilityActionEnum Action;
        bool IsInteractive = false;
        // it has sent Pressed, and owes the end
        bool IsDown = false;
    };

    void AwakeImpl() override;
    void DataReadyHandler() override;
    void OnUpdate() override;
    void OnFocusChanged(bool hasFocus) override;

    bool IsInteractive(AbilityActionEnum action) const;
    void UpdateMovement();
    void UpdateAbility(AbilityButton& button);
    // stops the fighter, and cancels what he holds
    void LetGo();

    std::vector<AbilityButton> _abilityButtons;
    bool _initialized = false;
};

}
