#pragma once

#include "battle/foundation/components/status_components.h"
#include "config/stats/stats_modifier.h"

namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

// What changes one stat, summed up. Scratch of one pass over one stat.
struct StatBonus
{
    float EquipAdd;
    float EquipFactor;
    float StatusAdd;
    float StatusFactor;

    // of worn items
    void AddEquip(const Configs::AbsoluteAndFactorModifier& modifier)
    {
        EquipAdd += modifier.Absolute;
        EquipFactor += modifier.Factor;
    }

    // of scenario, bot and the stat's status
    void AddStatus(const Configs::AbsoluteAndFactorModifier& modifier)
    {
        StatusAdd += modifier.Absolute;
        StatusFactor += modifier.Factor;
    }
    void AddStatus(const Motion::Status::StatModifierStatus& status)
    {
        StatusAdd += status.Absolute;
        StatusFactor += status.Factor;
    }
};
static_assert(sizeof(StatBonus) == 16);

}
