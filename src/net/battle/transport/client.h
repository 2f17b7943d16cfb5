#pragma once

#include "engine/base/disposable.h"
#include "engine/base/guid.h"
#include "engine/base/receiver.h"
#include "net/battle/protocol/message_mappers.h"
#include "net/battle/transport/client_connection.h"
#include "net/battle/transport/server_event_listener.h"

#include <memory>
#include <mutex>
#include <vector>

namespace Lib::Net
{

class IConnector
{
public:
    virtual ~IConnector() = default;

    // Does nothing without a connection.
    virtual void Disconnect(bool isReconnectNeeded) = 0;

    // Does nothing while there is a connection.
    virtual void Connect() = 0;

    // also true while the connection is being made
    virtual bool IsConnected() const = 0;
};

// Hears how the connection fares, and decides after a loss whether to connect again.
class IConnectionListener
{
public:
    virtual ~IConnectionListener() = default;
    virtual void HandleConnected() = 0;
    virtual void HandleDisconnected(bool isReconnectNeeded) = 0;
    virtual void HandleLatency(int milliseconds) = 0;
};

}

namespace Api
{

using Lib::Engine::DeliveryMethod;
using Lib::Net::RemoveListener;
using Protocol::Message::SharedCall;
using Protocol::Message::SharedEvent;
using IBattleEventListener = Lib::Net::IServerEventListener<Protocol::Message::Events::IBaseEvent>;

// The battle server, as a player's client talks with it.
class IClient : public Lib::Net::IConnector
{
public:
    // Send and forget. False when there is no connection. While it is being made, reliable calls wait for it
    // and others are lost.
    virtual bool Call(const SharedCall& call, DeliveryMethod deliveryMethod) = 0;

    // The listener hears the next event, but no connection update before it. Adding it twice counts twice.
    // A removal too takes effect with the next event.
    virtual RemoveListener AddListener(IBattleEventListener& listener) = 0;
};

// Connects at once. The connection listener must outlive it.
class Client final : public IClient, public Lib::Engine::Receiver
{
public:
    Client(const Lib::Engine::Guid& client, std::shared_ptr<Lib::Net::IClientResource> resource,
           Lib::Net::IConnectionListener& listener);

    void Disconnect(bool isReconnectNeeded) override;
    void Connect() override;
    bool IsConnected() const override { return _connection != nullptr; }
    bool Call(const SharedCall& call, DeliveryMethod deliveryMethod) override;
    RemoveListener AddListener(IBattleEventListener& listener) override;

private:
    struct EventListener
    {
        Lib::Engine::ReceiverHandle Handle;
        IBattleEventListener* Listener;

        bool operator==(const EventListener&) const = default;
    };

    // Any thread may change the listeners; they count from the next event on.
    struct ListenerChanges
    {
        std::mutex Lock;
        std::vector<EventListener> Adding;
        std::vector<EventListener> Removing;
    };

    void HandleMessage(const Lib::Net::Payload& payload);
    void HandleConnect();
    void HandleDisconnect() { Disconnect(true); }
    void HandleLatency(int milliseconds) { _listener.HandleLatency(milliseconds); }

    void ApplyListenerChanges();
    template <class Notice>
    void TellListeners(Notice&& notice);

    const Lib::Engine::Guid _client;
    const std::shared_ptr<Lib::Net::IClientResource> _resource;
    Lib::Net::IConnectionListener& _listener;
    Protocol::Global::CallEncoder _callEncoder;
    Protocol::Global::EventDecoder _eventDecoder;

    const std::shared_ptr<ListenerChanges> _listenerChanges = std::make_shared<ListenerChanges>();
    std::vector<EventListener> _eventListeners;

    std::shared_ptr<Lib::Net::IClientConnection> _connection;
    Lib::Engine::CompositeDisposable _connectionHandlers;
};

}
