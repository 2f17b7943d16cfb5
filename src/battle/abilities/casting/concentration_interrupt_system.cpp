/*
 * Four queries each find a reason to end a concentration: a stun, death or knockdown, an attack
 * event, an interrupt event, or the wish to move. They all lead to Interrupt, which passes the
 * effect stored in the ConcentrationStatus to the EffectSystem. One fighter can match several
 * queries in the same update, so Interrupt may be called more than once for the same effect.
 */
#include "battle/abilities/casting/concentration_interrupt_system.h"

#include "battle/abilities/effects/effect_system.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/server_payloads.h"
#include "core/math/vector_extension.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"
#include "engine/loop/guard.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Motion::Status::ConcentrationStatus;
using Component::Motion::Status::StunStatus;
using Component::Movement::DesiredVelocity;
using Component::Stats::TagDead;
using Component::Stats::TagKnockedDown;
using Events::Payload::ActorAttackedEvent;
using Events::Payload::InterruptConcentrationEvent;

void ConcentrationInterruptSystem::OnCreate()
{
    _effects = &Lib::Engine::Deref(World().FindSystem<EffectSystem>());
    _interrupted = MakeQuery().All<ConcentrationStatus>().Any<StunStatus, TagDead, TagKnockedDown>();
    _actorAttackEvents = MakeQuery().All<ActorAttackedEvent>();
    _interruptEvents = MakeQuery().All<InterruptConcentrationEvent>();
    _actorMove = MakeQuery().All<ConcentrationStatus, DesiredVelocity>();
}

void ConcentrationInterruptSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _interrupted.ForEach(
        [&](Entity fighter, ConcentrationStatus& concentration) { Interrupt(fighter, concentration.Effect); });

    _actorAttackEvents.ForEach([&](ActorAttackedEvent& attack) {
        // A victim who isn't concentrating gives null here, and the attack is then ignored.
        auto* concentration = entities.Find<ConcentrationStatus>(attack.Victim);
        if (concentration && concentration->IsInterruptedByAttack)
            Interrupt(attack.Victim, concentration->Effect);
    });
    // An explicit request looks at none of the IsInterruptedBy flags, unlike an attack or a
    // movement.
    _interruptEvents.ForEach([&](InterruptConcentrationEvent& interrupt) {
        if (auto* concentration = entities.Find<ConcentrationStatus>(interrupt.Target))
            Interrupt(interrupt.Target, concentration->Effect);
    });

    // The wished velocity counts, not the distance covered: a fighter who pushes against a wall is
    // interrupted as well.
    _actorMove.ForEach([&](Entity fighter, ConcentrationStatus& concentration, DesiredVelocity& desired) {
        if (concentration.IsInterruptedByMove &&
            !Lib::Engine::Mathematics::VectorExtension::IsApproximatelyZero(desired.Value))
            Interrupt(fighter, concentration.Effect);
    });
}

// A status whose effect is already gone has nothing left to end, so just the component is taken
// off. Otherwise the effect is asked to end, and the status isn't touched here.
void ConcentrationInterruptSystem::Interrupt(Entity fighter, Entity effect)
{
    if (!EntityManager().Exists(effect))
    {
        PostUpdateCommands().Remove<ConcentrationStatus>(fighter);
        return;
    }
    // the effect that fails to end must not keep others from ending
    Lib::Engine::Guard(this, [&] { _effects->InterruptConcentration(_effects->CreateEffectContext(*this, effect)); });
}

}
