#include "client/battle/hud/controls/ability_buttons_query.h"

#include "client/battle/hud/controls/consumable_button.h"
#include "client/battle/hud/controls/joystick_ability_button.h"
#include "engine/ecs/entity_manager.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;

AbilityButtonsQuery::AbilityButtonsQuery(ECS::EntityManager& entities)
    : _attacks(entities.MakeQuery().All<AttackButton>()),
      _skills(entities.MakeQuery().All<SkillButton>()),
      _maneuvers(entities.MakeQuery().All<ManeuverButton>()),
      _consumables(entities.MakeQuery().All<ConsumableButton>())
{}

void AbilityButtonsQuery::ForEachJoystickAbilityButton(FunctionRef<void(JoystickAbilityButton&)> action) const
{
    _attacks.ForEach([&](AttackButton& button) { action(button); });
    _skills.ForEach([&](SkillButton& button) { action(button); });
    _maneuvers.ForEach([&](ManeuverButton& button) { action(button); });
}

void AbilityButtonsQuery::ForEachAbilityButton(FunctionRef<void(BaseAbilityButton&)> action) const
{
    ForEachJoystickAbilityButton([&](JoystickAbilityButton& button) { action(button); });
    _consumables.ForEach([&](ConsumableButton& button) { action(button); });
}

}
