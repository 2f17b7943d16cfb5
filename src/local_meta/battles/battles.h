#pragma once

#include "local_meta/battles/queue.h"
#include "net/meta/protocol/battle_api.h"
#include "net/meta/protocol/matching_states.h"
#include "net/meta/protocol/matchmaking_api.h"

namespace App::LocalMeta
{

// The battles in the database, from their forming to their end, and who is still in them. An unknown one is refused.
class Battles
{
public:
    using State = Mechanic::Matching::Model::MetaMatchingState;

    struct Seat
    {
        Lib::Engine::Guid Player;
        std::optional<Lib::Engine::Guid> Squad;
    };

    Battles(Services& services, Queue& queue) : _services(services), _queue(queue) {}

    // For each player. With `Dismissed` his battle has become void before its start.
    Lib::Engine::EventList<const Seat&, const Models::MatchmakingStatusData&> Started;
    Lib::Engine::EventList<const Seat&> Dismissed;
    Lib::Engine::EventList<Lib::Engine::Guid> StateChanged;

    // Until its start, a battle is part of the queue for its players.
    State StateOf(Lib::Engine::Guid player);
    Models::MatchmakingStatusData StatusOf(Lib::Engine::Guid player);

    Models::BattleData Form(const std::string& server, const std::string& address, const std::vector<Ticket>& tickets);
    Models::BattleData Get(const std::string& id);
    std::optional<Models::BattleData> FindUnfinishedOf(const std::string& server);

    // A second one of these is answered like the first.
    void Start(const std::string& id);
    Models::PlayerFinishResult FinishPlayer(const std::string& id, const Calls::BattlePlayerFinishRequest& request);
    // Also makes one void. Who hasn't finished neither wins nor loses, until his server reports it after all: it may
    // have been cut off. In a battle that hasn't started nobody took part.
    void Finish(const std::string& id);

private:
    std::vector<Seat> UnfinishedSeatsOf(const std::string& id);

    Services& _services;
    Queue& _queue;
};

}
