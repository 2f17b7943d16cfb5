#pragma once

#include "net/battle/transport/client_connection.h"

#include <cstdint>
#include <string>

namespace Lib::Net::GlobalUdp
{

class EventPoller;

class GlobalUdpClientResource final : public IClientResource
{
public:
    GlobalUdpClientResource(std::string address, std::uint32_t port, std::string battleId,
                            std::shared_ptr<EventPoller> poller);

    std::shared_ptr<IClientConnection> CreateConnection(const Engine::Guid& client) override;

private:
    const std::string _address;
    const std::uint32_t _port;
    const std::string _battleId;
    const std::shared_ptr<EventPoller> _poller;
    std::uint32_t _connectionCounter = 0;
};

}
