/*
 * Decides whether prediction may touch the main player's entity at this moment; casting and
 * movement ask it in each step.
 */
#include "client/battle/prediction/predicted_fighter.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"

namespace Mechanic::Battle::Impl::Client::System
{

Entity FindPredictedFighter(ECS::EntityManager& entities, const IdentityMap& identities)
{
    using namespace Shared::Component;
    auto fighter = entities.SingletonEntity<Snapshot::TagMainPlayer>();
    if (entities.Has<Stats::TagDead>(fighter) || entities.Has<Stats::TagKnockedDown>(fighter))
        return Entity::Null;

    auto* identity = entities.Find<Identity>(fighter);
    bool isShown = identity && identities.contains(identity->Value);
    // Callers read the permissions with Get and no check of their own, so an entity without them
    // must not get through.
    return isShown && entities.Has<Movement::ActionPermissions>(fighter) ? fighter : Entity::Null;
}

}
