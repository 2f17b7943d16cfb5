#include "client/presentation/actors/actors_visibility_system.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "client/presentation/teams/update_teammate_system.h"

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Client::Component;
using Shared::Component::Identity;
using Shared::Component::Stats::SeenByHumanPlayers;

static bool IsSeenByTeam(const SeenByHumanPlayers& seen, const Teams::UpdateTeammateSystem& team)
{
    for (auto& [identity, member] : team.IdentityToTeammate())
    {
        const int flag = member.HumanPlayerId;
        if (flag >= 0 && flag < Lib::Struct::FixedBoolArray32::COUNT && seen.IsSeenBy[flag])
            return true;
    }
    return false;
}

void ActorsVisibilitySystem::OnCreate()
{
    RequireSingleton<TagCameraTarget>();
    _serverVisibleEntitiesGroup = MakeQuery()
                                      .All<TagDataFromServer, Identity, SeenByHumanPlayers>()
                                      .None<Shared::Component::Snapshot::TagMainPlayer>();
}

void ActorsVisibilitySystem::OnUpdate()
{
    auto& entities = EntityManager();
    auto setHidden = [&](Entity view, bool isHidden) {
        if (entities.Has<TagHiddenByVisibilitySystem>(view) == isHidden)
            return;
        if (isHidden)
            entities.Add<TagHiddenByVisibilitySystem>(view);
        else
            entities.Remove<TagHiddenByVisibilitySystem>(view);
    };

    const Entity followed = entities.SingletonEntity<TagCameraTarget>();
    setHidden(followed, false);

    _serverVisibleEntitiesGroup.ForEach([&](Identity& identity, SeenByHumanPlayers& seen) {
        const Entity view = FindView(_identityMap, identity.Value);
        if (view != followed && entities.Exists(view))
            setHidden(view, !IsSeenByTeam(seen, _updateTeammateSystem));
    });
}

}
