#pragma once

#include "battle/foundation/components/commands.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Component::Spectation
{
enum class ScrollDirection : std::int32_t;
}

namespace App::Client::Battle
{

using Mechanic::Inventory::Model::AbilityActionEnum;
using Mechanic::Inventory::Model::AbilityActionEventEnum;

// What the player has done with one control since CommandsSystem last asked.
class InputCollector
{
public:
    using AbilityEvent = Mechanic::Battle::Impl::Shared::Component::Commands::AbilityEvent;
    using FiredConsumable = Mechanic::Battle::Impl::Shared::Component::Commands::FiredConsumable;
    using Vector2 = Lib::Engine::Vector2;

    void FireAbilityUse(AbilityActionEnum action, std::optional<Vector2> direction, AbilityActionEventEnum event);
    void FireConsumableUse(std::uint16_t index);

    void SetMovementJoystick(Vector2 direction);
    void AddToMovementJoystick(Vector2 delta);

    // The sum since the last call. Without anything new it is the last value again: the fighter walks on.
    Vector2 TakeMovementJoystickDirection();
    // Both append.
    void TakeFiredAbilities(std::vector<AbilityEvent>& abilities);
    void TakeFiredConsumables(std::vector<FiredConsumable>& consumables);

    void Clear();

    // goes to the server at once, if there is a connection
    static void FireScrollSpectator(Mechanic::Battle::Impl::Shared::Component::Spectation::ScrollDirection direction);

private:
    Vector2 _movementJoystick{0, 0};
    Vector2 _lastJoystick{0, 0};
    bool _joystickTaken = true;
    std::vector<FiredConsumable> _firedConsumables;
    std::vector<AbilityEvent> _firedAbilities;
};

}
