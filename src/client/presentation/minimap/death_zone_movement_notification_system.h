#pragma once

#include "client/battle/world/client_system_groups.h"
#include "config/forward.h"

namespace Mechanic::Battle::Impl::Shared::Component::DeathZone
{
struct DeathZone;
}

namespace Mechanic::Battle::Impl::Client::System
{

// Announces once in each pause that the zone is about to move. The config outlives the world.
class DeathZoneMovementNotificationSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::PresentationSystemGroup>(); }

    explicit DeathZoneMovementNotificationSystem(const Shared::Configs::DeathZoneConfig& config)
        : _deathZoneConfig(config)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void UpdateDeathZoneAnnouncement(const Shared::Component::DeathZone::DeathZone& zone);

    const Shared::Configs::DeathZoneConfig& _deathZoneConfig;
    bool _deathZoneAnnouncementSent = false;
};

}
