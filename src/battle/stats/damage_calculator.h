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
    // The health that the subject loses by a hit of the caster. Whatever components they lack counts as neutral.
    static std::int16_t ActualizeAmountByDamageType(ECS::ISystemEnvironment& env, Entity caster, Entity subject,
                                                    float damageAmount, float statMultiplier, bool applyDefense,
                                                    bool applySoak, bool canUseCrit, bool weapon, bool& gotCrit);
};

}
