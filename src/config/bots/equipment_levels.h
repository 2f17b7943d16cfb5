#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The levels of what a fighter wears and wields.
struct EquipmentLevels
{
    std::uint16_t HeadLevel = 0;
    std::uint16_t BodyLevel = 0;
    std::uint16_t LegsLevel = 0;
    std::uint16_t RingLevel = 0;
    std::uint16_t BackLevel = 0; // of the wings
    std::uint16_t WeaponPrimaryLevel = 0;
    std::uint16_t WeaponSecondaryLevel = 0;

    static constexpr EquipmentLevels GetMinLevelEquipment() { return {1, 1, 1, 1, 1, 1, 1}; }

    static void Describe(Lib::Engine::TypeBuilder<EquipmentLevels>& type);
};

}
