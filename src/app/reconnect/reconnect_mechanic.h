#pragma once

#include "engine/base/event_list.h"
#include "net/battle/transport/client.h"

#include <memory>
#include <vector>

namespace Lib::Engine::UI::ModalWindows
{
class AModalSetting;
}

namespace Mechanic::Reconnect
{

class IPlayerReconnectHandler
{
public:
    virtual ~IPlayerReconnectHandler() = default;

    virtual void HandleDisconnect(bool isReconnect) = 0;
    virtual void HandleConnect() = 0;
    virtual void HandleLatency(std::int32_t latencyRate) = 0;
};

}

namespace Mechanic::Reconnect::Impl::Client
{

// One battle's part in the mechanic. Its handlers hear nothing more once it is disposed or gone.
class PlayerReconnect final : public Lib::Engine::Disposable
{
public:
    PlayerReconnect(std::weak_ptr<Lib::Net::IConnector> connector, Lib::Engine::Delegate<void()> dispose)
        : _connector(std::move(connector)),
          _dispose(std::move(dispose))
    {}
    ~PlayerReconnect() override { Dispose(); }

    // as if the connection had been lost
    void ThrowDisconnect();

    void Dispose() override;

private:
    const std::weak_ptr<Lib::Net::IConnector> _connector;
    Lib::Engine::Delegate<void()> _dispose;
};

// Makes a lost battle connection anew, behind a popup, until too many attempts in a row have failed. One serves all
// battles of a login.
class ReconnectMechanic final : public Lib::Net::IConnectionListener,
                                public Lib::Engine::Disposable,
                                public Lib::Engine::Receiver
{
public:
    using Handlers = std::vector<IPlayerReconnectHandler*>;

    static constexpr std::uint32_t MOST_ATTEMPTS = 5;

    // It has given up, and the player has closed the message that says so.
    Lib::Engine::EventList<> OnAbandoned;

    ReconnectMechanic();

    // the client of the newest battle; it is not kept alive
    void SetConnector(std::weak_ptr<Lib::Net::IConnector> connector) { _connector = std::move(connector); }

    // Without a connector it is an Error.
    std::unique_ptr<PlayerReconnect> GetPlayerEntrypoint(Handlers handlers);

    void HandleConnected() override;
    void HandleDisconnected(bool isReconnectNeeded) override;
    void HandleLatency(int latencyRate) override;

    void Dispose() override;

private:
    void Abandon() { OnAbandoned.Raise(); }

    Handlers _handlers;
    std::weak_ptr<Lib::Net::IConnector> _connector;
    std::uint32_t _reConnectCounter = 0; // since the last successful connection, of whichever battle
    const std::shared_ptr<Lib::Engine::UI::ModalWindows::AModalSetting> _popupSetting;
};

}
