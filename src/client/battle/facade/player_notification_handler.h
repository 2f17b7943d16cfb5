#pragma once

#include "client/battle/identities/create_identity_system.h"

namespace Api::Protocol::Message::Events
{
class INotificationEvent;
struct KillEvent;
}

namespace App::Client::Battle
{

struct KillMessage;

// Publishes the server's notices on the bus.
class PlayerNotificationHandler
{
public:
    using Players = Mechanic::Battle::Impl::Client::PlayerInfoMapping;

    PlayerNotificationHandler(Lib::Engine::ECS::EntityManager& entities, const Players& players)
        : _entities(entities),
          _players(players)
    {}

    void HandleNotification(const Api::Protocol::Message::Events::INotificationEvent& event) const;

private:
    KillMessage MessageOf(const Api::Protocol::Message::Events::KillEvent& kill) const;

    // of the fighter on screen, or 0
    std::uint32_t WatchedIdentity() const;

    Lib::Engine::ECS::EntityManager& _entities;
    const Players& _players;
};

}
