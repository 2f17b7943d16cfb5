#pragma once

#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/world/system_groups.h"
#include "config/forward.h"
#include "engine/ecs/query.h"

#include <cstdint>

namespace Lib::Engine::Pathfinding
{
class BakedGraphProvider;
}

// The safe circle stands still, then moves and shrinks to that of the next stage, and so on until it has closed.
//
// - Each phase is a timer that waits for the zone's entity. After the last change there is none.
// - So n stages make n - 1 changes. The closed zone keeps the number of the stage before the last, and IsChanging.
// - The three systems work in any order. Their arguments outlive the world.
namespace Mechanic::Battle::Impl::Shared::System
{

// Starts the change when a pause is over.
class DeathZonePauseTimerTriggerSystem final : public ECS::System
{
public:
    explicit DeathZonePauseTimerTriggerSystem(const Configs::DeathZoneConfig& config) : _config(config) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    const Configs::DeathZoneConfig& _config;
    ECS::Query _finishedPauses;
};

// Moves the circle during a change, and counts down what is left of each phase.
class UpdateDeathZoneSystem final : public ECS::System
{
public:
    explicit UpdateDeathZoneSystem(const Configs::DeathZoneConfig& config) : _config(config) {}

    Component::DeathZone::DeathZone GetDeathZone();

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    const Configs::DeathZoneConfig& _config;
    ECS::Query _runningChanges;
    ECS::Query _phases;
};

// Makes the zone with the world, and enters the next stage when a change is over.
class DeathZoneChangeTimerTriggerSystem final : public ECS::System
{
public:
    DeathZoneChangeTimerTriggerSystem(const Configs::DeathZoneConfig& config,
                                      const Lib::Engine::Pathfinding::BakedGraphProvider& ground,
                                      const Configs::ScenarioConfig& scenario)
        : _config(config),
          _ground(ground),
          _scenario(scenario)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void SpawnDeathZone();
    Vector2 GetDeathZonePositionForIteration(std::int32_t iteration, Vector2 lastPosition) const;
    const Configs::EffectConfig* GetEffectForStage(std::int32_t iteration) const;
    void StartPauseTimer(Entity entity, Component::DeathZone::DeathZone& zone);

    const Configs::DeathZoneConfig& _config;
    const Lib::Engine::Pathfinding::BakedGraphProvider& _ground;
    const Configs::ScenarioConfig& _scenario;
    ECS::Query _finishedChanges;
};

}
