#pragma once

#include "battle/foundation/components/commands.h"
#include "battle/foundation/world/system_groups.h"
#include "config/forward.h"
#include "engine/base/random.h"
#include "tests/support/staged/battle.h"

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{

class CommandsProcessSystem;

}

namespace Mechanic::Battle::Duels
{

using Impl::Shared::Component::Commands::CommandsSnapshot;

// Lets fighters do what their players want: one record of input for each in every tick, at the place where a server
// takes them from its clients.
class InputSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::SimulationSystemGroup>()
            .After<Impl::Shared::System::CommandsProcessSystem>()
            .Before<Impl::Shared::System::StatsSystemGroup, Impl::Shared::System::EffectSystemGroup>();
    }

    // in the next tick and, unless it's changed, in all that follow
    CommandsSnapshot& RecordOf(Entity fighter);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    Impl::Shared::System::CommandsProcessSystem* _commands = nullptr;
    std::vector<std::pair<Entity, CommandsSnapshot>> _records;
};

// All battles of the process draw from the same random numbers. This begins each tick with numbers of its own, so that
// battles side by side don't change each other.
class ChanceSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }

    explicit ChanceSystem(std::uint64_t seed) : _seed(seed) {}

protected:
    void OnUpdate() override { Lib::Engine::Random::Reseed(++_seed); }

private:
    std::uint64_t _seed;
};

// Lets somebody look at shapes and what they touch while both are as they were tested.
class WitnessSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::SimulationSystemGroup>()
            .After<Impl::Shared::System::CollisionSystemGroup>()
            .Before<Impl::Shared::System::TriggerSystemGroup>();
    }

    std::function<void()> Look;

protected:
    void OnUpdate() override
    {
        if (Look)
            Look();
    }
};

// A battle of fighters with recorded players. It runs with the frame loop, as all arenas of the process do. Its chances
// depend on its seed alone.
class Arena
{
public:
    // `addSystems` adds what a fight of fighters alone doesn't need
    explicit Arena(const std::string& id, std::uint64_t seed = 0,
                   const std::function<void(Staged::Battle&)>& addSystems = {});

    // Everybody's enemy, at level 1 and with what new players have.
    Entity AddFighter(const Impl::Shared::Configs::PlayerClassConfig& playerClass, Vector2 place);

    CommandsSnapshot& Input(Entity fighter) { return _input.RecordOf(fighter); }

    void SetWitness(std::function<void()> look) { _witness.Look = std::move(look); }

    // still running, or waiting for their start
    int EffectCount() const { return _effects.Count(); }

    Staged::Battle Battle;
    ECS::EntityManager& Entities = Battle.Entities;

private:
    InputSystem& _input;
    WitnessSystem& _witness;
    ECS::Query _effects;
    int _fighterCount = 0;
};

}
