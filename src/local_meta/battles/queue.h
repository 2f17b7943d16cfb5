#pragma once

#include "local_meta/services.h"

namespace App::LocalMeta
{

// A player or a whole squad that waits for a battle.
struct Ticket
{
    // Only those of one kind meet.
    struct Kind
    {
        std::string Build;
        std::string GameMode;
        std::int32_t SquadSize = 1;
        std::vector<std::string> Flags; // those that change battles

        bool operator==(const Kind&) const = default;
    };

    std::vector<Lib::Engine::Guid> Players;
    std::optional<Lib::Engine::Guid> Squad;
    Kind Wish;
    int MostTickets = 1; // in one battle of that kind
    double Since = 0;

    // the first one's build, mode and flags count
    static Ticket For(const Account& first, std::int32_t squadSize = 1);
};

// Who waits, the oldest first. It lives in memory.
class Queue
{
public:
    explicit Queue(const Options& options);

    Lib::Engine::EventList<const Ticket&> Changed; // one has come or gone
    Lib::Engine::EventList<const Ticket&> Expired;

    // Who could still join. With nobody there, nobody is waited for.
    std::function<std::vector<Lib::Engine::Guid>()> ListOnline;

    bool Has(Lib::Engine::Guid player) const;
    void Add(Ticket ticket);
    // with his whole squad; false when he wasn't there
    bool Remove(Lib::Engine::Guid player);

    // Those of the next battle for a server of this build: none until one has waited long enough, it is full, or nobody
    // else could come.
    std::vector<Ticket> TakeMatch(const std::string& build);
    void DropExpired();
    // gives up on all who have waited so long
    void DropAfter(double seconds);

private:
    bool MayOthersCome() const;

    const double _matchWait, _patience; // seconds
    std::vector<Ticket> _tickets;
};

}
