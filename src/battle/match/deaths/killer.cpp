/*
 * Reads the credit for a death from the victim's LastActingOnMe, once for the killer and once for
 * the ability. Both lookups change nothing and start at the same record, so the two answers belong
 * to the same act.
 */
#include "battle/match/deaths/killer.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/life_components.h"
#include "config/abilities/ability_config.h"

namespace Mechanic::Battle::Impl::Shared
{

using Component::Stats::LastActingOnMe;

Entity GetKillerEntity(const ECS::EntityManager& entities, Entity victim)
{
    auto* last = entities.Find<LastActingOnMe>(victim);
    if (!last)
        return Entity::Null;
    auto* owner = entities.Find<Component::Spawn::KillsOwner>(last->Value);
    return owner ? owner->Owner : last->Value;
}

ResourceId<Configs::AbilityConfig> GetKillerAbility(const ECS::EntityManager& entities, Entity victim)
{
    auto* last = entities.Find<LastActingOnMe>(victim);
    if (!last)
        return {};

    // Goes from the actor to its spawner, from there to the effect, and takes the ability at the
    // effect's root. Where a link is missing, the ability in the record stands.
    if (auto* spawner = entities.Find<Component::Spawn::ActorSpawnReferenceComponent>(last->Value))
        if (auto* reference = entities.Find<Component::Effect::EffectReferenceComponent>(spawner->Value))
            if (auto* effect = entities.Find<Component::Effect::EffectComponent>(reference->Effect))
                return effect->RootAbility;
    return last->Ability;
}

}
