#pragma once

#include "battle/foundation/battle_types.h"

// What a fighter wears and carries.
namespace Mechanic::Battle::Impl::Shared::Component::Inventory
{

struct EquippedItems
{
    void Serialize(INetworkStream&) {}
};

struct PlayerClassComponent
{
    void Serialize(INetworkStream&) {}
};

struct Card
{
    static constexpr int InnerCapacity = 5;
};

struct ConsumableSlot
{
    static constexpr int InnerCapacity = 5;
};

}
