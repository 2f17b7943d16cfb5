/*
 * Creates the entity that shows a status, separate from the one that carries it.
 */
#include "battle/foundation/factory/create_status.h"

#include "battle/foundation/identity/identity_fabric.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace Component;
using namespace Component::Motion::Status;

ECS::Archetype GetStatusFeedbackArchetype()
{
    return ECS::Archetype::Of<Identity, Subject, StatusTarget, StatusFeedbackComponent, Space::TransformComponent>();
}

// The caller's archetype must hold at least the five components set here, which are those of
// GetStatusFeedbackArchetype.
Entity CreateStatusFeedback(ECS::EntityManager& entities, IdentityFabric& identities, const ECS::Archetype& archetype,
                            const Subject& subject, const Space::TransformComponent& transform,
                            StatusFeedbackComponent feedback)
{
    auto entity = entities.CreateEntity(archetype);
    // The feedback's own identity. The id of the affected one is in Subject and, once more, in
    // StatusTarget; the two must not be confused.
    entities.Set(entity, identities.AllocateIdentity());
    entities.Set(entity, subject);
    entities.Set(entity, StatusTarget{subject.Id});
    entities.Set(entity, transform);
    entities.Set(entity, feedback);
    return entity;
}

}
