/*
 * Picks what one player gets in one tick by distance, team and hiding, and feeds it to the packet
 * generator. Gather takes his own fighter first, then the radius searches, then the death zones,
 * the events and the static data. What a radius search finds has passed the filter given to it, if
 * there is one, and must then pass IsEntityVisible. Identities are noted along the way, so that
 * the sender can compare them with the previous tick. Events are not noted, and their importance
 * decides how they travel.
 */
#include "battle/foundation/replication/snapshot.h"

#include "battle/abilities/effects/combat_rules.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/events/health_changed_event.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/teammate_system.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/entity_manager_extensions.h"
#include "battle/match/spoilers/spoiler_components.h"
#include "config/abilities/ability_config.h"
#include "config/game_config/game_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/base/checked.h"
#include "engine/loop/clock.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;
using Component::Motion::Status::InvisibilityStatus;
using Component::Space::TransformComponent;

// The centre is copied here, so `spectated` must have a TransformComponent by now, and moves after
// this don't count.
Snapshot::Snapshot(SnapshotSources& sources, Entity consumer, Entity spectated, std::vector<std::uint32_t>& identities)
    : _sources(sources),
      _entities(sources.Entities),
      _consumerEntity(consumer),
      _snapshotCenter(_entities.Get<TransformComponent>(spectated).Position),
      _addedIdentities(identities)
{}

// Where groups overlap, the richer selection has to come first. A capture target also matches
// Monsters, whose selection drops AttackRadius, so its own group is searched before. Likewise a
// fighter close by is added with the Players selection before the minimap steps find him again
// with their short list of components.
void Snapshot::Gather()
{
    auto& groups = _sources.Queries;
    auto& selections = _sources.Selections;
    auto& radii = _sources.Radii;
    auto centre = _snapshotCenter;

    auto otherActors = [this](Entity entity) { return FilterOtherActors(entity); };
    auto teammates = [this](Entity entity) { return FilterOnlyPlayerTeammates(entity); };
    auto reachable = [this](Entity entity) { return IsFeedbackReachable(entity); };
    auto visibleStatus = [this](Entity entity) { return IsStatusFeedbackVisible(entity); };
    auto visibleSpoiler = [this](Entity entity) { return IsSpoilerVisible(entity); };

    // Added whole and without a search, since otherActors and teammates both turn him away.
    AddEntityWithEverySnapshotPacket(_consumerEntity);

    AddGroupToSnapshotByRadius(groups.CaptureTargets, centre, radii.Big, otherActors, &selections.CaptureTarget);
    AddGroupToSnapshotByRadius(groups.Monsters, centre, radii.Small, otherActors, &selections.LootAndMobs);
    AddGroupToSnapshotByRadius(groups.Loot, centre, radii.Small, otherActors, &selections.LootAndMobs);
    AddGroupToSnapshotByRadius(groups.Players, centre, radii.Small, otherActors, &selections.Players);
    AddGroupToSnapshotByRadius(groups.Spoilers, centre, radii.Spoiler, visibleSpoiler, nullptr);
    AddGroupToSnapshotByRadius(groups.LoopingFeedback, centre, radii.LoopingFeedback, {}, nullptr);
    AddGroupToSnapshotByRadius(groups.OneShotFeedback, centre, radii.Big, reachable, nullptr);
    AddGroupToSnapshotByRadius(groups.StatusFeedback, centre, radii.Small, visibleStatus, nullptr);
    AddGroupToSnapshotByRadius(groups.Portals, centre, radii.Big, {}, nullptr);
    AddGroupToSnapshotByRadius(groups.AudioEffects, centre, radii.Small, {}, nullptr);
    // Reaches teammates beyond the small radius, and also invisible ones, whom the Players query
    // leaves out.
    AddGroupToSnapshotByRadius(groups.Team, centre, radii.Max, teammates, &selections.Players);
    // Actors around each teammate are added too, however far he is from the centre.
    for (auto teammate : _sources.Teams.GetTeammates(_consumerEntity))
        if (auto* transform = _entities.Find<TransformComponent>(teammate))
            AddGroupToSnapshotByRadius(groups.MinimapActors, transform->Position, radii.Big, otherActors,
                                       &selections.MinimapActor);
    AddGroupToSnapshotByRadius(groups.AlwaysVisibleMinimapActors, centre, radii.Max, otherActors,
                               &selections.MinimapActor);

    // There is no distance test here: the zones, like the static data below, go to the player
    // wherever he is.
    groups.DeathZones.ForEach([&](Entity zone) { AddEntityWithEverySnapshotPacket(zone); });
    AddAllEvents();
    AddEntityWithEverySnapshotPacket(_entities.SingletonEntity<TagServerStaticData>());
}

