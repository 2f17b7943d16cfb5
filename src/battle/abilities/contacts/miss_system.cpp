/*
 * Fires a MissEvent at the place of each target who dodged. Dodged enters are reported directly,
 * whereas dodged stays count only if a status was dodged by the same target. So standing inside a
 * shape and dodging doesn't cause a miss by itself.
 */
#include "battle/abilities/contacts/miss_system.h"

#include "battle/abilities/contacts/dodged_collision_events.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/stats/status/status_applied_dodged.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Events::Payload;
using Events::EventSubject;
using Events::Impl::Server::EventClientImportance;
using Events::Impl::Server::EventComponentSystem;

void MissSystem::OnCreate()
{
    _enters = MakeQuery().All<OnEnterDodgedCollisionEvent>();
    _stays = MakeQuery().All<OnStayDodgedCollisionEvent>();
    _dodgedStatuses = MakeQuery().All<StatusAppliedDodged, StatusAppliedEvent, EventSubject>();
    _eventSystem = &Lib::Engine::Deref(World().FindSystem<EventComponentSystem>());
}

void MissSystem::OnUpdate()
{
    // Who dodges on the way in isn't counted as inside, so this event comes again in each tick in
    // which he is touched and dodges.
    _enters.ForEach([&](OnEnterDodgedCollisionEvent& event) { FireMiss(event.Target); });
    _dodgedStatuses.ForEach([&](EventSubject& subject) {
        // The event doesn't say which shape it was, so a dodged stay in any shape is enough.
        if (IsInDodgedContact(subject.Entity))
            FireMiss(subject.Entity);
    });
}

bool MissSystem::IsInDodgedContact(Entity target) const
{
    bool isFound = false;
    // Goes through all stays, as the flag doesn't end the loop early.
    _stays.ForEach([&](OnStayDodgedCollisionEvent& event) { isFound |= event.Target == target; });
    return isFound;
}

void MissSystem::FireMiss(Entity target)
{
    // A target without a transform has no place to show the miss at, so none is fired.
    if (auto* transform = EntityManager().Find<Component::Space::TransformComponent>(target))
        _eventSystem->FireEvent(MissEvent{}, target, transform->Position, EventClientImportance::NotImportant);
}

}
