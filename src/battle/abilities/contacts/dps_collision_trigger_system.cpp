/*
 * Turns the stay events of each tick into hits at intervals, by remembering when a shape last hit
 * a target. ProcessStay either drops the event or notes the time and invokes the shape's Dps
 * output. Entries are kept sorted for the binary search and go when their shape is gone.
 */
#include "battle/abilities/contacts/dps_collision_trigger_system.h"

#include "battle/abilities/contacts/shape_outputs.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/nodes/shapes/shape_common_part.h"
#include "battle/foundation/events/collision_payloads.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

#include <algorithm>
#include <utility>

namespace Mechanic::Battle::Impl::Shared::System
{

using Events::Payload::OnStayCollisionEvent;

void DPSCollisionTriggerSystem::OnCreate()
{
    _stays = MakeQuery().All<OnStayCollisionEvent>();
    _effectSystem = &Lib::Engine::Deref(World().FindSystem<EffectSystem>());
}

void DPSCollisionTriggerSystem::OnUpdate()
{
    _stays.ForEach([&](OnStayCollisionEvent& stay) { ProcessStay(stay.Target, stay.Shape); });
    DestroyUnusedEntries();
}

void DPSCollisionTriggerSystem::ProcessStay(Entity target, Entity shape)
{
    auto now = Time().Elapsed;
    auto last = std::ranges::lower_bound(_lastHits, std::pair(shape, target), {},
                                         [](const LastHit& hit) { return std::pair(hit.Shape, hit.Target); });
    // The first stay hits at once. Later the period counts from the actual hit: with stays every
    // 0.3 s from 0, hits fall at 0, 1.2 and 2.4.
    if (last == _lastHits.end() || last->Shape != shape || last->Target != target)
        _lastHits.insert(last, {shape, target, now});
    else if (now - last->Time < TRIGGER_PERIOD)
        return;
    else
        last->Time = now;
    CallShape(*_effectSystem, *this, shape,
              [=](const Graph::ShapeCommonPart& part, const Graph::EffectContext& context) {
                  part.Dps.Invoke(context, target);
              });
}

void DPSCollisionTriggerSystem::DestroyUnusedEntries()
{
    // An entry outlasts the contact, so leaving and returning within the period brings no extra
    // hit.
    std::erase_if(_lastHits, [&](const LastHit& hit) { return !EntityManager().Exists(hit.Shape); });
}

}
