#pragma once

#include "battle/foundation/events/event_components.h"
#include "engine/ecs/system_group.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class SendSnapshotSystem;

}

namespace Mechanic::Battle::Events::Impl::Server
{

// Ends events after the one tick for which they are there.
//
// Fired in some tick, an event stays hidden from all queries until this system shows it at the tick's end. All
// systems and one snapshot see it in the next tick, and then it goes. So it makes no difference whether a
// system runs before or after the one that fires.
class EventComponentSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::LateSimulationSystemGroup>().After<Battle::Impl::Shared::System::SendSnapshotSystem>().Always();
    }

    // Without position and subject; those that take one or both add it.
    template <class T>
    static Entity CreateEvent(ECS::EntityManager& entities, const T& payload, EventClientImportance importance)
    {
        return Create(entities, payload, importance, {});
    }

    template <class T>
    static Entity CreateEvent(ECS::EntityManager& entities, const T& payload, Vector2 position,
                              EventClientImportance importance)
    {
        auto event = Create(entities, payload, importance, ECS::Archetype::Of<EventPosition>());
        entities.Set(event, EventPosition{position});
        return event;
    }

    template <class T>
    static Entity CreateEvent(ECS::EntityManager& entities, const T& payload, Entity subject, Vector2 position,
                              EventClientImportance importance)
    {
        auto event = Create(entities, payload, importance, ECS::Archetype::Of<EventPosition, EventSubject>());
        entities.Set(event, EventPosition{position});
        entities.Set(event, EventSubject{subject});
        return event;
    }

    template <class T>
    Entity FireEvent(const T& payload, EventClientImportance importance)
    {
        return Create(EntityManager(), payload, importance, {});
    }

    template <class T>
    Entity FireEvent(const T& payload, Entity subject, EventClientImportance importance)
    {
        auto event = Create(EntityManager(), payload, importance, ECS::Archetype::Of<EventSubject>());
        EntityManager().Set(event, EventSubject{subject});
        return event;
    }

    template <class T>
    Entity FireEvent(const T& payload, Vector2 position, EventClientImportance importance)
    {
        return CreateEvent(EntityManager(), payload, position, importance);
    }

    template <class T>
    Entity FireEvent(const T& payload, Entity subject, Vector2 position, EventClientImportance importance)
    {
        return CreateEvent(EntityManager(), payload, subject, position, importance);
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    template <class T>
    static Entity Create(ECS::EntityManager& entities, const T& payload, EventClientImportance importance,
                         ECS::Archetype types)
    {
        types.Add(ECS::ComponentTypeOf<T>());
        auto event = CreateHidden(entities, types, importance);
        entities.Set(event, payload);
        return event;
    }

    static Entity CreateHidden(ECS::EntityManager& entities, ECS::Archetype types, EventClientImportance importance);

    ECS::Query _live;
    ECS::Query _fired;
};

}
