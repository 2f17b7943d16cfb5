#pragma once

#include "engine/net/udp_manager.h"

#include <cstdint>
#include <memory>
#include <string>

namespace Lib::Net
{

class IClientResource;
class IServerResource;

namespace GlobalUdp
{

class EventPoller;

}

// All battle connections of the process, those of the client as well as the server's. Whoever runs the
// frames calls Process once in each: every callback of a connection comes from there.
class GlobalUdpNetwork
{
public:
    GlobalUdpNetwork();

    void Process();

    // Who doesn't know the id of the server's battle is a stranger there.
    std::shared_ptr<IClientResource> CreateClientResource(std::string address, std::uint32_t port,
                                                          std::string battleId = {});

    // It listens already, as UdpManager::Listen does. Port 0 is any free one. Throws an IoError when the port is taken.
    std::shared_ptr<IServerResource> CreateServerResource(std::uint32_t port, const std::string& address);

private:
    const std::shared_ptr<GlobalUdp::EventPoller> _poller;
};

}
