#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"
#include "engine/ecs/system_schedule.h"

// Fighters begin in the astral world, where nobody can harm them, and leave it for good: when they want to, or when
// their time is over. Leaving takes a while, in which they are still there.
namespace Mechanic::Battle::Impl::Shared::System
{

// Starts the exit of those whose time is over.
class AstralWorldSystem final : public ECS::System
{
public:
    // nothing for who is on his way already, or has arrived
    static void StartExitingAstralWorld(ECS::EntityManager& entities, Entity fighter);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _staying;
};

// Completes the exit. With it the cooldown of the ultimate skill begins, and the wait for healing.
class ExitFromAstralSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.After<AstralWorldSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _exiting;
};

// Makes fighters faster until their exit is complete.
class AstralWorldSpeedUpSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.After<AstralWorldSystem>().Always(); }

    // Only then may a world have this system.
    static bool IsSpeedUpConfigured();

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _astral;
    Lib::Engine::Map<Entity, Entity> _playerToStatusHolder;
};

// Runs the scenario's initial effect on each fighter who has come into the real world.
class MaterialWorldPlayerInitializationSystem final : public ECS::System
{
public:
    explicit MaterialWorldPlayerInitializationSystem(const Configs::ScenarioConfig& scenario) : _scenario(scenario) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void StartInitialEffect(Entity fighter);

    const Configs::ScenarioConfig& _scenario;
    ECS::Query _newcomers;
};

}
