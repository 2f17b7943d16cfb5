#include "battle/match/spoilers/update_spoiler_system.h"

#include "battle/abilities/aiming/ability_targets.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/factory/create_spoiler.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/space/transform_component.h"
#include "config/abilities/ability_config.h"
#include "engine/base/checked.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Aiming;
using namespace Component::Casting;
using Component::Space::TransformComponent;

void UpdateSpoilerSystem::OnCreate()
{
    _announced = MakeQuery().All<ReferenceToSpoilerComponent>();
    _unannounced = MakeQuery().All<CastingComponent, TransformComponent>().None<ReferenceToSpoilerComponent>();
    _spoilers = MakeQuery().All<SpoilerComponent>();
}

void UpdateSpoilerSystem::OnUpdate()
{
    RemoveOutdated();

    auto& entities = EntityManager();
    _unannounced.ForEach([&](Entity caster, CastingComponent& casting) {
        Entity anchor = AnchorOf(caster, Lib::Engine::Deref(casting.AbilityId().Resource()));
        auto* place = entities.Find<TransformComponent>(anchor);
        if (!place)
            return;
        Entity spoiler = CreateSpoiler(entities, _identityFabric, {casting.AbilityId(), caster}, anchor, *place);
        entities.Add(caster, ReferenceToSpoilerComponent{spoiler, entities.Get<Component::Identity>(spoiler).Value});
    });
}

void UpdateSpoilerSystem::RemoveOutdated()
{
    auto& entities = EntityManager();
    // also those of casters who are gone
    _spoilers.ForEach([&](Entity entity, SpoilerComponent& spoiler) {
        auto* reference = entities.Find<ReferenceToSpoilerComponent>(spoiler.Owner);
        if (!reference || reference->Value != entity)
            entities.DestroyEntity(entity);
    });
    _announced.ForEach([&](Entity caster, ReferenceToSpoilerComponent& reference) {
        auto* casting = entities.Find<CastingComponent>(caster);
        auto* spoiler = entities.Find<SpoilerComponent>(reference.Value);
        if (casting && (!spoiler || spoiler->Ability() == casting->AbilityId()))
            return;
        // The effect's own warning of a place comes a tick later, and until then this one stays.
        if (spoiler && !Lib::Engine::Deref(spoiler->Ability().Resource()).AllowSelectPosition())
            entities.DestroyEntity(reference.Value);
        entities.Remove<ReferenceToSpoilerComponent>(caster);
    });
}

Entity UpdateSpoilerSystem::AnchorOf(Entity caster, const Configs::AbilityConfig& ability)
{
    if (ability.HasInstantCasting())
        return Entity::Null;

    auto& entities = EntityManager();
    if (auto* aim = entities.Find<ManualAim>(caster))
        return aim->Value;

    if (!ability.AllowSelectPosition())
        return caster;

    if (!entities.Has<PrimaryAutoAim>(caster) && !entities.Has<SecondaryAutoAim>(caster))
        return Entity::Null;
    return GetTargetEntity(caster, ability.CanUseAbilityThroughColliders);
}

Entity UpdateSpoilerSystem::GetTargetEntity(Entity caster, bool canUseAbilityThroughColliders)
{
    auto& entities = EntityManager();
    auto* secondary = entities.Find<SecondaryAutoAim>(caster);
    if (canUseAbilityThroughColliders && secondary && IsSecondaryTargetCloser(entities, caster, secondary->Value))
        return secondary->Value;

    auto* primary = entities.Find<PrimaryAutoAim>(caster);
    return primary ? primary->Value : caster;
}

}
