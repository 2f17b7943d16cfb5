#include "client/battle/input/pc_input_controller.h"

#include "client/battle/hud/controls/consumable_button.h"
#include "client/battle/hud/controls/joystick_ability_button.h"
#include "client/battle/hud/controls/joystick_view.h"
#include "config/ab/feature_switcher.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/input/input.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_node.h"
#include "ui/modals/modal_manager.h"

#include <glm/geometric.hpp>

namespace App::Client::Battle::Views
{

using Lib::Engine::Input;

// by action; by slot
static constexpr std::string_view AbilityInputNames[] = {"Skill1", "Skill2", "Skill3", "Maneuver", "Weapon"};
static constexpr std::string_view ConsumableInputNames[] = {"Consumable1", "Consumable2", "Consumable3", "Consumable4",
                                                            "Consumable5"};

std::string_view PcInputController::ConsumableInput(std::size_t slot)
{
    return slot < std::size(ConsumableInputNames) ? ConsumableInputNames[slot] : std::string_view();
}

void PcInputController::Describe(Lib::Engine::TypeBuilder<PcInputController>& type)
{
    type.Needs<Lib::Engine::ECS::SceneNodeEntity>();
    type.Define<SceneBehaviour>({});
}

void PcInputController::OnViewModelReady()
{
    _stick = Node().FindComponentBelow<JoystickView>(true);

    std::vector<JoystickAbilityButton*> abilities;
    Node().FindComponentsBelow(abilities, true);
    for (auto* button : abilities)
        if (const auto action = std::to_underlying(button->GetAbilityActionType());
            action < std::size(AbilityInputNames))
            _abilityButtons.push_back({AbilityInputNames[action], button});

    std::vector<ConsumableButton*> consumables;
    Node().FindComponentsBelow(consumables, true);
    for (auto* button : consumables)
        if (!ConsumableInput(button->Index()).empty())
            _consumableButtons.push_back(button);
}

static bool IsWindowOpen()
{
    const auto& window = Lib::Engine::UI::ModalWindows::ModalManager::Instance().ActiveSetting();
    return window && !window->IsNotice();
}

void PcInputController::OnUpdate()
{
    if (!_initialized || !Enabled || IsWindowOpen())
        return LetGo();

    UpdateMovement();
    UpdateConsumables();
    for (auto& key : _abilityButtons)
        UpdateAbility(key);

    // these two have no control that players see
    FireOnKey("DebugSkill", AbilityActionEnum::DebugSkillCard);
    if (Shared::ABTesting::FeatureSwitcher::AllowTwoWeaponSlots())
        FireOnKey("SwitchWeapon", AbilityActionEnum::SwitchWeapon);
}

void PcInputController::OnFocusChanged(bool hasFocus)
{
    if (!hasFocus)
        LetGo();
}

void PcInputController::UpdateMovement()
{
    const Vector2 axes(Input::Axis(HORIZONTAL_MOVEMENT_AXIS), Input::Axis(VERTICAL_MOVEMENT_AXIS));
    if (_stick && _stick->IsOn() && glm::length(axes) > PRECISION)
        InputCollector.AddToMovementJoystick(glm::normalize(axes) * float(Lib::Engine::Clock::Delta()));
    else
        InputCollector.SetMovementJoystick({0, 0});
}

void PcInputController::UpdateConsumables()
{
    for (auto& button : _consumableButtons)
        if (button && Input::WentDown(ConsumableInput(button->Index())))
            button->PressByKey();
}

void PcInputController::UpdateAbility(AbilityKey& key)
{
    if (!key.Button)
        return;

    if (key.IsWaiting || Input::WentDown(key.InputName))
        key.IsWaiting = !key.Button->PressByKey();

    if (Input::IsHeld(key.InputName))
        return;
    key.IsWaiting = false;
    key.Button->ReleaseByKey(false);
}

void PcInputController::FireOnKey(std::string_view inputName, AbilityActionEnum action)
{
    if (Input::WentDown(inputName))
        InputCollector.FireAbilityUse(action, std::nullopt, AbilityActionEventEnum::Released);
}

void PcInputController::LetGo()
{
    InputCollector.SetMovementJoystick({0, 0});
    for (auto& key : _abilityButtons)
    {
        key.IsWaiting = false;
        if (key.Button)
            key.Button->ReleaseByKey(true);
    }
}

}
