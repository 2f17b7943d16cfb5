/*
 * Carries a predicted event from firing to its end: it waits disabled, is enabled for the views,
 * and is destroyed on the next pass or by the cleanup after re-simulation.
 */
#include "client/battle/prediction/replay_event_systems.h"

namespace Mechanic::Battle::Impl::Client::System
{

using Component::ClientSideOnly;
using Events::EventComponent;
using Events::Impl::Server::EventImportance;

void ReplayEventComponentSystem::OnCreate()
{
    _shown = MakeQuery().All<EventComponent, EventImportance, ClientSideOnly>();
    _fired = MakeQuery().All<EventComponent, EventImportance, ClientSideOnly, ECS::Disabled>();
}

void ReplayEventComponentSystem::OnUpdate()
{
    // Must precede the enabling, or the events enabled now would match _shown and be destroyed
    // unseen.
    EntityManager().DestroyEntities(_shown);
    EntityManager().Remove<ECS::Disabled>(_fired);
}

void DestroyResimulatedFiredEventsSystem::OnCreate()
{
    _events = MakeQuery().All<EventComponent, ClientSideOnly>().IncludeDisabled();
}

void DestroyResimulatedFiredEventsSystem::OnUpdate() { EntityManager().DestroyEntities(_events); }

}
