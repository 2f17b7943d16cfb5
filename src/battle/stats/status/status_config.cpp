/*
 * Builds the holder entity that carries one status for a target, and picks the view that shows a
 * status on a monster family. A concrete config calls CreateEmptyHolder first and then writes its
 * status into the returned entity. The holder serves as its own timeline and starts paused, so its
 * ticks wait until something lets it run.
 */
#include "battle/stats/status/status_config.h"

#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/identity/identity.h"
#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/entity_manager.h"
#include "engine/loop/clock.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Configs
{

using namespace Component::Lifecycle;

Lib::Engine::Ref<StatusFeedbackView> StatusConfig::GetsFeedBackView(Actor::MonsterFamily monsterFamily) const
{
    // The test is for an entry in the map, not for what the entry holds.
    auto* override = _statusFeedbackViewOverrides.Find(monsterFamily);
    return override ? *override : _defaultStatusFeedbackView;
}

Entity StatusConfig::CreateEmptyHolder(ECS::EntityManager& entities, ECS::Archetype types, Entity effect, Entity target,
                                       float duration) const
{
    // The subject is built from the target's identity, so without one nothing is created and the
    // caller must check for Null.
    auto* identity = entities.Find<Component::Identity>(target);
    if (!identity)
        return Entity::Null;
    auto subject = identity->CreateSubject(target);

    // in single precision, as all peers count: 3.3 s are 50 steps of 0.066 s
    auto step = static_cast<float>(Lib::Engine::Clock::FixedStep());
    // A part of a step is dropped: 1 s / 0.066 s is about 15.15 and gives 15 ticks. A negative
    // duration gives 0.
    auto ticks = std::max(0, Lib::Engine::TruncTo<std::int32_t>(duration / step));

    types.Add(ECS::ComponentTypeOf<TimelineComponent>());
    auto holder = entities.CreateEntity(types);
    entities.Set(holder, subject);
    entities.Set(holder, Component::Effect::EffectReferenceComponent{effect});
    entities.Set(holder, Component::Motion::Status::StatusFeedbackComponent{ResourceId<StatusConfig>::GetId(this)});
    entities.Set(holder, TimelineReferenceComponent{holder});
    entities.Set(holder, Lifecycle(0, ticks));

    TimelineComponent timeline(0);
    // AStatusSystem reads this flag too: under immunity a paused negative holder is disabled, a
    // running one destroyed.
    timeline.IsPaused = true;
    entities.Set(holder, timeline);
    return holder;
}

void StatusConfig::Describe(Lib::Engine::TypeBuilder<StatusConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(Attributes),
        FIELD(_defaultStatusFeedbackView),
        FIELD(_statusFeedbackViewOverrides),
        FIELD(Icon, .Former = "icon"),
        FIELD(NameKey),
    });
}

}
