/*
 * Finds the identity of an entity and prints identities in their two parts.
 */
#include "battle/foundation/identity/identity.h"

#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared::Component
{

Subject Identity::SubjectOf(const ECS::EntityManager& entities, Entity entity)
{
    auto* identity = entities.Find<Identity>(entity);
    return identity ? identity->CreateSubject(entity) : Subject{Entity::Null, 0};
}

std::string Identity::ToString() const
{
    // The mask keeps the low 22 bits: 4194309 is 1 << 22 | 5 and gives "1:5".
    return std::to_string(Value >> OBJECT_BITS) + ":" + std::to_string(Value & ((1u << OBJECT_BITS) - 1));
}

}
