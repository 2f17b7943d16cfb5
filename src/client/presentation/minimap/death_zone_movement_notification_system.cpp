#include "client/presentation/minimap/death_zone_movement_notification_system.h"

#include "battle/foundation/components/death_zone_components.h"
#include "client/battle/facade/feed_messages.h"
#include "config/scenarios/death_zone_config.h"
#include "core/bus/message_pub_sub.h"

namespace Mechanic::Battle::Impl::Client::System
{

using Shared::Component::DeathZone::DeathZone;
using Shared::Configs::DeathZoneConfig;

// The stage's number isn't sent, but both circles of a pause are: its own and the next one's.
static std::int32_t StageOfPause(const DeathZoneConfig& config, const DeathZone& zone)
{
    // radii are sent in hundredths
    auto isRadiusOf = [&](std::int32_t stage, float radius) {
        return std::abs(config.GetDeathZoneStage(stage).Radius - radius) < 0.02f;
    };
    for (std::int32_t stage = 0; config.IsThereStage(stage + 1); ++stage)
        if (isRadiusOf(stage, zone.CurrentRadius) && isRadiusOf(stage + 1, zone.NextRadius))
            return stage;
    return zone.CurrentIteration;
}

void DeathZoneMovementNotificationSystem::OnCreate() { RequireSingleton<DeathZone>(); }

void DeathZoneMovementNotificationSystem::OnUpdate()
{
    UpdateDeathZoneAnnouncement(EntityManager().GetSingleton<DeathZone>());
}

void DeathZoneMovementNotificationSystem::UpdateDeathZoneAnnouncement(const DeathZone& zone)
{
    if (zone.IsChanging)
    {
        _deathZoneAnnouncementSent = false;
        return;
    }
    if (_deathZoneAnnouncementSent)
        return;

    const auto& stage = _deathZoneConfig.GetDeathZoneStage(StageOfPause(_deathZoneConfig, zone));
    if (zone.CurrentTimerTimeLeft > stage.ChangeAnnouncementTime)
        return;

    _deathZoneAnnouncementSent = true;
    Lib::Basis::MessagePubSub::Instance().Publish<App::Client::Battle::DeathZoneMovementMessage>({});
}

}
