#include "net/battle/transport/global_udp_server_resource.h"

#include "engine/base/engine_log.h"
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

GlobalUdpServerResource::GlobalUdpServerResource(std::uint32_t port, const std::string& address,
                                                 std::shared_ptr<EventPoller> poller)
    : _poller(std::move(poller)),
      _netManager(std::make_shared<Engine::UdpManager>(MakeUdpSettings())),
      _port(static_cast<std::uint32_t>(_netManager->Listen(static_cast<int>(port), address)))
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
    if (!MaySpeak(*peer))
        return;
    _peers.emplace(peer->Number(), peer);
    if (PeerLog::Admits())
        EngineLog::Info("[Server] request accepted for peer {0} ep: {1}.", peer->Number(), peer->EndPoint());
}

void GlobalUdpServerResource::HandleDisconnected(const std::shared_ptr<Peer>& peer, Engine::DisconnectReason reason)
{
    const Guid player = peer->Name();
    _peers.erase(peer->Number());
    if (PeerLog::Admits(player))
        EngineLog::Info("[Server] Peer {0} state: {1}! Reason: {2}.", peer->Number(), peer->State(), reason);

    // behind his last calls, which may be his first ones too
    _poller->Enqueue([self = shared_from_this(), player] { self->ForgetIfGone(player); });
}

void GlobalUdpServerResource::Expect(const std::vector<Guid>& players, const std::string& battleId)
{
    _watchword = WatchwordOf(battleId);
    _netManager->Expect(players, _watchword);
    _budgets.clear();
    for (const Guid& player : players)
        _budgets[player];
    std::erase_if(_peers, [&](const auto& peer) { return !MaySpeak(*peer.second); });

    const auto known = _connections;
    for (const auto& [player, connection] : known)
        MaySpeak(*connection->Peer) ? ForgetIfGone(player) : Forget(player);
}

bool GlobalUdpServerResource::MaySpeak(const Peer& peer) const
{
    return !_budgets.contains(peer.Name()) || peer.Knows(_watchword);
}

void GlobalUdpServerResource::ForgetIfGone(const Guid& player)
{
    const auto isHis = [&](const auto& peer) { return peer.second->Name() == player; };
    if (!_budgets.contains(player) && std::ranges::none_of(_peers, isHis))
        Forget(player);
}

void GlobalUdpServerResource::Forget(const Guid& player)
{
    if (_connections.erase(player) > 0)
        OnDisconnect.Raise(player);
}

void GlobalUdpServerResource::HandleReceived(const std::shared_ptr<Peer>& peer, std::span<const std::uint8_t> frame,
                                             DeliveryMethod method)
{
    if (frame.size() < CallHeaderBytes || !_peers.contains(peer->Number()))
        return;
    const Guid player = Guid::FromBytes(frame.first<IdBytes>());
    if (player != peer->Name() || player.IsZero())
    {
        if (PeerLog::Admits(peer->Name()))
            EngineLog::Warning("[Server] Peer {0} speaks for a player who is not its own: {1}.", peer->Number(),
                               player);
        return;
    }
    const auto body = frame.subspan(CallHeaderBytes);
    if (!IsWithinBudget(player, body, method))
        return;

    RequestId requestId;
    std::ranges::copy(frame.subspan<IdentityBytes, IdBytes>(), requestId.begin());
    _poller->Enqueue([self = shared_from_this(), peer, player, requestId, call = Payload(body.begin(), body.end())] {
        self->HandleCall(peer, player, requestId, call);
    });
}

bool GlobalUdpServerResource::IsWithinBudget(const Guid& player, std::span<const std::uint8_t> call,
                                             DeliveryMethod method)
{
    // Also the smallest call has its price. Reliable ones are what a finger asks for, and may want long answers.
    constexpr std::size_t most = 256 * 1024;
    const std::size_t least = IsReliable(method) ? 8 * 1024 : 1024;

    Budget& budget = _budgets[_budgets.contains(player) ? player : Guid()];
    if (std::exchange(budget.Round, _poller->Round()) != _poller->Round())
        budget.Used = 0;
    budget.Used += std::max(Engine::StatedLength(call), least);
    if (budget.Used <= most)
        return true;

    if (PeerLog::Admits(player))
        EngineLog::Warning("[Server] Player {0} sends more than can be handled. Calls are dropped.", player);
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
