/*
 * Compares the colliders found in this tick with the contacts remembered from earlier ones, and
 * creates an event entity for each difference. OnUpdate clears the touch marks, lets the derived
 * system report its shapes through ProcessCollisions, then turns missing marks into exits. The
 * events are read by the trigger systems, and DestroyCollisionEventsSystem removes them in the
 * next tick.
 */
#include "battle/abilities/contacts/collision_event_system.h"

#include "battle/abilities/contacts/dodged_collision_events.h"
#include "battle/abilities/contacts/engine_collider_systems.h"
#include "battle/abilities/effects/combat_rules.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/events/collision_payloads.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::ShapeData::CollisionType;
using namespace Events::Payload;

void DestroyCollisionEventsSystem::OnCreate()
{
    // A new kind of contact event must be added here, or its entities would stay and be handled
    // again in the next tick.
    _events = MakeQuery()
                  .Any<OnEnterCollisionEvent, OnStayCollisionEvent, OnExitCollisionEvent, OneShotCollisionEvent,
                       OnEnterDodgedCollisionEvent, OnStayDodgedCollisionEvent>();
}

void DestroyCollisionEventsSystem::OnUpdate()
{
    _events.ForEach([&](Entity event) { PostUpdateCommands().DestroyEntity(event); });
}

void ACollisionEventSystem::OnCreate()
{
    _twins = &Lib::Engine::Deref(World().FindSystem<AddEngineColliderSystem>());
    // One bit for the fighters' layer: layer 9 gives 512. The & 31 keeps the shift within the 32
    // bits.
    _engineColliderLayerMask = std::int32_t(1u << (_twins->Layer & 31));
}

void ACollisionEventSystem::OnUpdate()
{
    for (auto& contact : _contacts)
        contact.IsTouched = false;

    UpdateImpl();
    RemoveUntouched();
}

int ACollisionEventSystem::ProcessCollisions(Entity shape, std::span<Lib::Engine::Collider2D* const> colliders,
                                             Entity caster, int maxContacts, CollisionType triggeredBy)
{
    int entered = 0;
    for (auto* collider : colliders)
    {
        Entity target = _twins->ColliderToEntity(collider);
        if (target != Entity::Null && ProcessCollision(shape, target, caster, maxContacts, triggeredBy))
            entered++;
    }
    return entered;
}

bool ACollisionEventSystem::ProcessCollision(Entity shape, Entity target, Entity caster, int maxContacts,
                                             CollisionType triggeredBy)
{
    // Relies on _contacts being sorted by shape, then target. The range also holds targets who
    // have left, so they still count towards maxContacts: with a limit of 3, a fourth target is
    // refused even after one of the three has gone, while that one may come back.
    auto contacts = std::ranges::equal_range(_contacts, shape, {}, &Contact::Shape);
    auto contact = std::ranges::lower_bound(contacts, target, {}, &Contact::Target);
    bool isKnown = contact != contacts.end() && contact->Target == target;

    // the first one is taken in any case
    if (!isKnown && !contacts.empty() && std::ssize(contacts) >= maxContacts)
        return false;

    // also who is ignored below doesn't leave
    if (isKnown)
        contact->IsTouched = true;

    if (!EntityManager().Has<Component::Stats::TagAlive>(target) ||
        !IsMeant(triggeredBy, EntityManager(), caster, target))
        return false;

    bool isInside = isKnown && contact->IsInside;
    // A dodging newcomer isn't stored, so he uses up no place and is tested afresh in the next
    // tick. Who is already inside stays inside, and gets the dodged event instead of the normal
    // one.
    if (ShouldDodge(EntityManager(), caster, target))
    {
        if (isInside)
            FireCollisionEvent(OnStayDodgedCollisionEvent{target});
        else
            FireCollisionEvent(OnEnterDodgedCollisionEvent{target});
        return false;
    }

    if (isInside)
    {
        FireCollisionEvent(OnStayCollisionEvent{target, shape});
        return false;
    }

    if (isKnown)
    {
        contact->IsInside = true;
    }
    else
    {
        // Inserting at the lower bound keeps the order that the searches above need. It also
        // invalidates contact and contacts, so they mustn't be used afterwards.
        _contacts.insert(contact, {.Shape = shape, .Target = target, .IsInside = true, .IsTouched = true});
        FireCollisionEvent(OneShotCollisionEvent{target, shape});
    }
    FireCollisionEvent(OnEnterCollisionEvent{target, shape});
    return true;
}

void ACollisionEventSystem::RemoveUntouched()
{
    // Exits are fired before contacts are erased, because a vanished shape is no longer reported
    // and its targets must still leave it.
    for (auto& contact : _contacts)
        if (contact.IsInside && !contact.IsTouched)
        {
            contact.IsInside = false;
            FireCollisionEvent(OnExitCollisionEvent{contact.Target, contact.Shape});
        }
    std::erase_if(_contacts, [&](const Contact& contact) { return !EntityManager().Exists(contact.Shape); });
}

}
