/*
 * Collects what the snapshot tells of the main player's team into one record per identity. Each
 * update takes the main player's team id, writes the records of the players who share it, and then
 * looks up the transform of the view for every record. Records are added but not removed, so a
 * teammate who is missing from the current snapshot keeps his last status.
 */
#include "client/presentation/teams/update_teammate_system.h"

#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "engine/loop/guard.h"
#include "engine/scene/transform.h"

namespace Mechanic::Battle::Impl::Client::System::Teams
{

using namespace Shared::Component::Stats;
using Shared::Component::Identity;
using Shared::Component::Inventory::PlayerClassComponent;
using Shared::Component::Snapshot::TagMainPlayer;
using Shared::Component::Snapshot::TagPlayer;
using Shared::Component::Teams::TeamId;

Vector2 TeammateInfo::GetCurrentPosition() const
{
    // The ground plane is x and z, and the height is dropped: (3, 7, 5) becomes (3, 5).
    return Transform ? Vector2(Transform->Position().x, Transform->Position().z) : Vector2(0);
}

void UpdateTeammateSystem::OnCreate()
{
    _mainPlayer = EntityManager().MakeQuery().All<TagMainPlayer, TeamId>();
    _players = EntityManager()
                   .MakeQuery()
                   .All<TagPlayer, TeamId, Identity, PlayerClassComponent, CanSeeInsideBuildings, HumanPlayerId,
                        VisibilityRadius>();
}

void UpdateTeammateSystem::OnUpdate()
{
    // Without a main player who has a team nothing is written, and the records keep their last
    // state.
    _mainPlayer.ForEach([&](TeamId& own) {
        _players.ForEach([&](Entity data, TeamId& team, Identity& identity) {
            if (team.Id == own.Id)
                Lib::Engine::Guard(this, [&] { UpdateTeammate(data, identity.Value); });
        });
    });
    // After the loops, so that records added in this update get their transform too.
    FindTransforms();
}

void UpdateTeammateSystem::UpdateTeammate(Entity data, std::uint32_t identity)
{
    // The colour comes from this mapping, so a player who isn't in it yet waits for a later
    // update.
    const auto player = _views.PlayerInfoMapping.find(identity);
    if (player == _views.PlayerInfoMapping.end())
        return;

    auto& entities = EntityManager();
    // Class, colour and HumanPlayerId are taken once, when the record is added; what follows is
    // refreshed each time.
    if (!TryGetTeammateInfo(identity))
        _identityToTeammateInfo.Add(identity, {.PlayerClass = entities.Get<PlayerClassComponent>(data).Config(),
                                               .Color = player->second.TeammateColor,
                                               .HumanPlayerId = entities.Get<HumanPlayerId>(data).Id});

    using enum TeammateInfo::TeammateStatus;
    auto& info = *_identityToTeammateInfo.Find(identity);
    info.VisibleBuildingsIds = entities.Get<CanSeeInsideBuildings>(data).VisibleBuildingsIds;
    // The order decides when both tags are present: KnockedDown wins over Dead.
    info.Status = entities.Has<TagKnockedDown>(data) ? KnockedDown : entities.Has<TagDead>(data) ? Dead : Alive;
    // The presence of the component is the flag; its content isn't read.
    info.AttackedByPlayerOrBossRecently = entities.Has<AttackedByPlayerOrBoss>(data);
    info.InsideBushes = entities.Get<VisibilityRadius>(data).InsideBushes;
}

// Also of those whom the server no longer tells of: their pooled views go on to show strangers.
void UpdateTeammateSystem::FindTransforms()
{
    for (auto& [identity, info] : _identityToTeammateInfo)
    {
        auto* view = EntityManager().Find<IdentityProxy>(_views.FindView(identity));
        info.Transform = view ? &view->GetTransform() : nullptr;
    }
}

}
