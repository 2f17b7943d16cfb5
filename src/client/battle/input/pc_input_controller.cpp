#include "client/battle/input/pc_input_controller.h"

#include "battle/abilities/casting/action_ability.h"
#include "config/ab/feature_switcher.h"
#include "config/abilities/ability_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/input/input.h"
#include "engine/loop/clock.h"

#include <glm/geometric.hpp>

namespace App::Client::Battle::Views
{

using Lib::Engine::Input;
using Lib::Engine::Vector2;

// by slot
static constexpr std::string_view ConsumableInputNames[] = {"Consumable1", "Consumable2", "Consumable3", "Consumable4",
                                                            "Consumable5"};

void PcInputController::Describe(Lib::Engine::TypeBuilder<PcInputController>& type)
{
    type.Needs<Lib::Engine::ECS::SceneNodeEntity>();
    type.Define<SceneBehaviour>({});
}

void PcInputController::AwakeImpl()
{
    using enum AbilityActionEnum;
    _abilityButtons = {{"Weapon", Attack}, {"Skill1", Skill1},     {"Skill2", Skill2},
                       {"Skill3", Skill3}, {"Maneuver", Maneuver}, {"DebugSkill", DebugSkillCard}};
    if (Shared::ABTesting::FeatureSwitcher::AllowTwoWeaponSlots())
        _abilityButtons.push_back({"SwitchWeapon", SwitchWeapon});
}

void PcInputController::DataReadyHandler()
{
    for (auto& button : _abilityButtons)
        button.IsInteractive = IsInteractive(button.Action);
    _initialized = true;
}

bool PcInputController::IsInteractive(AbilityActionEnum action) const
{
    using Mechanic::Battle::Impl::Shared::ActionAbility;
    if (action == AbilityActionEnum::DebugSkillCard)
        return false;
    auto* ability = ActionAbility::Find(action, ViewModel().ActiveWeaponConfig, ViewModel().ActiveSkillsDeck).Config;
    return ability && ability->InteractiveCasting;
}

void PcInputController::OnUpdate()
{
    if (!_initialized || !Enabled)
        return LetGo();

    UpdateMovement();
    for (std::uint16_t slot = 0; slot < std::size(ConsumableInputNames); ++slot)
        if (Input::WentDown(ConsumableInputNames[slot]))
            InputCollector.FireConsumableUse(slot);
    for (auto& button : _abilityButtons)
        UpdateAbility(button);
}

void PcInputController::OnFocusChanged(bool hasFocus)
{
    if (!hasFocus)
        LetGo();
}

void PcInputController::UpdateMovement()
{
    const Vector2 axes(Input::Axis(HORIZONTAL_MOVEMENT_AXIS), Input::Axis(VERTICAL_MOVEMENT_AXIS));
    if (glm::length(axes) > PRECISION)
        InputCollector.AddToMovementJoystick(glm::normalize(axes) * float(Lib::Engine::Clock::Delta()));
    else
        InputCollector.SetMovementJoystick({0, 0});
}

void PcInputController::UpdateAbility(AbilityButton& button)
{
    using enum AbilityActionEventEnum;
    const bool wentDown = Input::WentDown(button.InputName);
    const bool isHeld = Input::IsHeld(button.InputName);

    if (button.IsInteractive && (wentDown || isHeld))
    {
        InputCollector.FireAbilityUse(button.Action, std::nullopt, Pressed);
        button.IsDown = true;
    }

    const bool isReleased = button.IsInteractive ? button.IsDown && !isHeld : wentDown;
    if (!isReleased)
        return;
    InputCollector.FireAbilityUse(button.Action, std::nullopt, Released);
    button.IsDown = false;
}

void PcInputController::LetGo()
{
    InputCollector.SetMovementJoystick({0, 0});
    for (auto& button : _abilityButtons)
        if (std::exchange(button.IsDown, false))
            InputCollector.FireAbilityUse(button.Action, std::nullopt, AbilityActionEventEnum::Canceled);
}

}
