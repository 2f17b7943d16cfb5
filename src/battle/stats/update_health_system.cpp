/*
 * Keeps health in step with its maximum in two passes: the first fills fighters that have no
 * PreviousHealthMax, the second rescales those whose maximum has moved since.
 */
#include "battle/stats/update_health_system.h"

#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;

void UpdateHealthSystem::OnCreate()
{
    _updated = MakeQuery().All<HealthMax, PreviousHealthMax, Health>().None<TagStatsAreUpdated>();
    _uninitialized = MakeQuery().All<HealthMax, Health>().None<PreviousHealthMax>();
}

void UpdateHealthSystem::OnUpdate()
{
    _uninitialized.ForEach([&](Entity fighter, HealthMax& max, Health& health) {
        health.Value = max.Value;
        // Takes the fighter out of the first query for good, so later updates can't heal it fully
        // again.
        EntityManager().Add(fighter, PreviousHealthMax{max.Value});
    });

    _updated.ForEach([](HealthMax& max, PreviousHealthMax& previous, Health& health) {
        if (previous.Value == max.Value)
            return;
        // Must come before the next line: with the old maximum overwritten, both arguments would
        // be equal and the change lost.
        health.ScaleWithHealthMax(previous.Value, max.Value);
        previous.Value = max.Value;
    });
}

}
