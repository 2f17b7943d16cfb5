#pragma once

#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/identity/subject.h"
#include "battle/foundation/replication/consumers_holder.h"
#include "battle/foundation/world/system_groups.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system_schedule.h"

#include <cstdint>
#include <optional>
#include <vector>

// In a team, who is knocked down or dead looks through the eyes of a teammate.
namespace Mechanic::Battle::Impl::Shared::System
{

// Makes spectators of the fighters who don't stand, and of nobody else. At first they watch themselves.
class SpectatorEnsuranceSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TriggerSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _fallen;
    ECS::Query _raised;
};

// Moves a spectator on to the next teammate who isn't dead: when the watched one dies, and when he asks for it.
class SpectatorChangeSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<TriggerSystemGroup>().After<SpectatorEnsuranceSystem>().Always();
    }

    explicit SpectatorChangeSystem(const Server::IConsumersHolder& consumersHolder) : _consumersHolder(consumersHolder)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    using ScrollDirection = Component::Spectation::ScrollDirection;

    void ListNewPlayers();

    // Both give a place in _players; none when the spectator's whole team is dead.
    std::optional<std::size_t> Actualize(Entity spectator, std::uint32_t watched);
    std::optional<std::size_t> Scroll(Entity spectator, std::size_t from, ScrollDirection direction);

    const Server::IConsumersHolder& _consumersHolder;
    // in the order in which they were first seen; the dead stay
    std::vector<Component::Subject> _players;
    ECS::Query _spectators;
    ECS::Query _scrolling;
};

}
