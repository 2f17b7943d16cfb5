/*
 * Decides hostility from the TeamId components of two entities, with the null checks first so that
 * no missing team is dereferenced.
 */
#include "battle/foundation/world/entity_manager_extensions.h"

#include "battle/foundation/identity/team_id.h"

namespace Lib::Engine::ECS
{

bool IsEnemies(const EntityManager& entityManager, Entity entityA, Entity entityB)
{
    using Mechanic::Battle::Impl::Shared::Component::Teams::TeamId;
    auto* teamA = entityManager.Find<TeamId>(entityA);
    auto* teamB = entityManager.Find<TeamId>(entityB);
    return !teamA || !teamB || teamA->Id != teamB->Id;
}

}
