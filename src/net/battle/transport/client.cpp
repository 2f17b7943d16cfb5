#include "net/battle/transport/client.h"

#include "core/struct/map_exception.h"
#include "net/battle/transport/skipped_message.h"

#include <algorithm>

namespace Api
{

Client::Client(const Lib::Engine::Guid& client, std::shared_ptr<Lib::Net::IClientResource> resource,
               Lib::Net::IConnectionListener& listener)
    : _client(client),
      _resource(std::move(resource)),
      _listener(listener)
{
    Connect();
}

void Client::Connect()
{
    if (_connection)
        return;

    _connection = _resource->CreateConnection(_client);
    _connectionHandlers.Add(_connection->OnMessage.Add({this, &Client::HandleMessage}));
    _connectionHandlers.Add(_connection->OnDisconnect.Add({this, &Client::HandleDisconnect}));
    _connectionHandlers.Add(_connection->OnConnect.Add({this, &Client::HandleConnect}));
    _connectionHandlers.Add(_connection->OnLatency.Add({this, &Client::HandleLatency}));
}

void Client::Disconnect(bool isReconnectNeeded)
{
    if (!_connection)
        return;

    _connectionHandlers.Clear();
    std::exchange(_connection, nullptr)->Dispose();
    _listener.HandleDisconnected(isReconnectNeeded);
}

bool Client::Call(const SharedCall& call, DeliveryMethod deliveryMethod)
{
    if (!_connection)
        return false;

    _connection->Call(_callEncoder.Map(call), deliveryMethod);
    return true;
}

RemoveListener Client::AddListener(IBattleEventListener& listener)
{
    const EventListener added{listener.Handle(), &listener};
    const std::lock_guard lock(_listenerChanges->Lock);
    _listenerChanges->Adding.push_back(added);
    return [changes = _listenerChanges, added] {
        const std::lock_guard lock(changes->Lock);
        changes->Removing.push_back(added);
    };
}

void Client::ApplyListenerChanges()
{
    const std::lock_guard lock(_listenerChanges->Lock);
    for (const EventListener& added : _listenerChanges->Adding)
        _eventListeners.push_back(added);
    for (const EventListener& removed : _listenerChanges->Removing)
        if (const auto found = std::ranges::find(_eventListeners, removed); found != _eventListeners.end())
            _eventListeners.erase(found);
    _listenerChanges->Adding.clear();
    _listenerChanges->Removing.clear();
}

template <class Notice>
void Client::TellListeners(Notice&& notice)
{
    // a listener may end the battle, and this client with it
    const Lib::Engine::ReceiverHandle self = Handle();
    for (std::size_t i = 0; self.Find() && i < _eventListeners.size(); ++i)
        if (_eventListeners[i].Handle.Find())
            notice(*_eventListeners[i].Listener);
}

void Client::HandleMessage(const Lib::Net::Payload& payload)
{
    ApplyListenerChanges();
    try
    {
        const SharedEvent event = _eventDecoder.Map(payload);
        TellListeners([&](IBattleEventListener& listener) { listener.HandleServerEvent(event); });
    }
    catch (const Lib::Struct::MapException& error)
    {
        Lib::Net::LogSkippedMessage("Client", error);
    }
}

void Client::HandleConnect()
{
    const Lib::Engine::ReceiverHandle self = Handle();
    _listener.HandleConnected();
    if (self.Find())
        TellListeners([](IBattleEventListener& listener) { listener.HandleConnectionUpdate(); });
}

}
