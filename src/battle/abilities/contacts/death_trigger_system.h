#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Events::Impl::Server
{

class EventComponentSystem;

}

namespace Mechanic::Battle::Impl::Shared::System
{

// Lets fighters die who have no health left, or are to die at once. Winners don't die any more.
class DeathTriggerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TriggerSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _updateLiveStatusQuery;
    Events::Impl::Server::EventComponentSystem* _eventGenerator = nullptr;
};

}
