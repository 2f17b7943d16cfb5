/*
 * Names the player's commands for serialization, cleans the numbers in them, and follows which
 * buttons stay pressed. The keys in the Describe methods identify the fields, so they must stay
 * unique within a type.
 */
#include "battle/foundation/components/commands.h"

#include "engine/describe/type_builder.h"

#include <cmath>

namespace Mechanic::Inventory::Model
{

void Describe(Lib::Engine::EnumBuilder<AbilityActionEnum>& values)
{
    values.Define({VALUE(Skill1), VALUE(Skill2), VALUE(Skill3), VALUE(Maneuver), VALUE(Attack), VALUE(DebugSkillCard),
                   VALUE(ExitAstralWorld), VALUE(SwitchWeapon)});
}

void Describe(Lib::Engine::EnumBuilder<AbilityActionEventEnum>& values)
{
    values.Define({VALUE(Inactive), VALUE(Pressed), VALUE(Released), VALUE(Canceled)});
}

}

namespace Mechanic::Battle::Impl::Shared::Component::Commands
{

static void Sanitize(Vector2& direction)
{
    for (float* coordinate : {&direction.x, &direction.y})
        if (!std::isfinite(*coordinate))
            *coordinate = 0;
}

void CommandsSnapshot::Sanitize()
{
    // Qualified, because inside this method the plain name finds the member and not the function
    // for vectors.
    Commands::Sanitize(MoveDirection);
    for (AbilityEvent& ability : FiredAbilities)
        if (ability.Direction)
            Commands::Sanitize(*ability.Direction);
}

// The list is carried from snapshot to snapshot, so they must be applied in the order of their
// frames. An event other than Pressed removes every entry of its button, including repeated
// presses; with Skill1 held, Released for Skill1 leaves the list without it.
void CommandsSnapshot::AppendHeldTo(std::vector<AbilityEvent>& held) const
{
    for (const AbilityEvent& fired : FiredAbilities)
        if (fired.Event == Mechanic::Inventory::Model::AbilityActionEventEnum::Pressed)
            held.push_back(fired);
        else
            std::erase_if(held, [&](auto& earlier) { return earlier.AbilityAction == fired.AbilityAction; });
}

void AbilityEvent::Describe(Lib::Engine::TypeBuilder<AbilityEvent>& type)
{
    type.Define({
        FIELD(AbilityAction, .Key = 0),
        FIELD(Direction, .Key = 1),
        FIELD(Event, .Key = 2),
    });
}

void FiredConsumable::Describe(Lib::Engine::TypeBuilder<FiredConsumable>& type) { type.Define({FIELD(Id, .Key = 0)}); }

void CommandsSnapshot::Describe(Lib::Engine::TypeBuilder<CommandsSnapshot>& type)
{
    type.Define({
        FIELD(Frame, .Key = 0),
        FIELD(MoveDirection, .Key = 1),
        FIELD(FiredAbilities, .Key = 2),
        FIELD(FiredConsumables, .Key = 3),
    });
}

}
