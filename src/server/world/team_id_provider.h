#pragma once

#include "battle/foundation/model/i_battle_params.h"
#include "config/battle_rules/teammate_color.h"
#include "config/forward.h"
#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Server::Teams
{

struct Teammate
{
    Lib::Engine::Guid Guid;
    bool IsHuman;
    std::string Name;
    std::string ClassMetaUid;
    App::Settings::Resource::TeammateColor Color{};
};

struct Team
{
    // in the order in which they joined; the first leads
    std::vector<Teammate> Teammates;
};

// Who is in which team. Humans bring their teams from the meta server, and bots take the places that are left. Nobody
// ever leaves.
class TeamIdProvider
{
public:
    using Guid = Lib::Engine::Guid;

    TeamIdProvider(const Lib::Engine::Map<Guid, Model::PlayerBattleParams>& players, std::int32_t teamSize);

    bool IsTeamMode() const { return _teamSize > 1; }

    void RegisterHuman(const Guid& player, const Model::PlayerBattleParams& parameters);
    // into the first team with room, or else a new one
    void RegisterBot(const Guid& player, std::string botName, const Shared::Configs::PlayerClassConfig& classConfig);
    void RegisterBot(const Guid& player, std::string botName, const Shared::Configs::PlayerClassConfig& classConfig,
                     std::int32_t teamId);

    // zero for a team that doesn't exist
    Guid GetBotsTeamLeader(std::int32_t teamId) const;
    bool DoesTeamContainHuman(std::int32_t teamId) const;

    // An unknown player is a KeyNotFoundError.
    std::int32_t GetTeamId(const Guid& player) const { return _teamOfPlayer.At(player); }
    const Team& GetTeam(const Guid& player) const { return _teams.At(GetTeamId(player)); }
    App::Settings::Resource::TeammateColor GetColorInTeam(const Guid& player) const;

private:
    std::int32_t FindTeamForBot() const;
    void Join(std::int32_t teamId, Teammate member);

    const std::int32_t _teamSize;
    Lib::Engine::Map<std::int32_t, Team> _teams;
    Lib::Engine::Map<Guid, std::int32_t> _teamOfPlayer;
};

}
