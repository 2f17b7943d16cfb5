#pragma once

#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "battle/foundation/world/system_groups.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system_group.h"
#include "engine/ecs/system_schedule.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class KnockDownDropSystem;
class KnockDownRaiseSystem;
class LootSpawnSystem;

// What the two systems below share: deaths and knock-downs are reported alike.
class AStatisticsSystem : public ECS::System
{
public:
    AStatisticsSystem(Server::IBattleStatisticsEmitter& statistics, Server::IStatisticsDataProvider& data)
        : _statistics(statistics),
          _data(data)
    {}

protected:
    using FallReport = decltype(&Server::IBattleStatisticsEmitter::ActorDied);

    void OnCreate() override;

    // nothing for an actor that is gone
    void ReportFall(Entity actor, FallReport report);

    Server::IBattleStatisticsEmitter& _statistics;
    Server::IStatisticsDataProvider& _data;

private:
    LootSpawnSystem* _lootSpawnSystem = nullptr;
};

// Tells telemetry of deaths and captures.
class StatisticsEventSystem final : public AStatisticsSystem
{
public:
    // Later it would see a death in the tick that fires it, before the drop is rolled.
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::LateSimulationSystemGroup>().Before<Events::Impl::Server::EventComponentSystem>();
    }

    using AStatisticsSystem::AStatisticsSystem;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void ReportCapture(Server::CaptureSubType subType, Server::CaptureReason reason, float duration, Entity target,
                       Entity source);

    ECS::Query _deaths;
    ECS::Query _captures;
    ECS::Query _releases;
    ECS::Query _aborts;
    ECS::Query _contests;
};

// Tells telemetry of knock-downs, with what the fighter has just dropped, and of last tick's attempts to raise him.
class KnockDownStatisticsSystem final : public AStatisticsSystem
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<TriggerSystemGroup>().After<KnockDownDropSystem>().Before<KnockDownRaiseSystem>();
    }

    using AStatisticsSystem::AStatisticsSystem;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _justFallen;
    ECS::Query _finishedAttempts;
};

}
