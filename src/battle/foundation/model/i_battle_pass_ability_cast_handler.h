#pragma once

#include "battle/foundation/battle_types.h"
#include "config/abilities/ability_type.h"
#include "config/forward.h"

namespace Mechanic::Battle::Impl::Server
{

// Counts towards the tasks of a player's battle pass.
class IBattlePassAbilityCastHandler
{
public:
    virtual ~IBattlePassAbilityCastHandler() = default;

    // for every caster; those who are no human players don't count
    virtual void HandleAbilityCast(Entity caster, const Shared::Configs::AbilityConfig& ability,
                                   Shared::Configs::AbilityType type) = 0;
};

}
