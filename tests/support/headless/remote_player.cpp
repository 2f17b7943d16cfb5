#include "tests/support/headless/remote_player.h"

#include "net/battle/protocol/message_union.h"

namespace Headless
{

using Lib::Engine::Random;

RemotePlayer::RemotePlayer(const Lib::Engine::Guid& id, const std::shared_ptr<Lib::Net::IClientResource>& server,
                           bool isRestless)
    : Id(id),
      Mind([this](auto& call) { _client.Call(call, Api::Protocol::Message::CALLS.DeliveryOf(*call)); },
           std::int64_t(std::hash<Lib::Engine::Guid>()(id))),
      _isRestless(isRestless),
      _client(id, server, *this)
{
    _client.AddListener(*this);
}

// Not when the match may end meanwhile: his result would go with it.
bool RemotePlayer::MayLeave() const
{
    constexpr int manyLeft = 10;
    auto* self = Mind.View().Self();
    if (Mind.CurrentPhase() != Player::Phase::Fighting || !self)
        return true;
    return self->Health > 0 && Mind.View().PlayersAlive >= manyLeft;
}

void RemotePlayer::Tick()
{
    constexpr int ticksBetweenReconnections = 300, longestAbsence = 20;

    if (_isRestless && _isConnected && Random::Int(0, ticksBetweenReconnections) == 0 && MayLeave())
    {
        ++Reconnections;
        _ticksAway = Random::Int(0, longestAbsence);
        _client.Disconnect(false);
    }
    if (!_client.IsConnected() && _ticksAway-- <= 0)
        _client.Connect();
    if (_isConnected)
        Mind.Play();
}

void RemotePlayer::HandleConnected()
{
    _isConnected = true;
    Mind.AskForState();
}

void RemotePlayer::HandleDisconnected(bool isReconnectNeeded)
{
    if (std::exchange(_isConnected, false) && isReconnectNeeded)
        ++Losses;
}

void RemotePlayer::HandleServerEvent(const Api::SharedEvent& event)
{
    if (event)
        Mind.Hear(*event);
}

}
