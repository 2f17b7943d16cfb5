#pragma once

#include "net/battle/transport/client.h"
#include "tests/support/headless/player.h"

namespace Headless
{

// A headless player with a connection of his own. He makes it anew whenever it is lost.
class RemotePlayer final : private Lib::Net::IConnectionListener, public Api::IBattleEventListener
{
public:
    RemotePlayer(const Lib::Engine::Guid& id, const std::shared_ptr<Lib::Net::IClientResource>& server,
                 bool isRestless);

    const Lib::Engine::Guid Id;
    Player Mind;

    // of connections that stood
    int Losses = 0;
    // those that he ended himself
    int Reconnections = 0;

    void Tick();
    bool IsConnected() const { return _isConnected; }

private:
    void HandleConnected() override;
    void HandleDisconnected(bool isReconnectNeeded) override;
    void HandleLatency(int) override {}
    void HandleServerEvent(const Api::SharedEvent& event) override;
    void HandleConnectionUpdate() override {}

    bool MayLeave() const;

    // He drops his connection now and then.
    const bool _isRestless;
    bool _isConnected = false;
    int _ticksAway = 0;
    Api::Client _client;
};

}
