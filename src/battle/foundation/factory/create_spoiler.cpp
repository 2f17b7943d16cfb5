/*
 * Creates the spoiler entity as a child of its anchor, with an identity of its own.
 */
#include "battle/foundation/factory/create_spoiler.h"

#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace Component;
using Casting::SpoilerComponent;
using Space::FollowParentModes;
using Space::TransformComponent;

ECS::Archetype GetSpoilerArchetype() { return ECS::Archetype::Of<TransformComponent, Identity, SpoilerComponent>(); }

Entity CreateSpoiler(ECS::EntityManager& entities, IdentityFabric& identities, const SpoilerComponent& spoiler,
                     Entity anchor, const TransformComponent& anchorTransform)
{
    // The place is computed as a value before the entity is created. A caller may pass a reference
    // into component storage, and this way it is not read after that storage has changed.
    auto place = TransformComponent::CreateChild(anchorTransform, anchor, FollowParentModes::PositionAndRotation);
    auto identity = identities.AllocateIdentity();
    auto entity = entities.CreateEntity(GetSpoilerArchetype());
    entities.Set(entity, identity);
    entities.Set(entity, spoiler);
    entities.Set(entity, place);
    return entity;
}

}
