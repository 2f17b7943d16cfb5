/*
 * Decides in each update which holder of one status type counts for each target, and brings the
 * component on the target in line with it. Waiting holders are enabled first, then FindBestStatus
 * notes one winner per target in _playerToStatus, and UpdateStatus copies the winners' values or
 * takes the status off carriers without one. Whenever a carried status may have changed,
 * TagStatsAreUpdated is removed, which makes the stat systems count again.
 */
#include "battle/stats/status/status_system.h"

#include "battle/abilities/effects/combat_rules.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/lifecycle_components.h"

#include <cstring>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Subject;
using Component::Effect::EffectComponent;
using Component::Effect::EffectReferenceComponent;
using Component::Lifecycle::TimelineComponent;
using Component::Stats::TagAlive;
using Component::Stats::TagStatsAreUpdated;

void AStatusSystem::OnCreate()
{
    _playerToStatus.Reserve(10);
    _statusHolderGroup = MakeQuery().All<Subject, EffectReferenceComponent>().All({_type.Holder});
    _disabledStatusHolders = MakeQuery().All<Subject, EffectReferenceComponent, ECS::Disabled>().All({_type.Holder});
    // TagAlive keeps the dead out of UpdateStatus, which would otherwise take their status away.
    _playerWithStatusGroup = MakeQuery().All<TagAlive>().All({_type.Status});
}

void AStatusSystem::OnUpdate()
{
    // The map points into holders, and those pointers are good for one update only.
    _playerToStatus.Clear();
    TriggerStatusActivate();
    FindBestStatus();
    UpdateStatus();
}

// Comes before FindBestStatus so that a holder enabled here can compete in the same update.
void AStatusSystem::TriggerStatusActivate()
{
    auto& entities = EntityManager();
    _disabledStatusHolders.ForEach([&](Entity holder, Subject& subject, EffectReferenceComponent& reference) {
        // Only negative holders are disabled by FindBestStatus, so only those are enabled again,
        // once the target is neither immune nor dodging.
        if (!IsTargetDodged(reference.Effect, subject.Entity) && IsNegative(holder) &&
            !IsImmuneToStatuses(entities, subject.Entity))
            entities.Remove<ECS::Disabled>(holder);
    });
}

void AStatusSystem::FindBestStatus()
{
    auto& entities = EntityManager();
    _statusHolderGroup.ForEach([&](Entity holder, Subject& subject, EffectReferenceComponent& reference) {
        auto target = subject.Entity;
        // The holder is left alone and merely doesn't compete. A living target that carries the
        // status from before loses it in UpdateStatus if no other holder wins.
        if (!entities.IsAlive(target) || IsTargetDodged(reference.Effect, target))
            return;

        auto isNegative = IsNegative(holder);
        if (isNegative && IsImmuneToStatuses(entities, target))
        {
            // A paused timeline means that the holder's time hasn't begun, so it may wait. One
            // that runs, or has no timeline, is destroyed after the update.
            auto* timeline = entities.Find<TimelineComponent>(holder);
            if (timeline && timeline->IsPaused)
                entities.Add<ECS::Disabled>(holder);
            else
                PostUpdateCommands().DestroyEntity(holder);
            return;
        }

        // The first holder that the query yields wins, and later ones are passed over without
        // being changed.
        if (_playerToStatus.Contains(target))
            return;
        // The holder begins with its status, so this pointer serves for both.
        auto* status = entities.Get(holder, _type.Holder);
        _playerToStatus.Add(target, status);
        // UpdateStatus refreshes a status that is already there. A holder that takes over from
        // another therefore isn't a new attack.
        if (entities.Has(target, _type.Status))
            return;

        PostUpdateCommands().Add(target, _type.Status, status);
        entities.Remove<TagStatsAreUpdated>(target);
        auto* effect = entities.Find<EffectComponent>(reference.Effect);
        if (effect && isNegative)
            HandleActorAttacked(entities, *effect, target);
    });
}

void AStatusSystem::UpdateStatus()
{
    auto& entities = EntityManager();
    _playerWithStatusGroup.ForEach([&](Entity carrier, TagAlive&) {
        // Copied in every update, because the winner may be another holder than last time. The
        // size is that of the status alone, which leaves out the holder's flag behind it.
        if (auto* status = _playerToStatus.Find(carrier))
            std::memcpy(entities.Get(carrier, _type.Status), *status, static_cast<std::size_t>(_type.Status.Size()));
        else
            PostUpdateCommands().Remove(carrier, _type.Status);
        // Needed after a removal as well, or the stat would keep the lost bonus.
        entities.Remove<TagStatsAreUpdated>(carrier);
    });
}

bool AStatusSystem::IsTargetDodged(Entity effect, Entity target)
{
    // An effect that is gone or has no EffectComponent has no known caster, so nothing is dodged.
    auto* component = EntityManager().Find<EffectComponent>(effect);
    return component && ShouldDodge(EntityManager(), component->Caster, target);
}

bool AStatusSystem::IsNegative(Entity holder) { return _type.IsNegative(EntityManager().Get(holder, _type.Holder)); }

}
