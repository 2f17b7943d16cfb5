#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Events::Impl::Server
{

class EventComponentSystem;

}

namespace Mechanic::Battle::Impl::Shared::System
{

// Tells clients who dodged: on the way into a shape, or inside one when a status failed to take hold.
class MissSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TriggerSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    bool IsInDodgedContact(Entity target) const;
    void FireMiss(Entity target);

    ECS::Query _enters;
    ECS::Query _stays;
    ECS::Query _dodgedStatuses;
    Events::Impl::Server::EventComponentSystem* _eventSystem = nullptr;
};

}
