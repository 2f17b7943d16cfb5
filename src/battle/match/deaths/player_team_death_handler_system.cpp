/*
 * Gives a team its place when the death timer of its last living member runs out. Each update
 * first enrols newcomers from the battle's parameters and then works through the expired timers. A
 * timer marks one member of _playerEntries as dead, and if that was the last one, the whole team
 * is reported and the winner looked for. Enrolling has to come first, as a team that isn't listed
 * can't be found and isn't counted among the living.
 */
#include "battle/match/deaths/player_team_death_handler_system.h"

#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/lifetime/timer_extensions.h"
#include "battle/foundation/model/i_battle_params.h"
#include "core/logging/debug_logger.h"
#include "engine/base/format.h"

#include <algorithm>
#include <utility>

namespace Mechanic::Battle::Impl::Shared::System
{

void PlayerTeamDeathHandlerSystem::OnUpdate()
{
    ActualizeTeams();
    HandleExpiredTimer<Death>(EntityManager(),
                              [&](Entity, Component::Timer::Timer&, Death& death) { HandlePlayerDeath(death); });
}

bool PlayerTeamDeathHandlerSystem::IsAlive(const Team& team)
{
    return std::ranges::any_of(team, [](const PlayerEntry& member) { return !member.DeathDetails; });
}

void PlayerTeamDeathHandlerSystem::ActualizeTeams()
{
    // nobody ever leaves the parameters
    auto count = _battleParams.Players.Count() + _battleParams.Bots.Count();
    // Stores the new count and compares the old one, so the lists are walked only after a change.
    // When 4 participants become 6, all 6 are walked and Enrol passes over the 4 it knows.
    if (std::exchange(_participantCount, count) == count)
        return;

    for (auto& [id, player] : _battleParams.Players)
        Enrol(id, player.TeamId);
    for (auto& [id, bot] : _battleParams.Bots)
        Enrol(id, bot.TeamId);
}

void PlayerTeamDeathHandlerSystem::Enrol(const Lib::Engine::Guid& playerId, std::int32_t teamId)
{
    auto& team = _playerEntries.GetOrAdd(teamId);
    // A second entry for the same player would have no DeathDetails and would keep his team alive
    // for good.
    if (std::ranges::count(team, playerId, &PlayerEntry::PlayerId) == 0)
        team.push_back({playerId, {}});
}

void PlayerTeamDeathHandlerSystem::HandlePlayerDeath(const Death& death)
{
    if (std::ranges::count(_winners, death.DeadSubject.Id) > 0)
        return;

    auto teamId = EntityManager().Get<Component::Teams::TeamId>(death.DeadSubject.Entity).Id;
    auto* team = _playerEntries.Find(teamId);
    if (!team)
    {
        Lib::Engine::Logging::DebugLogger::LogError("PlayerTeamDeathHandlerSystem",
                                                    Lib::Engine::Format("Could not find a team {0}", teamId));
        return;
    }

    // The timer holds the fighter's identity, while the entries are kept by player id.
    auto playerId = _consumersHolder.GetPlayerId(death.DeadSubject.Id);
    for (auto& member : *team)
        if (member.PlayerId == playerId)
            member.DeathDetails = death;

    if (IsAlive(*team))
        return;
    NotifyDeathsForTeamMembers(*team);
    // If the last two teams have timers expiring in the same update, the one finished first comes
    // second and the other wins. The winners' own timers are then ignored.
    CheckIfThereIsAWinnerTeam();
}

std::int32_t PlayerTeamDeathHandlerSystem::AliveTeamsRemain() const
{
    return std::int32_t(std::ranges::count_if(_playerEntries, [](auto& entry) { return IsAlive(entry.Value); }));
}

void PlayerTeamDeathHandlerSystem::NotifyDeathsForTeamMembers(const Team& team)
{
    // The team is already dead and not in the count. With 3 teams alive it comes fourth, with 1
    // alive second.
    auto place = AliveTeamsRemain() + 1;
    // DeathDetails is read unchecked, so this may be called only for a team in which nobody is
    // alive.
    for (auto& member : team)
        _battleFinishHandler.HandlePlayerDeath(member.DeathDetails->DeadSubject, member.DeathDetails->KillerSubject,
                                               place);
}

void PlayerTeamDeathHandlerSystem::CheckIfThereIsAWinnerTeam()
{
    // Reached only after a team has died, so a team that is alone from the start doesn't win by
    // that.
    if (AliveTeamsRemain() != 1)
        return;

    auto winners = std::ranges::find_if(_playerEntries, [](auto& entry) { return IsAlive(entry.Value); });
    for (auto& member : winners->Value)
        if (auto* fighter = _consumersHolder.Players().Find(member.PlayerId)) // he may never have been spawned
            NotifyPlayerWin(fighter->Id);
}

void PlayerTeamDeathHandlerSystem::NotifyPlayerWin(std::uint32_t identity)
{
    if (std::ranges::count(_winners, identity) > 0)
        return;
    _winners.push_back(identity);
    _battleFinishHandler.HandlePlayerWin(identity);
}

}
