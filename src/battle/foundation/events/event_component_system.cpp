#include "battle/foundation/events/event_component_system.h"

namespace Mechanic::Battle::Events::Impl::Server
{

void EventComponentSystem::OnCreate()
{
    _live = MakeQuery().All<EventComponent, EventImportance>();
    _fired = MakeQuery().All<EventComponent, EventImportance, ECS::Disabled>();
}

void EventComponentSystem::OnUpdate()
{
    EntityManager().DestroyEntities(_live);
    EntityManager().Remove<ECS::Disabled>(_fired);
}

Entity EventComponentSystem::CreateHidden(ECS::EntityManager& entities, ECS::Archetype types,
                                          EventClientImportance importance)
{
    types.Add(ECS::Archetype::Of<EventComponent, EventImportance, ECS::Disabled>());
    auto event = entities.CreateEntity(types);
    entities.Set(event, EventImportance{importance});
    return event;
}

}
