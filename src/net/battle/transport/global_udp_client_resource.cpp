#include "net/battle/transport/global_udp_client_resource.h"

#include "net/battle/transport/client_udp_connection.h"

namespace Lib::Net::GlobalUdp
{

GlobalUdpClientResource::GlobalUdpClientResource(std::string address, std::uint32_t port, std::string battleId,
                                                 std::shared_ptr<EventPoller> poller)
    : _address(std::move(address)),
      _port(port),
      _battleId(std::move(battleId)),
      _poller(std::move(poller))
{}

std::shared_ptr<IClientConnection> GlobalUdpClientResource::CreateConnection(const Engine::Guid& client)
{
    return std::make_shared<ClientUdpConnection>(++_connectionCounter, client, _battleId, _address, _port, _poller);
}

}
