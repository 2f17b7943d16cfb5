/*
 * Collects deaths and victories in one list and answers who has finished by searching it for a
 * player's id. The number of active players comes from the counter of dying marks instead, so the
 * two answers can change at different moments.
 */
#include "tests/server/world/referee.h"

#include <algorithm>

namespace Mechanic::Battle::Staged
{

std::vector<Referee::Guid> Referee::NotFinishedPlayers() const
{
    std::vector<Guid> players;
    auto add = [&](auto& participants) {
        for (auto& participant : participants)
            if (!IsPlayerFinished(participant.Key))
                players.push_back(participant.Key);
    };
    add(_parameters.Players);
    add(_parameters.Bots);
    return players;
}

std::int32_t Referee::ActivePlayersCount() const
{
    // With 2 players, 1 bot and one mark of dying this is 2, whether or not a result has come in.
    return std::int32_t(_parameters.Players.Count() + _parameters.Bots.Count()) - _dyingCount;
}

const Referee::FinishData* Referee::GetPlayerFinishData(const Guid& player) const
{
    auto result = std::ranges::find(_results, player, &Result::Player);
    // Points into the vector, so the next death or victory may move what it points to.
    return result == _results.end() ? nullptr : &*result;
}

void Referee::HandlePlayerDeath(const Guid& player, const FinishData& data, bool, const BattlePassEvents& events)
{
    _results.push_back({data, player, events});
}

void Referee::HandlePlayerVictory(const Guid& player, const FinishData& data, bool, const BattlePassEvents& events)
{
    _results.push_back({data, player, events});
}

void Referee::HandleBotRegistration(const Guid& bot,
                                    const std::vector<Impl::Shared::Component::Inventory::Card>& skills,
                                    std::int32_t teamId)
{
    _parameters.Bots.Set(bot, {skills, teamId});
}

}
