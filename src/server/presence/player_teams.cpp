#include "server/presence/player_teams.h"

#include "core/logging/debug_logger.h"
#include "engine/base/ordered_map.h"

#include <algorithm>

namespace Mechanic::Presence::Impl::Client
{

using Lib::Engine::Guid;

static void NumberSquads(std::span<PlayerData> players)
{
    Lib::Engine::Map<Guid, std::int32_t> teams;
    for (auto& player : players)
    {
        auto squad = player.Squad ? Guid::TryParse(player.Squad->Uuid) : std::nullopt;
        if (!squad)
        {
            Lib::Engine::Logging::DebugLogger::LogError(
                "BattlePresence",
                "Malformed player data. There is a squad mode, but player doesn't have a squad! Player uuid is " +
                    player.Uuid);
            continue;
        }
        if (!teams.Contains(*squad))
            teams.Add(*squad, std::int32_t(teams.Count()));
        player.TeamId = teams.At(*squad);
    }
}

std::int32_t PostProcessPlayerTeams(std::span<PlayerData> players)
{
    auto first = std::ranges::find_if(players, [](auto& player) { return player.Squad.has_value(); });
    // a squad without its capacity has room for one
    auto capacity = first == players.end() ? 1 : std::max(1, first->Squad->Capacity);

    if (capacity > 1)
        NumberSquads(players);
    else
        for (std::int32_t team = 0; auto& player : players)
            player.TeamId = team++;
    return capacity;
}

}
