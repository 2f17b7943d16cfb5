#pragma once

#include "battle/foundation/world/system_groups.h"
#include "config/stats/stat_type.h"
#include "config/stats/stats_modifier.h"

// Who lacks TagStatsAreUpdated gets all stats calculated anew, and then the tag. Whoever changes what they depend on
// removes it.
namespace Mechanic::Battle::Impl::Shared
{

namespace Component::Stats
{

struct StatBonus;
struct StatRow;

}

namespace Configs
{

class ScenarioConfig;

}

namespace System
{

class MarkStatsAsUpdated;

// Calculates one stat from what its owner wears and carries, and from what the scenario gives to monsters.
//
// All stats share one query: one each would make every change of the tag several times as expensive.
class AUpdateStatsSystem : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<StatsSystemGroup>().Before<MarkStatsAsUpdated>(); }

protected:
    AUpdateStatsSystem(Configs::StatType stat, const Configs::ScenarioConfig& scenarioConfig);

    void OnCreate() override;
    void OnUpdate() override;

private:
    void ProcessEquip(Entity entity, Component::Stats::StatBonus& bonus);
    void ProcessStatus(Entity entity, Component::Stats::StatBonus& bonus);
    void ProcessActor(Entity entity, Component::Stats::StatBonus& bonus);
    void ProcessBot(Entity entity, Component::Stats::StatBonus& bonus);

    const Component::Stats::StatRow& _stat;
    Configs::AbsoluteAndFactorModifier _mobModifier;
    Configs::AbsoluteAndFactorModifier _bossModifier;
    ECS::Query _outdated;
};

template <class TStat>
class UpdateStatsSystem final : public AUpdateStatsSystem
{
public:
    explicit UpdateStatsSystem(const Configs::ScenarioConfig& scenarioConfig)
        : AUpdateStatsSystem(TStat::Type, scenarioConfig)
    {}
};

class MarkStatsAsUpdated final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<StatsSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _outdated;
};

}

// All systems that keep stats and health up to date, for the server's world.
void AddStatsSystems(ECS::World& world, const Configs::ScenarioConfig& scenarioConfig);

}
