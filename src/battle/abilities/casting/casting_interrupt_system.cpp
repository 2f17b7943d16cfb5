/*
 * Looks for reasons to end casts and automatic attacks before CastingSystem runs: stun, death,
 * silence, a lost target, a hit or an explicit request. Casts end through CastingSystem, with or
 * without their aim. Automatic attacks are either dropped or exchanged for a pause tag, from which
 * AutoAttackResumeSystem can bring them back. Several reasons can meet in one tick, so the steps
 * that follow events check again whether there is still a cast.
 */
#include "battle/abilities/casting/casting_interrupt_system.h"

#include "battle/abilities/aiming/ability_targets.h"
#include "battle/abilities/casting/casting_system.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Aiming;
using namespace Component::Motion::Status;
using namespace Component::Stats;
using Component::Casting::CastingComponent;
using Events::Payload::ActorAttackedEvent;
using Events::Payload::InterruptCastingEvent;

void CastingInterruptSystem::OnCreate()
{
    _casting = &Lib::Engine::Deref(World().FindSystem<CastingSystem>());
    _casters = MakeQuery().All<CastingComponent>();
    // One of these states is enough to pause the attack.
    _interruptedAutoAttackers =
        MakeQuery().All<AutoAttack>().Any<StunStatus, TagDead, TagKnockedDown, InvisibilityStatus>();
    _silencedCasters = MakeQuery().All<CastingComponent, SilenceStatus>();
    _castersWithoutAim = MakeQuery().All<CastingComponent>().None<PrimaryAutoAim, SecondaryAutoAim>();
    _autoAttackersWithoutAim = MakeQuery().All<AutoAttack>().None<PrimaryAutoAim, SecondaryAutoAim>();
    _attackEvents = MakeQuery().All<ActorAttackedEvent>();
    _interruptEvents = MakeQuery().All<InterruptCastingEvent>();
    _aimingFighters = MakeQuery().All<AbilityAimingRadius, Component::Space::TransformComponent, PrimaryAutoAim>();
}

void CastingInterruptSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _casters.ForEach([&](Entity caster, CastingComponent&) {
        if (entities.Has<StunStatus>(caster) || !entities.Has<TagAlive>(caster))
            EndCastWithAim(caster);
    });
    // The tag remembers that the fighter was attacking; without it he would not resume when the
    // state is over.
    _interruptedAutoAttackers.ForEach([&](Entity fighter, AutoAttack&) {
        entities.Remove<AutoAttack>(fighter);
        entities.Add<AutoAttackPauseTag>(fighter);
    });

    _silencedCasters.ForEach([&](Entity caster, CastingComponent& casting) {
        if (casting.IsInterruptedBySilence())
            EndCast(caster);
    });
    // Having neither a primary nor a secondary target ends just those casts that require one;
    // others go on.
    _castersWithoutAim.ForEach([&](Entity caster, CastingComponent& casting) {
        if (casting.RequiresTarget)
            EndCast(caster);
    });
    // goes on until all of this is done
    _autoAttackersWithoutAim.ForEach(
        [&](Entity fighter, AutoAttack&) { PostUpdateCommands().Remove<AutoAttack>(fighter); });

    // The victim may not be casting, or an earlier step or event may have ended his cast, hence
    // the lookup for each event.
    _attackEvents.ForEach([&](ActorAttackedEvent& attack) {
        if (auto* casting = entities.Find<CastingComponent>(attack.Victim); casting && casting->IsInterruptedByAttack)
            EndCast(attack.Victim);
    });
    _interruptEvents.ForEach([&](InterruptCastingEvent& interrupt) {
        if (entities.Has<CastingComponent>(interrupt.Target))
            EndCastWithAim(interrupt.Target);
    });

    // the target ran out of reach, but isn't forgotten yet
    _aimingFighters.ForEach([&](Entity fighter, AbilityAimingRadius& ability, PrimaryAutoAim& aim) {
        // Pauses between the two radii, both excluded: with 5 and 8, a distance of 6 pauses the
        // attack, while 5 and 8 do not. Remove reports whether there was an AutoAttack, so
        // fighters who were not attacking get no tag.
        auto distance = DistanceToEdge(entities, fighter, aim.Value);
        if (distance && *distance > ability.AimingRadius && *distance < ability.ForgetOffendedTargetRadius &&
            entities.Remove<AutoAttack>(fighter))
            entities.Add<AutoAttackPauseByRadiusTag>(fighter);
    });
}

// The caster must have a CastingComponent. The interruption is shown first, because it reads the
// ability from the component that is removed next.
void CastingInterruptSystem::EndCast(Entity caster)
{
    _casting->InterruptCasting(caster, EntityManager().Get<CastingComponent>(caster));
    _casting->RemoveCasting(caster);
}

// Has the same precondition and order as EndCast, but goes through CancelCasting.
void CastingInterruptSystem::EndCastWithAim(Entity caster)
{
    _casting->InterruptCasting(caster, EntityManager().Get<CastingComponent>(caster));
    _casting->CancelCasting(caster);
}

}
