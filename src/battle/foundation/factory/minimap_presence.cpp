/*
 * Turns two flags into minimap tags and a sleep radius on one entity. The second flag counts only
 * together with the first.
 */
#include "battle/foundation/factory/minimap_presence.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/space/space_components.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace Component::Actor;
using Component::SleepRadius;

void SetMinimapPresence(ECS::EntityManager& entities, Entity entity, bool isVisible, bool isAlwaysVisible)
{
    auto radius = SleepRadius::SmallRadius;
    if (isVisible)
    {
        entities.Add<TagActorVisibleOnMinimap>(entity);
        radius = SleepRadius::BigRadius;
        if (isAlwaysVisible)
        {
            entities.Add<TagAlwaysVisibleOnMinimap>(entity);
            radius = SleepRadius::MaxRadius;
        }
    }
    // Written in every case, so an entity hidden from minimaps still gets a radius, the small one.
    entities.Set(entity, radius);
}

}
