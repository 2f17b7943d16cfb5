#include "battle/match/statistics/statistics_systems.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/deaths/killer.h"
#include "battle/match/loot/loot_spawn_system.h"
#include "engine/base/checked.h"
#include "engine/base/error.h"
#include "engine/ecs/world.h"

#include <string_view>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;
using namespace Events::Payload;
using Component::Identity;
using Component::Space::TransformComponent;
using Events::EventSubject;
using Server::CaptureReason;
using Server::CaptureSubType;
using Server::IBattleStatisticsEmitter;

// empty for who stands in the open, or is no fighter
static std::string_view HidingPlaceOf(const ECS::EntityManager& entities, Entity actor)
{
    if (!entities.Has<TagWinnablePlayer>(actor))
        return {};
    if (auto* buildings = entities.Find<LocatedInsideBuildings>(actor);
        buildings && !buildings->Value.AllElementsAreZero())
        return IBattleStatisticsEmitter::Building;
    if (auto* visibility = entities.Find<VisibilityRadius>(actor); visibility && visibility->InsideBushes)
        return IBattleStatisticsEmitter::Bushes;
    return {};
}

static CaptureReason ReasonOf(ReleaseFromCaptivityEvent::ReasonEnum srcReason)
{
    using enum ReleaseFromCaptivityEvent::ReasonEnum;
    switch (srcReason)
    {
    case TargetDeath:
        return CaptureReason::TargetDeath;
    case SourceDeath:
        return CaptureReason::SourceDeath;
    case SourceLeftHoldRadius:
        return CaptureReason::SourceLeftHoldRadius;
    }
    throw Lib::Engine::OutOfRangeError("A capture has ended for an unknown reason.", "srcReason");
}

// A fighter whom nobody has touched may have fallen to the zone.
static Entity FindKiller(ECS::EntityManager& entities, Entity victim, Vector2 place)
{
    using Component::DeathZone::DeathZone;

    auto killer = GetKillerEntity(entities, victim);
    if (killer != Entity::Null || !entities.Has<Component::Snapshot::TagPlayer>(victim))
        return killer;
    auto* zone = entities.FindSingleton<DeathZone>();
    return zone && zone->Contains(place) ? entities.SingletonEntity<DeathZone>() : Entity::Null;
}

void AStatisticsSystem::OnCreate() { _lootSpawnSystem = &Lib::Engine::Deref(World().FindSystem<LootSpawnSystem>()); }

void AStatisticsSystem::ReportFall(Entity actor, FallReport report)
{
    auto& entities = EntityManager();
    auto* identity = entities.Find<Identity>(actor);
    auto* transform = entities.Find<TransformComponent>(actor);
    if (!identity || !transform)
        return;

    auto* last = entities.Find<LastActingOnMe>(actor);
    auto hidingPlace = HidingPlaceOf(entities, actor);
    (_statistics.*report)(transform->Position, _data.GetActorInfo(actor), _lootSpawnSystem->GetLootByOrigin(*identity),
                          _data.GetActorInfo(FindKiller(entities, actor, transform->Position)),
                          last ? last->Effect.Resource() : nullptr, !hidingPlace.empty(), hidingPlace);
}

void StatisticsEventSystem::OnCreate()
{
    AStatisticsSystem::OnCreate();
    _deaths = MakeQuery().All<DeathEvent>();
    _captures = MakeQuery().All<CaptureEvent, EventSubject>();
    _releases = MakeQuery().All<ReleaseFromCaptivityEvent, EventSubject>();
    _aborts = MakeQuery().All<AbortCaptureEvent, EventSubject>();
    _contests = MakeQuery().All<ContestCaptureEvent, EventSubject>();
}

void StatisticsEventSystem::OnUpdate()
{
    _deaths.ForEach([&](DeathEvent& death) { ReportFall(death.Subject, &IBattleStatisticsEmitter::ActorDied); });

    _captures.ForEach([&](CaptureEvent& event, EventSubject& target) {
        ReportCapture(CaptureSubType::Captured, CaptureReason::Captured, event.Duration, target.Entity,
                      event.SourceEntity);
    });
    _releases.ForEach([&](ReleaseFromCaptivityEvent& event, EventSubject& target) {
        ReportCapture(CaptureSubType::Released, ReasonOf(event.Reason), 0, target.Entity, event.SourceEntity);
    });
    _aborts.ForEach([&](AbortCaptureEvent& event, EventSubject& target) {
        ReportCapture(CaptureSubType::FailedCapture, ReasonOf(event.Reason), event.Duration, target.Entity,
                      event.SourceEntity);
    });
    _contests.ForEach([&](ContestCaptureEvent& event, EventSubject& target) {
        ReportCapture(CaptureSubType::Contested, CaptureReason::Contested, 0, target.Entity, event.SourceEntity);
    });
}

void StatisticsEventSystem::ReportCapture(CaptureSubType subType, CaptureReason reason, float duration, Entity target,
                                          Entity source)
{
    if (auto* transform = EntityManager().Find<TransformComponent>(target))
        _statistics.ActorCaptureChanged(subType, reason, transform->Position, duration, _data.GetActorInfo(target),
                                        _data.GetActorInfo(source));
}

void KnockDownStatisticsSystem::OnCreate()
{
    using Component::Snapshot::TagBattleWin;
    using Component::Snapshot::TagPlayer;

    AStatisticsSystem::OnCreate();
    _justFallen = MakeQuery().All<TagPlayer, KnockedDownEvent>().None<TagBattleWin>();
    _finishedAttempts =
        MakeQuery().All<TagPlayer, RaiseAttemptFinishedEvent, Identity, TransformComponent>().None<TagBattleWin>();
}

void KnockDownStatisticsSystem::OnUpdate()
{
    _justFallen.ForEach([&](Entity fighter) { ReportFall(fighter, &IBattleStatisticsEmitter::ActorKnockedDown); });

    _finishedAttempts.ForEach([&](Entity fighter, RaiseAttemptFinishedEvent& attempt, TransformComponent& transform) {
        _statistics.RaiseAttemptFinished(transform.Position, _data.GetActorInfo(fighter),
                                         _data.GetActorInfo(attempt.Raiser), attempt.Successful, attempt.Duration);
    });
}

}
