#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/model/ability_action.h"

#include <cstdint>
#include <optional>
#include <vector>

// What a player wants his fighter to do.
namespace Mechanic::Battle::Impl::Shared::Component::Commands
{

// One event of one button.
struct AbilityEvent
{
    Mechanic::Inventory::Model::AbilityActionEnum AbilityAction{};
    std::optional<Vector2> Direction;
    Mechanic::Inventory::Model::AbilityActionEventEnum Event{};

    static void Describe(Lib::Engine::TypeBuilder<AbilityEvent>& type);
};

struct FiredConsumable
{
    // of the player's slot
    std::uint16_t Id = 0;

    static void Describe(Lib::Engine::TypeBuilder<FiredConsumable>& type);
};

// The player's input in one frame.
struct CommandsSnapshot
{
    // the client's simulation frame
    std::int32_t Frame = 0;
    Vector2 MoveDirection{};
    std::vector<AbilityEvent> FiredAbilities;
    std::vector<FiredConsumable> FiredConsumables;

    // Coordinates that are no finite numbers become 0.
    void Sanitize();

    // The buttons that are still pressed at its end.
    void AppendHeldTo(std::vector<AbilityEvent>& held) const;

    static void Describe(Lib::Engine::TypeBuilder<CommandsSnapshot>& type);
};

}