void Snapshot::AddEntityWithEverySnapshotPacket(Entity entity)
{
    AddIdentity(entity);
    _sources.Packets.AddEntityWithEverySnapshotPacket(entity);
}

void Snapshot::AddGroupToSnapshotByRadius(const ECS::Query& group, Vector2 centre, float radius,
                                          EntityFilterTest filter, const Selection* selection)
{
    // One buffer serves all searches, and each search clears it. Nothing in the loop below may
    // start another one, or the list would change under it.
    auto& found = _sources.Found;
    found.clear();
    _sources.Buckets.FindInRadius(group, centre, radius, found, filter);

    for (auto entity : found)
    {
        // The filter of the search depends on the group, while this test holds for all groups
        // alike.
        if (!IsEntityVisible(entity))
            continue;
        AddIdentity(entity);
        if (selection)
            _sources.Packets.AddEntity(entity, *selection);
        else
            _sources.Packets.AddEntity(entity);
    }
}

// An entity without Identity can still be sent, but AddDestroyEvents has no number by which to
// take it back.
void Snapshot::AddIdentity(Entity entity)
{
    if (auto* identity = _entities.Find<Component::Identity>(entity))
        _addedIdentities.push_back(identity->Value);
}

// The three queries don't overlap: an event with both a position and a subject counts as
// positioned only. So none is added twice.
void Snapshot::AddAllEvents()
{
    auto& groups = _sources.Queries;
    groups.EventsForAll.ForEach([&](Entity event) { AddEvents(event); });
    groups.PositionedEvents.ForEach([&](Entity event) { AddPositionedEvent(event); });
    groups.PersonalEvents.ForEach([&](Entity event) { AddPersonalEvent(event); });
}

void Snapshot::AddPositionedEvent(Entity event)
{
    using namespace Events::Impl::Server;
    auto* importance = _entities.Find<EventImportance>(event);
    // Important events get the small radius, just like those that have no EventImportance.
    bool isReliable = importance && importance->Importance == EventClientImportance::Reliable;
    auto radius = isReliable ? _sources.Radii.Big : _sources.Radii.Small;
    if (glm::distance(_entities.Get<Events::EventPosition>(event).Position, _snapshotCenter) > radius)
        return;

    // All players share the event, so what it is to this one replaces what it was to the one before.
    if (auto* change = _entities.Find<Events::Payload::HealthChangedEvent>(event))
    {
        // Exactly one of the three marks ends up true. His own fighter as target gives self, an
        // enemy gives enemy, and anybody else gives friend.
        bool isSelf = change->TargetEntity == _consumerEntity;
        bool isEnemy = !isSelf && IsEnemy(_entities, change->TargetEntity, _consumerEntity);
        change->SetSelf(isSelf);
        change->SetEnemy(isEnemy);
        change->SetFriend(!isSelf && !isEnemy);
    }
    if (auto* status = _entities.Find<Events::Payload::StatusAppliedEvent>(event))
        status->IsSelf = status->TargetEntity == _consumerEntity;

    // it would give away where somebody hides
    if (auto* subject = _entities.Find<Events::EventSubject>(event); subject && subject->Entity != _consumerEntity)
        if (_entities.Has<InvisibilityStatus>(subject->Entity) || _entities.Has<InAstralWorld>(subject->Entity))
            return;

    AddEvents(event);
}

void Snapshot::AddPersonalEvent(Entity event)
{
    if (_entities.Get<Events::EventSubject>(event).Entity == _consumerEntity)
        AddEvents(event);
}

