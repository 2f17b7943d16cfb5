/*
 * Keeps two maps in step, from team id to members and from player to team id. The constructor
 * enters the humans under the ids they bring; bots join either a given team or the one that
 * FindTeamForBot picks. Each entry goes through Join, so both maps change together.
 */
#include "server/world/team_id_provider.h"

#include "battle/foundation/factory/inventory_helper.h"
#include "config/classes/player_class_config.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Server::Teams
{

using App::Settings::Resource::TeammateColor;
using Shared::Configs::PlayerClassConfig;

TeamIdProvider::TeamIdProvider(const Lib::Engine::Map<Guid, Model::PlayerBattleParams>& players, std::int32_t teamSize)
    : _teamSize(teamSize)
{
    for (auto& [player, parameters] : players)
        RegisterHuman(player, parameters);
}

void TeamIdProvider::RegisterHuman(const Guid& player, const Model::PlayerBattleParams& parameters)
{
    auto& playerClass = Shared::InventoryHelper::GetPlayerClassConfigByMetaData(parameters.Equipment);
    Join(parameters.TeamId, {player, true, parameters.Profile.Name, playerClass.MetaUid});
}

void TeamIdProvider::RegisterBot(const Guid& player, std::string botName, const PlayerClassConfig& classConfig)
{
    RegisterBot(player, std::move(botName), classConfig, FindTeamForBot());
}

void TeamIdProvider::RegisterBot(const Guid& player, std::string botName, const PlayerClassConfig& classConfig,
                                 std::int32_t teamId)
{
    Join(teamId, {player, false, std::move(botName), classConfig.MetaUid});
}

std::int32_t TeamIdProvider::FindTeamForBot() const
{
    // With a team size of 3, and teams 4 and 9 holding 3 and 2 members, the bot gets 9.
    for (auto& [id, team] : _teams)
        if (std::ssize(team.Teammates) < _teamSize)
            return id;
    if (_teams.IsEmpty())
        return 0;

    // the meta server's ids may be any numbers, the largest too
    auto id = std::ranges::max_element(_teams, {}, [](auto& team) { return team.Key; })->Key;
    // The search starts at the largest id, which is taken, so it moves at least once: ids 3 and 7
    // give 8. The step is unsigned because signed overflow is undefined; 2147483647 is followed by
    // -2147483648, and the loop goes on from there to a free id.
    while (_teams.Contains(id))
        id = std::int32_t(std::uint32_t(id) + 1);
    return id;
}

void TeamIdProvider::Join(std::int32_t teamId, Teammate member)
{
    _teamOfPlayer.Add(member.Guid, teamId);
    auto& teammates = _teams.GetOrAdd(teamId).Teammates;
    // The size before the insertion is the member's place, counted from zero. The team size isn't
    // checked here; only FindTeamForBot looks at it.
    member.Color = TeammateColor::FromTeammateId(std::int32_t(teammates.size()));
    teammates.push_back(std::move(member));
}

TeamIdProvider::Guid TeamIdProvider::GetBotsTeamLeader(std::int32_t teamId) const
{
    auto* team = _teams.Find(teamId);
    // A team that is found has a first member, since Join creates teams and at once puts somebody
    // in.
    return team ? team->Teammates.front().Guid : Guid();
}

bool TeamIdProvider::DoesTeamContainHuman(std::int32_t teamId) const
{
    auto* team = _teams.Find(teamId);
    return team && std::ranges::any_of(team->Teammates, &Teammate::IsHuman);
}

TeammateColor TeamIdProvider::GetColorInTeam(const Guid& player) const
{
    // GetTeam has already thrown for an unknown player, so the search finds its member and the
    // result can be dereferenced.
    return std::ranges::find(GetTeam(player).Teammates, player, &Teammate::Guid)->Color;
}

}
