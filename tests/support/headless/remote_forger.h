#pragma once

#include "engine/base/guid.h"
#include "engine/net/udp_manager.h"
#include "tests/support/headless/forged_calls.h"

#include <optional>

namespace Headless
{

// Has the connection key, and sends forged calls to the server on this machine.
class RemoteForger
{
public:
    // With an id he stays that player, who has been told the battle's. Without one he comes again and again, each time
    // as somebody new.
    RemoteForger(std::optional<Lib::Engine::Guid> id, std::string battleId, int port, std::int64_t seed)
        : _id(id),
          _battleId(std::move(battleId)),
          _port(port),
          _calls(seed)
    {}

    void Tick();

private:
    void Connect();

    const std::optional<Lib::Engine::Guid> _id;
    const std::string _battleId;
    const int _port;
    ForgedCalls _calls;

    std::unique_ptr<Lib::Engine::UdpManager> _manager;
    std::shared_ptr<Lib::Engine::Peer> _server;
    Lib::Engine::Guid _name;
    int _ticksConnected = 0;
};

}