// An event without EventImportance travels like a plain entity of the snapshot.
void Snapshot::AddEvents(Entity event)
{
    using namespace Events::Impl::Server;
    auto* importance = _entities.Find<EventImportance>(event);
    switch (importance ? importance->Importance : EventClientImportance::NotImportant)
    {
    case EventClientImportance::Reliable:
        return _sources.Packets.AddReliableEvent(event);
    case EventClientImportance::Important:
        return _sources.Packets.AddImportantEvent(event);
    case EventClientImportance::NotImportant:
        return _sources.Packets.AddEntity(event);
    }
}

// A player in the real world doesn't get an enemy who is in the astral world, unless that one is
// already leaving it. A teammate there is still sent, and a player who is not in the real world
// himself gets both.
bool Snapshot::FilterOtherActors(Entity entity) const
{
    if (entity == _consumerEntity)
        return false;
    return !IsInAstralWhenConsumerInReal(entity) || IsInTheSameTeam(entity);
}

bool Snapshot::FilterOnlyPlayerTeammates(Entity entity) const
{
    return entity != _consumerEntity && IsInTheSameTeam(entity);
}

// whether the player could still come to see it before it ends
bool Snapshot::IsFeedbackReachable(Entity entity) const
{
    // Without a timer the remaining way can't be worked out, and the feedback is not sent.
    auto* timer = _entities.Find<Component::Lifecycle::DeactivationTimer>(entity);
    if (!timer)
        return false;

    auto maxSpeed = Configs::GameConfigProvider::Instance().GetGameConfig().PlayerConfig.Stats.MaxValues.Speed;
    // This is how far a player at top speed gets before the feedback ends: a step of 0.05, 40
    // remaining frames and a speed of 6 give 12. Gather searches within the big radius only, so a
    // long timer can't extend the reach beyond that.
    auto way = float(Lib::Engine::Clock::FixedStep()) * float(timer->RemainingFrames) * maxSpeed;
    return glm::distance(_entities.Get<TransformComponent>(entity).Position, _snapshotCenter) <
           _sources.Radii.Small + way + InterestRadii::MAX_FEEDBACK_AREA_RADIUS;
}

// The feedback of an invisible fighter goes to himself only, and his teammates are no exception.
// Feedback without a subject goes to everybody in range.
bool Snapshot::IsStatusFeedbackVisible(Entity entity) const
{
    auto* subject = _entities.Find<Component::Subject>(entity);
    return !subject || subject->Entity == _consumerEntity || !_entities.Has<InvisibilityStatus>(subject->Entity);
}

bool Snapshot::IsSpoilerVisible(Entity entity) const
{
    auto* spoiler = _entities.Find<Component::Casting::SpoilerComponent>(entity);
    if (!spoiler)
        return false;
    // Something is withheld only during attack preparation and without the bot tag. Even then it
    // is a single case: the player's own spoiler of an ability with InteractiveCasting.
    if (_sources.ArePlayersTaggedAsBots || !_sources.IsInAttackPreparation)
        return true;

    // his client draws his own while he aims
    return spoiler->Owner != _consumerEntity || !Lib::Engine::Deref(spoiler->Ability().Resource()).InteractiveCasting;
}

bool Snapshot::IsEntityVisible(Entity entity) const
{
    // Checked first, so an entity that has both components follows this rule alone. The named
    // fighter and his team don't get it.
    if (auto* enemiesOf = _entities.Find<Component::Snapshot::VisibleToEnemiesOf>(entity))
        return enemiesOf->Value != _consumerEntity && !IsInTheSameTeam(enemiesOf->Value);

    auto* visibleBy = _entities.Find<Component::Snapshot::VisibleByComponent>(entity);
    return !visibleBy || visibleBy->Value == _consumerEntity || IsInTheSameTeam(entity);
}

// Whoever IsEnemies does not report as an enemy counts as the same team here.
bool Snapshot::IsInTheSameTeam(Entity entity) const { return !ECS::IsEnemies(_entities, _consumerEntity, entity); }

bool Snapshot::IsInAstralWhenConsumerInReal(Entity entity) const
{
    // Someone who is on his way out has both astral components, and counts as visible again.
    return _entities.Has<InAstralWorld>(entity) && !_entities.Has<ExitingAstralWorld>(entity) &&
           _entities.Has<InRealWorld>(_consumerEntity);
}

}
