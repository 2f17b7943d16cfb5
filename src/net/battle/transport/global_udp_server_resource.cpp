#include "net/battle/transport/global_udp_server_resource.h"

#include "engine/base/engine_log.h"
#include "engine/loop/delayed_call.h"
#include "engine/net/message_compression.h"
#include "net/battle/transport/battle_frame.h"
#include "net/battle/transport/event_poller.h"
#include "net/battle/transport/peer_log.h"

#include <algorithm>

namespace Lib::Net::GlobalUdp
{

using Engine::DeliveryMethod;
using Engine::EngineLog;
using Engine::Guid;
using Engine::Peer;

class GlobalUdpServerResource::IncomingConnection final : public IConnectionWriter<Payload>
{
public:
    void Send(const Payload& message, DeliveryMethod deliveryMethod) override
    {
        _frame.assign(IdBytes, 0);
        _frame.insert(_frame.end(), message.begin(), message.end());
        SendFrame(*Peer, _frame, deliveryMethod);
    }

    std::shared_ptr<Engine::Peer> Peer; // the one that called last
    Engine::DelayedCall Forgetting;

private:
    std::vector<std::uint8_t> _frame;
};

class GlobalUdpServerResource::RequestConnection final : public IConnectionWriter<bool>
{
public:
    RequestConnection(Engine::Peer& peer, const RequestId& requestId) : _peer(peer), _requestId(requestId) {}

    // A late reply is worth nothing, so it is never sent again.
    void Send(const bool& isRouted, DeliveryMethod) override
    {
        std::array<std::uint8_t, IdBytes + 1> frame;
        std::ranges::copy(_requestId, frame.begin());
        frame.back() = isRouted ? 1 : 0;
        SendFrame(_peer, frame, DeliveryMethod::Unreliable);
    }

private:
    Engine::Peer& _peer;
    const RequestId& _requestId;
};

GlobalUdpServerResource::GlobalUdpServerResource(std::uint32_t port, Engine::ListenOn addresses,
                                                 std::shared_ptr<EventPoller> poller)
    : _poller(std::move(poller)),
      _netManager(std::make_shared<Engine::UdpManager>(MakeUdpSettings())),
      _port(static_cast<std::uint32_t>(_netManager->Listen(static_cast<int>(port), addresses)))
{
    _netManager->ConnectionRequested.Add({this, &GlobalUdpServerResource::HandleRequested});
    _netManager->PeerDisconnected.Add({this, &GlobalUdpServerResource::HandleDisconnected});
    _netManager->DataReceived.Add({this, &GlobalUdpServerResource::HandleReceived});
    _poller->Add(_netManager);
    EngineLog::Info("[Server] Started at port {0}.", _port);
}

GlobalUdpServerResource::~GlobalUdpServerResource() { Close(); }

void GlobalUdpServerResource::Close()
{
    _netManager->Stop();
    _poller->RemoveManager(_netManager);
}

void GlobalUdpServerResource::Dispose()
{
    Close();
    EngineLog::Info("[Server] Stopped.");
}

void GlobalUdpServerResource::HandleRequested(const std::shared_ptr<Peer>& peer)
{
    _peers.try_emplace(peer->Number());
    if (PeerLog::Admits())
        EngineLog::Info("[Server] request accepted for peer {0} ep: {1}.", peer->Number(), peer->EndPoint());
}

void GlobalUdpServerResource::HandleDisconnected(const std::shared_ptr<Peer>& peer, Engine::DisconnectReason reason)
{
    const auto gone = _peers.extract(peer->Number());
    if (!gone)
        return;
    const Guid player = gone.mapped().Player;
    if (PeerLog::Admits(player))
        EngineLog::Info("[Server] Peer {0} state: {1}! Reason: {2}.", peer->Number(), peer->State(), reason);

    // behind his last calls, which may be his first ones too
    _poller->Enqueue([self = shared_from_this(), player] { self->ForgetLater(player); });
}

void GlobalUdpServerResource::ForgetLater(const Guid& player)
{
    if (const auto found = _connections.find(player); found != _connections.end())
        found->second->Forgetting.AfterRealTime(SecondsUntilForgotten, [resource = weak_from_this(), player] {
            if (const auto self = resource.lock())
                self->ForgetUnlessBack(player);
        });
}

void GlobalUdpServerResource::ForgetUnlessBack(const Guid& player)
{
    if (std::ranges::any_of(_peers, [&](const auto& entry) { return entry.second.Player == player; }))
        return;
    _connections.erase(player);
    OnDisconnect.Raise(player);
}

void GlobalUdpServerResource::HandleReceived(const std::shared_ptr<Peer>& peer, std::span<const std::uint8_t> frame,
                                             DeliveryMethod)
{
    if (frame.size() < CallHeaderBytes)
        return;
    const Guid player = Guid::FromBytes(frame.first<IdBytes>());
    const auto body = frame.subspan(CallHeaderBytes);
    if (!MaySpeakFor(*peer, player) || !IsWithinBudget(*peer, body))
        return;

    RequestId requestId;
    std::ranges::copy(frame.subspan<IdentityBytes, IdBytes>(), requestId.begin());
    _poller->Enqueue([self = shared_from_this(), peer, player, requestId, call = Payload(body.begin(), body.end())] {
        self->HandleCall(peer, player, requestId, call);
    });
}

bool GlobalUdpServerResource::MaySpeakFor(const Peer& peer, const Guid& player)
{
    Speaker& speaker = _peers[peer.Number()];
    if (speaker.Player.IsZero())
        speaker.Player = player;
    if (speaker.Player == player && !player.IsZero())
        return true;

    if (!std::exchange(speaker.IsReported, true) && PeerLog::Admits(speaker.Player))
        EngineLog::Warning("[Server] Peer {0} speaks for a player who is not its own: {1}.", peer.Number(), player);
    return false;
}

bool GlobalUdpServerResource::IsWithinBudget(const Peer& peer, std::span<const std::uint8_t> call)
{
    constexpr std::size_t budget = 256 * 1024;

    Speaker& speaker = _peers[peer.Number()];
    if (std::exchange(speaker.Round, _poller->Round()) != _poller->Round())
        speaker.StatedBytes = 0;
    speaker.StatedBytes += Engine::StatedLength(call);
    if (speaker.StatedBytes <= budget)
        return true;

    if (!std::exchange(speaker.IsFloodReported, true) && PeerLog::Admits(speaker.Player))
        EngineLog::Warning("[Server] Peer {0} sends more than can be unpacked. Calls are dropped.", peer.Number());
    return false;
}

void GlobalUdpServerResource::HandleCall(const std::shared_ptr<Peer>& peer, const Guid& player,
                                         const RequestId& requestId, const Payload& call)
{
    const auto [entry, isNew] = _connections.try_emplace(player);
    if (isNew)
        entry->second = std::make_shared<IncomingConnection>();
    const auto connection = entry->second;
    connection->Peer = peer;

    if (isNew)
    {
        try
        {
            OnConnect.Raise(player, connection);
        }
        catch (...)
        {
            // his next call tries again
            _connections.erase(player);
            throw;
        }
    }

    RequestConnection reply(*peer, requestId);
    OnRequest.Raise(player, call, reply);
}

}
