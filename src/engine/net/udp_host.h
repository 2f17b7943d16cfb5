#pragma once

#include "engine/net/udp_manager.h"

#include <memory>
#include <string>

namespace Lib::Engine
{

// The socket of a manager and the thread that serves it. Its end tells all peers, joins the thread and
// frees the port, within milliseconds.
class UdpHost
{
public:
    static std::unique_ptr<UdpHost> Listen(const UdpSettings& settings, std::shared_ptr<UdpExchange> exchange, int port,
                                           const std::string& address);
    static std::unique_ptr<UdpHost> Connect(const UdpSettings& settings, std::shared_ptr<UdpExchange> exchange,
                                            std::shared_ptr<Peer> server, std::string address, int port,
                                            const UdpPass& pass);

    virtual ~UdpHost() = default;

    // of a server
    virtual int Port() const = 0;

    // For the main thread, before and after what it does with the network in a frame. While frames come and little
    // arrives, a server works only then: its thread would wake for each datagram.
    virtual void ServeFrame() = 0;
};

}
