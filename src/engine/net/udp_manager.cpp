#include "engine/net/udp_manager.h"

#include "engine/base/engine_log.h"
#include "engine/base/error.h"
#include "engine/describe/type_builder.h"
#include "engine/net/udp_exchange.h"
#include "engine/net/udp_host.h"

#include <fmt/format.h>

namespace Lib::Engine
{

void Describe(EnumBuilder<DisconnectReason>& values)
{
    values.Define({VALUE(ConnectFailed), VALUE(TimedOut), VALUE(ClosedByPeer), VALUE(Overflow), VALUE(Replaced)});
}

UdpManager::UdpManager(UdpSettings settings)
    : _settings(std::move(settings)),
      _exchange(std::make_shared<UdpExchange>())
{
    if (_settings.Key.size() != 4)
        throw ArgumentError("The connection key must have 4 bytes.", "settings");
}

UdpManager::~UdpManager() { Stop(); }

int UdpManager::Listen(int port, const std::string& address)
{
    RequireStart(port);
    _host = UdpHost::Listen(_settings, _exchange, port, address);
    return _host->Port();
}

std::shared_ptr<Peer> UdpManager::Connect(const std::string& address, int port, const UdpPass& pass)
{
    RequireStart(port);
    auto server = std::make_shared<Peer>(0, fmt::format("{}:{}", address, port), _exchange);
    _host = UdpHost::Connect(_settings, _exchange, server, address, port, pass);
    return server;
}

void UdpManager::Expect(std::vector<Guid> names, std::string watchword)
{
    _exchange->Expect({std::move(names), std::move(watchword)});
}

void UdpManager::RequireStart(int port) const
{
    if (port < 0 || port > 65535)
        throw OutOfRangeError(fmt::format("There is no port {}.", port), "port");
    if (_host || _exchange->IsClosed())
        throw InvalidOperationError("A UDP manager is started once.");
}

void UdpManager::Poll()
{
    Flush(); // it also receives
    // the manager itself may be gone after any event
    const auto exchange = _exchange;
    std::vector<UdpEvent> events = exchange->TakeEvents();
    for (const UdpEvent& event : events)
    {
        if (exchange->IsClosed())
            return;
        try
        {
            Raise(event);
        }
        catch (...)
        {
            EngineLog::Exception(std::current_exception());
        }
    }
    exchange->GiveBack(std::move(events));
}

void UdpManager::Flush()
{
    if (_host)
        _host->ServeFrame();
}

void UdpManager::Raise(const UdpEvent& event)
{
    switch (event.What)
    {
    case UdpEvent::Kind::Requested:
        return ConnectionRequested.Raise(event.From);
    case UdpEvent::Kind::Connected:
        event.From->_state = ConnectionState::Connected;
        return PeerConnected.Raise(event.From);
    case UdpEvent::Kind::Received:
        return DataReceived.Raise(event.From, event.Bytes, static_cast<DeliveryMethod>(event.Value));
    case UdpEvent::Kind::Latency:
        return LatencyUpdated.Raise(event.From, event.Value);
    case UdpEvent::Kind::Disconnected:
        event.From->_state = ConnectionState::Disconnected;
        return PeerDisconnected.Raise(event.From, static_cast<DisconnectReason>(event.Value));
    case UdpEvent::Kind::Error:
        return NetworkError.Raise(static_cast<SocketError>(event.Value));
    }
}

void UdpManager::Stop()
{
    _host.reset(); // first, so that messages sent before go out
    _exchange->Close();
}

}
