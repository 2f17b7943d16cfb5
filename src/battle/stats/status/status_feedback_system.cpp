/*
 * Keeps a map from target and config to the feedback entity that clients see, and matches it to
 * the holders in each update. The first pass notes which entries have lost their reason, the
 * second creates feedbacks for pairs that aren't in the map, and the third destroys the noted
 * ones. Noted keys stay in the map during the second pass, so a pair is never replaced in the
 * update that ends it. A new feedback on a monster or a player also raises one event.
 */
#include "battle/stats/status/status_feedback_system.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/factory/create_status.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/stats/status/status_applied_dodged.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Subject;
using Component::Motion::Status::StatusFeedbackComponent;
using Component::Space::FollowParentModes;
using Component::Space::TransformComponent;

void AStatusFeedbackSystem::OnCreate()
{
    _statusFeedbackArchetype = GetStatusFeedbackArchetype();
    _statusHolderGroup = MakeQuery().All<StatusFeedbackComponent, Subject>().All({_type.Holder});
}

void AStatusFeedbackSystem::OnUpdate()
{
    PrepareForRemovingOutdatedStatusFeedbacks();
    CreateStatusFeedbacks();
    RemoveOutdatedStatusFeedbacks();
}

// IsAlive comes first, so the tags are looked up just on entities that are still there.
bool AStatusFeedbackSystem::CanShow(Entity target)
{
    auto& entities = EntityManager();
    return entities.IsAlive(target) && !entities.Has<Component::Stats::TagDead>(target) &&
           !entities.Has<Component::Stats::TagKnockedDown>(target);
}

void AStatusFeedbackSystem::PrepareForRemovingOutdatedStatusFeedbacks()
{
    // Keys are only collected here, as removing them would disturb the loop over the map. A
    // disabled holder still exists but counts as gone.
    for (auto& [key, feedback] : _feedbacks)
        if (!EntityManager().Exists(feedback.Holder) || EntityManager().Has<ECS::Disabled>(feedback.Holder) ||
            !CanShow(key.Target))
            _outdated.push_back(key);
}

void AStatusFeedbackSystem::CreateStatusFeedbacks()
{
    auto& entities = EntityManager();
    _statusHolderGroup.ForEach([&](Entity holder, StatusFeedbackComponent& config, Subject& subject) {
        // The holder isn't part of the key: two holders of one config on one target share the
        // feedback made for the first.
        StatusTriggerConfig key{subject.Entity, config.Value};
        if (config.Value.IsEmpty() || !CanShow(subject.Entity) || _feedbacks.Contains(key))
            return;
        auto* transform = entities.Find<TransformComponent>(subject.Entity);
        if (!transform)
            return;

        // The event stays at this position, while the feedback is a child that follows the target.
        auto position = transform->Position;
        auto child =
            TransformComponent::CreateChild(*transform, subject.Entity, FollowParentModes::PositionAndRotation);
        auto feedback =
            CreateStatusFeedback(entities, _identityFabric, _statusFeedbackArchetype, subject, child, config);
        // Entered at once, so that a later holder of the same pair in this loop is turned away.
        _feedbacks.Add(key, {feedback, holder});

        // Other carriers keep the feedback made above and just get no event.
        if (!entities.Has<Component::Mob::TagMonster>(subject.Entity) &&
            !entities.Has<Component::Snapshot::TagPlayer>(subject.Entity))
            return;
        using namespace Events::Impl::Server;
        auto event = EventComponentSystem::CreateEvent(
            entities, Events::Payload::StatusAppliedEvent{config.Value, subject.Entity, false}, subject.Entity,
            position, EventClientImportance::NotImportant);
        if (_dodgeOrInvis)
            entities.Add<Events::Payload::StatusAppliedDodged>(event);
    });
}

void AStatusFeedbackSystem::RemoveOutdatedStatusFeedbacks()
{
    for (auto& key : _outdated)
    {
        // The map is the only record of the feedback entity, so it must be destroyed before its
        // entry goes.
        EntityManager().DestroyEntity(_feedbacks.At(key).Entity);
        _feedbacks.Remove(key);
    }
    // A key left here would be looked up again in the next update, when its entry is gone.
    _outdated.clear();
}

}
