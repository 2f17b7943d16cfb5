#include "local_meta/battles/queue.h"

#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_collection_config.h"
#include "local_meta/rules/configs.h"

#include <algorithm>
#include <set>

namespace App::LocalMeta
{

using Lib::Engine::Guid;

static auto Holding(Guid player)
{
    return [player](const Ticket& ticket) { return std::ranges::count(ticket.Players, player) > 0; };
}

// Built content adds its hash to the tag. Developers' programs that read the sources have none, and fit any content.
static bool CanPlayOn(const std::string& playersBuild, const std::string& serversBuild)
{
    return serversBuild == playersBuild || serversBuild.starts_with(playersBuild + "+");
}

Ticket Ticket::For(const Account& first, std::int32_t squadSize)
{
    auto& mode = *GameOf(first).ScenarioCollectionConfig->GetGameMode(first.GameMode);
    return {{first.Uuid},
            {},
            {first.Build, mode.MetaId, squadSize, HardBattleFlagsOf(first)},
            mode.IsExculsive ? 1 : std::max(mode.MaxPlayers / squadSize, 1),
            Uptime()};
}

// servers ask every few seconds, so a long wait for a match needs some more
Queue::Queue(const Options& options)
    : _matchWait(options.MatchWait),
      _patience(std::max(options.Patience, _matchWait + 10))
{}

bool Queue::Has(Guid player) const { return std::ranges::any_of(_tickets, Holding(player)); }

void Queue::Add(Ticket ticket)
{
    _tickets.push_back(ticket);
    Changed.Raise(ticket);
}

bool Queue::Remove(Guid player)
{
    auto found = std::ranges::find_if(_tickets, Holding(player));
    if (found == _tickets.end())
        return false;
    const auto ticket = std::move(*found);
    _tickets.erase(found);
    Changed.Raise(ticket);
    return true;
}

bool Queue::MayOthersCome() const
{
    std::set<Guid> waiting;
    for (auto& ticket : _tickets)
        waiting.insert(ticket.Players.begin(), ticket.Players.end());
    return std::ranges::any_of(ListOnline(), [&](Guid player) { return !waiting.contains(player); });
}

std::vector<Ticket> Queue::TakeMatch(const std::string& build)
{
    std::vector<std::vector<Ticket>> matches; // one of each kind, the oldest tickets first
    for (auto& ticket : _tickets)
    {
        const auto match =
            std::ranges::find_if(matches, [&](auto& tickets) { return tickets.front().Wish == ticket.Wish; });
        if (match != matches.end() && std::ssize(*match) < ticket.MostTickets)
            match->push_back(ticket);
        else if (match == matches.end() && CanPlayOn(ticket.Wish.Build, build))
            matches.push_back({ticket});
    }
    if (matches.empty())
        return {};

    const bool mayOthersCome = MayOthersCome();
    for (auto& match : matches)
    {
        auto& oldest = match.front();
        if (Uptime() - oldest.Since < _matchWait && std::ssize(match) < oldest.MostTickets && mayOthersCome)
            continue;

        // to others they still wait, until the battle starts
        for (auto& ticket : match)
            std::erase_if(_tickets, Holding(ticket.Players.front()));
        return match;
    }
    return {};
}

void Queue::DropExpired() { DropAfter(_patience); }

void Queue::DropAfter(double seconds)
{
    while (!_tickets.empty() && Uptime() - _tickets.front().Since >= seconds)
    {
        const auto ticket = _tickets.front();
        Remove(ticket.Players.front());
        Expired.Raise(ticket);
    }
}

}
