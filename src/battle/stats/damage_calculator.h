#pragma once

#include "battle/foundation/battle_types.h"

#include <cstdint>

namespace Lib::Engine::ECS
{

struct ISystemEnvironment;

}

namespace Mechanic::Battle::Impl::Shared
{

struct DamageCalculator
{
    struct Hit
    {
        float Amount = 0;
        float StatMultiplier = 1;
        bool ApplyDefense = true;
        bool ApplySoak = true;
        bool CanUseCrit = true;
        bool Weapon = false;
    };

    struct Damage
    {
        std::int16_t Amount = 0;
        bool IsCrit = false;
    };

    // The health that the subject loses by a hit of the caster. Whatever components they lack counts as neutral.
    static Damage ActualizeAmountByDamageType(ECS::ISystemEnvironment& env, Entity caster, Entity subject,
                                              const Hit& hit);
};

}
