/*
 * Subtracts the monster's place from that of its prey, which gives the brain a heading and the
 * strategies an aim.
 */
#include "battle/match/monsters/prey.h"

#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared
{

Vector2 WayToPrey(const ECS::EntityManager& entities, Entity mob)
{
    using Component::Space::TransformComponent;
    auto* prey = entities.Find<Component::Mob::Prey>(mob);
    auto* goal = prey ? entities.Find<TransformComponent>(prey->Value) : nullptr;
    // The monster's own place is read only when the prey has one, and must exist then.
    return goal ? goal->Position - entities.Get<TransformComponent>(mob).Position : Vector2(0, 0);
}

}
