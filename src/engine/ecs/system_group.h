#pragma once

#include "engine/ecs/system.h"

#include <span>
#include <vector>

namespace Lib::Engine::ECS
{

// Updates its members in one fixed order. Groups are made on demand, when a system is added that names
// them. Another system may run a group by Update(), also several times in a row.
class SystemGroup : public System
{
public:
    const std::vector<System*>& Members() const { return _members; }

protected:
    void OnUpdate() override;

private:
    friend class ECS::World;

    // Members that an order table lists run in its order: all of them must be listed, and their own
    // declarations must agree.
    void Sort(std::span<const SystemType> runOrder);
    void SortByTable(std::span<const SystemType> runOrder);

    // Without a table, members keep the order of adding, except that what must run before one of them is
    // placed directly ahead of it.
    void SortByDeclarations();

    std::vector<System*> _members;
};

// Once per frame, at the end of its first phase.
class InitializationSystemGroup final : public SystemGroup
{};

// Once per fixed step.
class SimulationSystemGroup final : public SystemGroup
{};

// Once per frame, after the simulation.
class PresentationSystemGroup final : public SystemGroup
{};

// Closes each fixed step.
class LateSimulationSystemGroup final : public SystemGroup
{
public:
    static void Declare(SystemSchedule& runs);
};

}
