#include "battle/match/zone/death_zone_systems.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/factory/create_death_zone.h"
#include "battle/foundation/factory/create_timer.h"
#include "battle/foundation/lifetime/timer.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "config/app_settings/developer_preferences.h"
#include "config/scenarios/death_zone_config.h"
#include "config/scenarios/scenario_config.h"
#include "core/math/vector_extension.h"
#include "engine/base/random.h"
#include "engine/ecs/archetype.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::DeathZone;
using Component::Timer::TagTimerOver;
using Lib::Engine::Mathematics::VectorExtension;
using Phase = Component::Timer::Timer;

static constexpr int NEXT_STAGE_POSITION_MAX_ITERATION = 100;

void DeathZonePauseTimerTriggerSystem::OnCreate()
{
    _finishedPauses = MakeQuery().All<Phase, TagTimerDeathZonePause, TagTimerOver>();
}

void DeathZonePauseTimerTriggerSystem::OnUpdate()
{
    _finishedPauses.ForEach([&](Phase& pause) {
        auto zone = EntityManager().Get<DeathZone>(pause.TimeWaiter);
        zone.IsChanging = true;
        zone.CurrentTimerTimeLeft = _config.GetDeathZoneStage(zone.CurrentIteration).ChangeTime;
        PostUpdateCommands().Set(pause.TimeWaiter, zone);
        CreateTimer(PostUpdateCommands(), ECS::Archetype::Of<Phase, TagTimerDeathZoneChange>(),
                    zone.CurrentTimerTimeLeft, pause.TimeWaiter);
    });
}

DeathZone UpdateDeathZoneSystem::GetDeathZone() { return EntityManager().GetSingleton<DeathZone>(); }

void UpdateDeathZoneSystem::OnCreate()
{
    RequireSingleton<DeathZone>();
    _runningChanges = MakeQuery().All<Phase, TagTimerDeathZoneChange>().None<TagTimerOver>();
    _phases = MakeQuery().All<Phase>().Any<TagTimerDeathZonePause, TagTimerDeathZoneChange>().None<TagTimerOver>();
}

void UpdateDeathZoneSystem::OnUpdate()
{
    if (App::Settings::DeveloperPreferences::PauseDeathZone)
        return;

    _runningChanges.ForEach([&](Phase& change) {
        // a timer's last step goes beyond its duration, which may be 0
        float t = change.CurrentTime < change.Duration ? change.CurrentTime / change.Duration : 1;

        auto& zone = EntityManager().Get<DeathZone>(change.TimeWaiter);
        float nextRadius = _config.GetDeathZoneStage(zone.CurrentIteration + 1).Radius;
        zone.CurrentRadius = zone.LastRadius + t * (nextRadius - zone.LastRadius);
        zone.CurrentPosition = zone.LastPosition + t * (zone.NextPosition - zone.LastPosition);
    });

    _phases.ForEach([&](Phase& phase) {
        EntityManager().Get<DeathZone>(phase.TimeWaiter).CurrentTimerTimeLeft = phase.Duration - phase.CurrentTime;
    });
}

void DeathZoneChangeTimerTriggerSystem::OnCreate()
{
    _finishedChanges = MakeQuery().All<Phase, TagTimerDeathZoneChange, TagTimerOver>();
    SpawnDeathZone();
}

void DeathZoneChangeTimerTriggerSystem::OnUpdate()
{
    _finishedChanges.ForEach([&](Phase& change) {
        auto zone = EntityManager().Get<DeathZone>(change.TimeWaiter);
        auto reached = zone.CurrentIteration + 1;
        zone.EffectId = ResourceId<Configs::EffectConfig>::GetId(GetEffectForStage(reached));

        if (_config.IsThereStage(reached + 1))
        {
            zone.CurrentIteration = reached;
            zone.LastRadius = zone.CurrentRadius;
            zone.NextRadius = _config.GetDeathZoneStage(reached + 1).Radius;
            zone.LastPosition = zone.CurrentPosition;
            zone.NextPosition = GetDeathZonePositionForIteration(reached + 1, zone.CurrentPosition);
            zone.IsChanging = false;
            StartPauseTimer(change.TimeWaiter, zone);
        }
        PostUpdateCommands().Set(change.TimeWaiter, zone);
    });
}

void DeathZoneChangeTimerTriggerSystem::SpawnDeathZone()
{
    auto center = GetDeathZonePositionForIteration(0, Configs::DeathZoneConfig::GetDeathZoneFirstStageCenter());
    auto nextCenter = GetDeathZonePositionForIteration(1, center);
    auto zone = CreateDeathZone(EntityManager(), 0, GetEffectForStage(0), center, nextCenter,
                                _config.GetDeathZoneStage(0).Radius, _config.GetDeathZoneStage(1).Radius);
    StartPauseTimer(zone, EntityManager().Get<DeathZone>(zone));
}

Vector2 DeathZoneChangeTimerTriggerSystem::GetDeathZonePositionForIteration(std::int32_t iteration,
                                                                            Vector2 lastPosition) const
{
    if (iteration == 0 && _scenario.LockDeathZoneStartPosition)
        return _scenario.DeathZoneStartPosition;

    auto& stage = _config.GetDeathZoneStage(iteration);
    float shift = stage.ShiftFactor * stage.RadiusChange;
    if (VectorExtension::IsApproximatelyZero(shift))
        return lastPosition;

    // the last fight must take place where fighters can stand
    for (int i = 0; i < NEXT_STAGE_POSITION_MAX_ITERATION; ++i)
    {
        auto position = lastPosition + shift * Lib::Engine::Random::InsideUnitCircle();
        if (_ground.IsTraversable(position))
            return position;
    }
    return lastPosition;
}

const Configs::EffectConfig* DeathZoneChangeTimerTriggerSystem::GetEffectForStage(std::int32_t iteration) const
{
    auto* replacement = _scenario.DeathZoneEffectOverrides().Find(iteration);
    return replacement ? *replacement : _config.GetDeathZoneStage(iteration).GetEffectConfig();
}

// Players are told of the zone before the timer's first step, and shall not take the pause for over.
void DeathZoneChangeTimerTriggerSystem::StartPauseTimer(Entity entity, DeathZone& zone)
{
    const float time = _config.GetDeathZoneStage(zone.CurrentIteration).PauseTime;
    zone.CurrentTimerTimeLeft = time;
    CreateTimer(EntityManager(), ECS::Archetype::Of<Phase, TagTimerDeathZonePause>(), time, entity);
}

}
