#include "client/presentation/teams/relations.h"

#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Shared::Component;

std::optional<MainPlayerInfo> TryGetMainPlayerInfoForRelations(ECS::EntityManager& entities)
{
    if (!entities.HasSingleton<Snapshot::TagMainPlayer>())
        return std::nullopt;

    const Entity player = entities.SingletonEntity<Snapshot::TagMainPlayer>();
    MainPlayerInfo info;
    if (auto* team = entities.Find<Teams::TeamId>(player))
        info.TeamId = team->Id;
    if (auto* identity = entities.Find<Identity>(player))
        info.Identity = identity->Value;
    return info;
}

CaptureStateEnum GetCapturedState(bool isCaptured, const Mob::CaptureProgressComponent& capture, MainPlayerInfo player)
{
    if (!isCaptured)
        return CaptureStateEnum::NotCaptured;
    if (player.Identity != 0 && player.Identity == capture.SourceIdentity)
        return CaptureStateEnum::CapturedPlayer;
    return capture.SourceTeamId == player.TeamId ? CaptureStateEnum::CapturedTeamMate : CaptureStateEnum::CapturedFoe;
}

}
