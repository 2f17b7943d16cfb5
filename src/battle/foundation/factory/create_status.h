#pragma once

#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/identity/subject.h"
#include "engine/ecs/archetype.h"

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared
{

namespace Component
{

class IdentityFabric;

}

// the entity that puts a status on its subject
template <class TStatus>
ECS::Archetype GetStatusHolderArchetype()
{
    using namespace Component;
    using namespace Component::Motion::Status;
    return ECS::Archetype::Of<Subject, StatusHolder<TStatus>, Effect::EffectReferenceComponent, Lifecycle::Lifecycle,
                              Lifecycle::TimelineReferenceComponent, StatusFeedbackComponent>();
}

ECS::Archetype GetStatusFeedbackArchetype();

// The entity by which clients see the status of its subject. It starts at the given place.
Entity CreateStatusFeedback(ECS::EntityManager& entities, Component::IdentityFabric& identities,
                            const ECS::Archetype& archetype, const Component::Subject& subject,
                            const Component::Space::TransformComponent& transform,
                            Component::Motion::Status::StatusFeedbackComponent feedback);

}
