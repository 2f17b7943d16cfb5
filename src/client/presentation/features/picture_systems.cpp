/*
 * Passes the battle's state to two screen effects once a frame. One system hands on the death
 * zone's circle, the other turns the health of the player whom the camera follows into a strength
 * between 0 and 1. When the zone, the camera's target or the feature is absent, they go on from
 * the values they last had.
 */
#include "client/presentation/features/picture_systems.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "client/battle/identities/identity_proxy.h"
#include "client/presentation/features/death_zone_render_feature.h"
#include "client/presentation/features/vignette_and_damage_render_feature.h"
#include "engine_support/rendering/renderer_features.h"

namespace Mechanic::Battle::Impl::Client::System
{

using App::Client::Battle::Graphics::DeathZoneRenderFeature;
using App::Client::Battle::Graphics::VignetteAndDamage::VignetteAndDamageRenderFeature;
using Lib::Engine::StagedRendererFeatureProvider;
using Shared::Component::Identity;
using Shared::Component::Stats::Health;
using Shared::Component::Stats::HealthMax;

void UpdateDeathZoneSystem::ProfiledUpdate()
{
    if (auto* zone = EntityManager().FindSingleton<Shared::Component::DeathZone::DeathZone>())
    {
        _centre = zone->CurrentPosition;
        _radius = zone->CurrentRadius;
    }
    if (auto feature = StagedRendererFeatureProvider::GetFromPipeline<DeathZoneRenderFeature>())
    {
        feature->Settings.CirclePosition = _centre;
        // Before the first zone the radius is so large that the feature finds no corner outside
        // and queues nothing.
        feature->Settings.CircleRadius = _radius.value_or(DeathZoneRenderFeature::NoZone);
    }
}

void UpdateDamagePostEffectSystem::OnCreate()
{
    _players =
        MakeQuery()
            .All<Shared::Component::Snapshot::TagPlayer, Component::TagDataFromServer, Identity, Health, HealthMax>();
}

void UpdateDamagePostEffectSystem::ProfiledUpdate()
{
    ReadHealth();
    // The share of the fade that this frame covers: 0.02 of 0.5 is 0.04, so 25 such frames for the
    // whole way. A duration of 0 or less switches at once and avoids the division.
    const float step = _fadeDuration > 0 ? Time().Delta / _fadeDuration : 1;
    _power = std::clamp(_power + (_isLow ? step : -step), 0.f, 1.f);
    if (auto feature = StagedRendererFeatureProvider::GetFromPipeline<VignetteAndDamageRenderFeature>())
        feature->SetDamagePower(_power);
}

void UpdateDamagePostEffectSystem::ReadHealth()
{
    auto& entities = EntityManager();
    // _isLow keeps its last value here, so a fade that has begun runs on to its end.
    if (!entities.HasSingleton<Component::TagCameraTarget>())
        return;
    // Health is read from the player whose identity equals the target's proxy. Without a proxy no
    // player matches, and _isLow stays as it was.
    auto* target = entities.Find<IdentityProxy>(entities.SingletonEntity<Component::TagCameraTarget>());
    _players.ForEach([&](Identity& identity, Health& health, HealthMax& most) {
        // A share exactly at the threshold is not low, and neither is a player whose maximum is 0,
        // which also avoids dividing by it.
        if (target && identity.Value == target->Value)
            _isLow = most.Value > 0 && float(health.Value) / float(most.Value) < _lowHpThreshold;
    });
}

}
