#include "net/battle/transport/global_udp_network.h"

#include "net/battle/transport/event_poller.h"
#include "net/battle/transport/global_udp_client_resource.h"
#include "net/battle/transport/global_udp_server_resource.h"

namespace Lib::Net
{

GlobalUdpNetwork::GlobalUdpNetwork() : _poller(std::make_shared<GlobalUdp::EventPoller>()) {}

void GlobalUdpNetwork::Process() { _poller->Process(); }

std::shared_ptr<IClientResource> GlobalUdpNetwork::CreateClientResource(std::string address, std::uint32_t port,
                                                                        std::string battleId)
{
    return std::make_shared<GlobalUdp::GlobalUdpClientResource>(std::move(address), port, std::move(battleId), _poller);
}

std::shared_ptr<IServerResource> GlobalUdpNetwork::CreateServerResource(std::uint32_t port, const std::string& address)
{
    return std::make_shared<GlobalUdp::GlobalUdpServerResource>(port, address, _poller);
}

}
