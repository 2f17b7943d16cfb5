/*
 * Passes contact events on to the graph of the shape that caused them. For each event CallShape
 * looks up the shape's common part and its effect context, and the callback then triggers the
 * matching output with the target. OneShot answers a target's first contact with a shape, while
 * WhileInContact is started and finished by enters and exits.
 */
#include "battle/abilities/contacts/contact_trigger_systems.h"

#include "battle/abilities/contacts/shape_outputs.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/nodes/shapes/shape_common_part.h"
#include "battle/foundation/events/collision_payloads.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Events::Payload;
using Graph::EffectContext;
using Graph::ShapeCommonPart;

void OneShotCollisionTriggerSystem::OnCreate()
{
    _hits = MakeQuery().All<OneShotCollisionEvent>();
    _effectSystem = &Lib::Engine::Deref(World().FindSystem<EffectSystem>());
}

void OneShotCollisionTriggerSystem::OnUpdate()
{
    _hits.ForEach([&](OneShotCollisionEvent& event) {
        // The target is captured by value, so the callback doesn't depend on the event's storage.
        CallShape(*_effectSystem, *this, event.Shape,
                  [target = event.Target](const ShapeCommonPart& shape, const EffectContext& context) {
                      shape.OneShot.Invoke(context, target);
                  });
    });
}

void StatusTriggerSystem::OnCreate()
{
    _enters = MakeQuery().All<OnEnterCollisionEvent>();
    _exits = MakeQuery().All<OnExitCollisionEvent>();
    _effectSystem = &Lib::Engine::Deref(World().FindSystem<EffectSystem>());
}

void StatusTriggerSystem::OnUpdate()
{
    // A target who leaves and returns is started again, as each return makes a new enter event
    // without a one-shot event.
    _enters.ForEach([&](OnEnterCollisionEvent& event) {
        CallShape(*_effectSystem, *this, event.Shape,
                  [target = event.Target](const ShapeCommonPart& shape, const EffectContext& context) {
                      shape.WhileInContact.Start(context, target);
                  });
    });
    // Also comes for targets who died inside, once they are no longer touched.
    _exits.ForEach([&](OnExitCollisionEvent& event) {
        CallShape(*_effectSystem, *this, event.Shape,
                  [target = event.Target](const ShapeCommonPart& shape, const EffectContext& context) {
                      shape.WhileInContact.Finish(context, target);
                  });
    });
}

}
