#pragma once

#include <enet/enet.h>

#include <array>
#include <chrono>
#include <cstring>
#include <fstream>
#include <stdexcept>
#include <vector>

namespace Lib::Engine
{

// Megabytes of memory that this process really uses.
inline long ResidentMegabytes()
{
    long all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * 4096 >> 20;
}

// A client that has the key and then sends what no honest one sends.
class Forger
{
public:
    Forger(int port, std::uint32_t key) : _host(enet_host_create(nullptr, 1, 4, 0, 0))
    {
        ENetAddress server{htonl(INADDR_LOOPBACK), static_cast<enet_uint16>(port)};
        _peer = enet_host_connect(_host, &server, 4, key);
        ENetEvent event;
        _isConnected = enet_host_service(_host, &event, 1000) > 0 && event.type == ENET_EVENT_TYPE_CONNECT;
        enet_host_flush(_host); // the server waits for our answer
    }
    Forger(const Forger&) = delete;
    ~Forger() { enet_host_destroy(_host); }

    bool IsConnected() const { return _isConnected; }

    // The first piece of a message that claims to have so many. Each call begins another message.
    void SendFragment(std::uint32_t count, std::uint32_t totalLength)
    {
        ENetProtocolSendFragment fragment{};
        fragment.header.command = ENET_PROTOCOL_COMMAND_SEND_FRAGMENT | int{ENET_PROTOCOL_COMMAND_FLAG_ACKNOWLEDGE};
        fragment.header.channelID = static_cast<enet_uint8>(_sent % 4);
        fragment.startSequenceNumber = htons(static_cast<std::uint16_t>(2 + _sent++ / 4));
        fragment.header.reliableSequenceNumber = fragment.startSequenceNumber;
        fragment.dataLength = htons(1);
        fragment.fragmentCount = htonl(count);
        fragment.totalLength = htonl(totalLength);

        // the header bears the number of the connection and the time, which an acknowledgement needs
        std::array<std::uint8_t, sizeof(ENetProtocolHeader) + sizeof fragment + 1> datagram{};
        const auto id = htons(static_cast<std::uint16_t>(
            _peer->outgoingPeerID | _peer->outgoingSessionID << ENET_PROTOCOL_HEADER_SESSION_SHIFT |
            ENET_PROTOCOL_HEADER_FLAG_SENT_TIME));
        std::memcpy(datagram.data(), &id, sizeof id);
        std::memcpy(datagram.data() + sizeof(ENetProtocolHeader), &fragment, sizeof fragment);
        ENetBuffer buffer{datagram.data(), datagram.size()};
        enet_socket_send(_host->socket, &_peer->address, &buffer, 1);
    }

private:
    ENetHost* _host;
    ENetPeer* _peer = nullptr;
    bool _isConnected = false;
    int _sent = 0;
};

}
