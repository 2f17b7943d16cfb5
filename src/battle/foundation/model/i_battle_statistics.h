#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/model/actor_info.h"

#include <cstdint>
#include <string_view>

namespace Mechanic::Battle::Impl::Server
{

// Describes actors for telemetry.
class IStatisticsDataProvider
{
public:
    virtual ~IStatisticsDataProvider() = default;

    // never fails: what isn't there is unknown
    virtual ActorInfo GetActorInfo(Entity entity) = 0;
};

// Tells telemetry what happens in a battle.
class IBattleStatisticsEmitter
{
public:
    static constexpr std::int32_t UnknownHealth = -1;

    virtual ~IBattleStatisticsEmitter() = default;

    // The relative health is a part of the maximum. The source names the skill card, if it was one.
    virtual void AbilityExecuted(const ActorInfo& actor, const Shared::Configs::AbilityConfig& ability,
                                 bool isManualAim, std::int32_t abilitySlotNum, const ActorInfo& target,
                                 std::int32_t targetHealth, float targetRelHealth,
                                 std::string_view abilitySourceId) = 0;
};

}
