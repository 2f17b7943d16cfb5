#include "battle/abilities/aiming/ability_targets.h"

#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/ecs/entity_manager.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Shared
{

using Component::Space::TransformComponent;

std::optional<float> DistanceToEdge(const ECS::EntityManager& entities, Entity fighter, Entity target)
{
    auto* place = entities.Find<TransformComponent>(target);
    auto* collider = entities.Find<Component::ColliderRadius>(target);
    if (!place || !collider)
        return std::nullopt;
    return glm::distance(entities.Get<TransformComponent>(fighter).Position, place->Position) - collider->Value;
}

bool IsSecondaryTargetCloser(const ECS::EntityManager& entities, Entity caster, Entity secondary)
{
    auto* secondaryPlace = entities.Find<TransformComponent>(secondary);
    if (!secondaryPlace)
        return false;

    auto* primary = entities.Find<Component::Aiming::PrimaryAutoAim>(caster);
    auto* primaryPlace = primary ? entities.Find<TransformComponent>(primary->Value) : nullptr;
    if (!primaryPlace)
        return true;

    auto casterPosition = entities.Get<TransformComponent>(caster).Position;
    return glm::distance(casterPosition, secondaryPlace->Position) <
           glm::distance(casterPosition, primaryPlace->Position);
}

}
