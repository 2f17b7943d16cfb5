/*
 * Raw touches between shapes and targets become enter, stay, exit and one-shot events, and a
 * separate system destroys those events again. For each shape a list of contacts remembers who was
 * touched this tick and who is inside. An update clears the touch marks, lets UpdateImpl run, and
 * then sends an exit for everyone inside who wasn't marked again by ProcessCollision. Contacts
 * stay in the list after an exit, until their shape no longer exists.
 */
#include "battle/abilities/collision/collision_event_system.h"

#include "battle/abilities/collision/dodged_collision_events.h"
#include "battle/abilities/collision/engine_collider_systems.h"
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
    // Layer 10 gives the mask 1024. The & 31 keeps the shift within the 32 bits, as a larger one
    // would be undefined.
    _engineColliderLayerMask = std::int32_t(1u << (_twins->Layer & 31));
}

void ACollisionEventSystem::OnUpdate()
{
    // Marks left from the last tick would hide that a target has gone, so they are cleared before
    // UpdateImpl.
    for (auto& [shape, contacts] : _contacts)
        for (auto& contact : contacts)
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

// True just for a target that has newly entered, which is what ProcessCollisions counts.
bool ACollisionEventSystem::ProcessCollision(Entity shape, Entity target, Entity caster, int maxContacts,
                                             CollisionType triggeredBy)
{
    auto& contacts = ContactsOf(shape);
    auto contact = std::ranges::find(contacts, target, &Contact::Target);
    // The limit counts everyone remembered, also those who have left. With a limit of 2 and A and
    // B known, C is refused even after A has gone, while A may come back.
    bool isKnown = contact != contacts.end();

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
    // A dodging newcomer isn't added to the contacts, so he takes no place in the limit and can
    // still enter once he stops dodging.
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

    // Coming back fires an enter again but no one-shot event: that one is tied to the first entry
    // into the list.
    if (isKnown)
    {
        contact->IsInside = true;
    }
    else
    {
        contacts.push_back({.Target = target, .IsInside = true, .IsTouched = true});
        FireCollisionEvent(OneShotCollisionEvent{target, shape});
    }
    FireCollisionEvent(OnEnterCollisionEvent{target, shape});
    return true;
}

std::vector<ACollisionEventSystem::Contact>& ACollisionEventSystem::ContactsOf(Entity shape)
{
    auto found = _contacts.find(shape);
    if (found != _contacts.end())
        return found->second;

    if (_pool.empty())
        return _contacts[shape];

    // A reused node brings its map allocation and the capacity of its cleared vector along. It can
    // get a new key because it is outside the map.
    auto node = std::move(_pool.back());
    _pool.pop_back();
    node.key() = shape;
    return _contacts.insert(std::move(node)).position->second;
}

void ACollisionEventSystem::RemoveUntouched()
{
    for (auto next = _contacts.begin(); next != _contacts.end();)
    {
        // The iterator moves on first, since extracting the current node makes its iterator
        // unusable for the loop.
        auto current = next++;
        auto& [shape, contacts] = *current;
        for (auto& contact : contacts)
            if (contact.IsInside && !contact.IsTouched)
            {
                contact.IsInside = false;
                FireCollisionEvent(OnExitCollisionEvent{contact.Target, shape});
            }

        // This comes after the exits, so targets who were inside a destroyed shape are still told
        // that they left it.
        if (!EntityManager().Exists(shape))
        {
            contacts.clear();
            _pool.push_back(_contacts.extract(current));
        }
    }
}

}
