/*
 * Keeps the record of a match as the systems report it. Enter ties a player's id to his fighter,
 * and the lookups and reports then go through that map. Deaths and wins end up in one list, from
 * which IsPlayerFinished draws its answer.
 */
#include "tests/support/staged/participants.h"

#include "battle/foundation/identity/identity.h"
#include "battle/foundation/model/i_battle_params.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"

#include <algorithm>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared::Component;
using Lib::Engine::Guid;

void Participants::Enter(const Guid& player, Subject fighter) { _players.Add(player, fighter); }

Guid Participants::GetPlayerId(std::uint32_t identity) const
{
    // Searches by value because the map is keyed by the player's id. An unknown identity yields a
    // default Guid.
    auto found = std::ranges::find(_players, identity, [](auto& player) { return player.Value.Id; });
    return found == _players.end() ? Guid() : found->Key;
}

std::vector<Guid> Participants::NotFinishedPlayers() const
{
    std::vector<Guid> players;
    for (auto& [id, fighter] : _players)
        if (!IsPlayerFinished(id))
            players.push_back(id);
    return players;
}

bool Participants::IsPlayerFinished(const Guid& playerId) const
{
    auto* fighter = _players.Find(playerId);
    // A player who has not entered counts as not finished. Fighters are compared by identity, and
    // a winner is as finished as a dead one.
    return fighter &&
           std::ranges::any_of(_results, [&](const Result& result) { return result.Fighter.Id == fighter->Id; });
}

std::string Participants::GetPlayerFlags(const Guid& playerId) const
{
    auto* human = _parameters.Players.Find(playerId);
    return human ? human->Flags : std::string();
}

void Participants::HandleBotRegistration(const Guid& botGuid, const std::vector<Inventory::Card>& botSkills,
                                         std::int32_t teamId)
{
    _parameters.Bots.Set(botGuid, {botSkills, teamId});
}

void Participants::HandlePlayerDeath(Subject deceased, Subject killer, std::int32_t place)
{
    _results.push_back({deceased, killer, place});
}

void Participants::HandlePlayerWin(std::uint32_t identityValue)
{
    // The identity must belong to a player who has entered, since the lookup is by his id.
    auto winner = _players.At(GetPlayerId(identityValue));
    _entities.Add<Snapshot::TagBattleWin>(winner.Entity);
    _results.push_back({winner, {Entity::Null, 0}, 1});
}

void Participants::SendNotificationToPlayer(Entity playerEntity, const Notification& notification)
{
    if (OnNotice)
        OnNotice(playerEntity, notification);
}

void Participants::SendNotificationToAllPlayers(const Notification& notification)
{
    // The null entity tells OnNotice that the notice is for everyone, so one callback hears both
    // kinds.
    SendNotificationToPlayer(Entity::Null, notification);
}

void Participants::HandleLootCollect(Entity, Entity lootEntity, const Loot::LootComponent&)
{
    // Looks the identity up at once, so the loot entity must still have it when this is called.
    _takenLoot.push_back(_entities.Get<Identity>(lootEntity).Value);
}

}
