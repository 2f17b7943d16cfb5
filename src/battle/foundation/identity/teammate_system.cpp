/*
 * Records the team of each player once, in both directions, and answers who belongs to a team from
 * these records.
 */
#include "battle/foundation/identity/teammate_system.h"

#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/replication/snapshot_components.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Teams::TeamId;

void TeammateSystem::OnCreate()
{
    _players = MakeQuery().All<Component::Snapshot::TagPlayer, TeamId, Component::Stats::HumanPlayerId>();
}

void TeammateSystem::OnUpdate()
{
    _players.ForEach([&](Entity player, TeamId& team) {
        if (_playerToTeam.Contains(player))
            return;
        _playerToTeam.Add(player, team.Id);
        // Growing the vector may move it, so a span from GetTeammates mustn't be kept past the
        // next update.
        _teams.GetOrAdd(team.Id).push_back(player);
    });
}

std::span<const Entity> TeammateSystem::GetTeammates(Entity origin)
{
    // The recorded team goes before the current TeamId, which may have changed since. Whoever has
    // no record is looked up by TeamId and isn't in the list returned.
    if (auto* teamId = _playerToTeam.Find(origin))
        return GetTeammates(*teamId);
    if (auto* team = EntityManager().Find<TeamId>(origin))
        return GetTeammates(team->Id);
    return {};
}

std::span<const Entity> TeammateSystem::GetTeammates(std::int32_t teamId) const
{
    auto* team = _teams.Find(teamId);
    return team ? std::span<const Entity>(*team) : std::span<const Entity>();
}

}
