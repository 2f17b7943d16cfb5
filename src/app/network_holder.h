#pragma once

#include "net/battle/transport/global_udp_network.h"

#include <optional>

namespace App
{

// The battle connections of the process, from when somebody first needs one.
class NetworkHolder
{
public:
    Lib::Net::GlobalUdpNetwork& Network() { return _network ? *_network : _network.emplace(); }

    void Process()
    {
        if (_network)
            _network->Process();
    }

private:
    std::optional<Lib::Net::GlobalUdpNetwork> _network;
};

}
