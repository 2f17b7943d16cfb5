#pragma once

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "client/battle/world/client_system_groups.h"

namespace Mechanic::Battle::Impl::Client::System
{

class SimulateReplayGroupSystem;

// Shows the events that prediction has fired in this frame's ticks to the views.
class ReplayEventComponentSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().Before<TransformSystemGroup>().Always();
    }

    template <class T>
    void FireEvent(const T& payload, Events::Impl::Server::EventClientImportance importance)
    {
        auto event = Events::Impl::Server::EventComponentSystem::CreateEvent(EntityManager(), payload, importance);
        EntityManager().Add<Component::ClientSideOnly>(event);
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _shown;
    ECS::Query _fired;
};

// Ends the predicted events of the last frame, and those that the re-simulation has fired again: each was shown in its
// own tick.
class DestroyResimulatedFiredEventsSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<SynchronizationSystemGroup>().After<SimulateReplayGroupSystem>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _events;
};

}
