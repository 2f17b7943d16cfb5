#pragma once

#include "engine/net/udp_handshake.h"

#include <enet/enet.h>
#include <malloc.h>
#include <sanitizer/allocator_interface.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cstring>
#include <stdexcept>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

// Megabytes that this process has allocated. What it has freed doesn't count, though a sanitizer holds that back for
// long.
inline long AllocatedMegabytes()
{
#if __has_feature(address_sanitizer) || __has_feature(thread_sanitizer)
    return static_cast<long>(__sanitizer_get_current_allocated_bytes() >> 20);
#else
    const auto heap = mallinfo2();
    return static_cast<long>((heap.uordblks + heap.hblkhd) >> 20);
#endif
}

// A client that has the key, gets in like all others, and then sends what no honest one sends.
class Forger
{
public:
    Forger(int port, std::string_view key) : _host(enet_host_create(nullptr, 2, 4, 0, 0))
    {
        _host->checksum = enet_crc32;
        const ENetAddress server{htonl(INADDR_LOOPBACK), static_cast<enet_uint16>(port)};
        AskForPlace(server, key);
        _peer = enet_host_connect(_host, &server, 4, 0);
        ENetEvent event;
        _isConnected = enet_host_service(_host, &event, 10000) > 0 && event.type == ENET_EVENT_TYPE_CONNECT;
        enet_host_flush(_host); // the server waits for our answer
    }
    Forger(const Forger&) = delete;
    ~Forger() { enet_host_destroy(_host); }

    bool IsConnected() const { return _isConnected; }

    // with the place that it has already
    bool ConnectsAgain()
    {
        enet_host_connect(_host, &_peer->address, 4, 0);
        ENetEvent event;
        return enet_host_service(_host, &event, 300) > 0 && event.type == ENET_EVENT_TYPE_CONNECT;
    }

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

        const std::uint8_t content = 0;
        Send({{&fragment, sizeof fragment}, {const_cast<std::uint8_t*>(&content), 1}});
    }

    // A message whose turn never comes, since the first one of the channel is missing.
    void SendWaiting(enet_uint8 channel, int number, std::size_t length)
    {
        ENetProtocolSendReliable message{};
        message.header.command = ENET_PROTOCOL_COMMAND_SEND_RELIABLE | int{ENET_PROTOCOL_COMMAND_FLAG_ACKNOWLEDGE};
        message.header.channelID = channel;
        message.header.reliableSequenceNumber = htons(static_cast<std::uint16_t>(2 + number));
        message.dataLength = htons(static_cast<std::uint16_t>(length));
        std::vector<std::uint8_t> content(length, 1);
        Send({{&message, sizeof message}, {content.data(), length}});
    }

    // 32 empty messages whose turn comes after so many others.
    void SendEarly(int ahead)
    {
        std::array<ENetProtocolSendReliable, ENET_PROTOCOL_MAXIMUM_PACKET_COMMANDS> messages{};
        for (auto& message : messages)
        {
            message.header.command = ENET_PROTOCOL_COMMAND_SEND_RELIABLE | int{ENET_PROTOCOL_COMMAND_FLAG_ACKNOWLEDGE};
            message.header.reliableSequenceNumber = htons(static_cast<std::uint16_t>(++ahead));
        }
        Send({{messages.data(), sizeof messages}});
    }

private:
    void Send(std::vector<ENetBuffer> buffers)
    {
        // the header bears the number of the connection and the time, which an acknowledgement needs
        ENetProtocolHeader header{
            htons(static_cast<std::uint16_t>(_peer->outgoingPeerID |
                                             _peer->outgoingSessionID << ENET_PROTOCOL_HEADER_SESSION_SHIFT |
                                             ENET_PROTOCOL_HEADER_FLAG_SENT_TIME)),
            0};
        enet_uint32 seal = _peer->connectID;
        buffers.insert(buffers.begin(), {{&header, sizeof header}, {&seal, sizeof seal}});
        seal = enet_crc32(buffers.data(), buffers.size());
        enet_socket_send(_host->socket, &_peer->address, buffers.data(), buffers.size());
    }

    void AskForPlace(const ENetAddress& server, std::string_view key)
    {
        UdpRequest request{.Name = Guid::New(), .Secret = Guid::New()};
        std::ranges::copy(key, request.Key.begin());
        UdpAnswer answer;
        ENetBuffer sent{&request, sizeof request}, received{&answer, sizeof answer};
        ENetAddress from{};

        enet_socket_send(_host->socket, &server, &sent, 1);
        enet_uint32 condition = ENET_SOCKET_WAIT_RECEIVE;
        enet_socket_wait(_host->socket, &condition, 10000);
        enet_socket_receive(_host->socket, &from, &received, 1);
        request.Ticket = answer.Ticket;
        enet_socket_send(_host->socket, &server, &sent, 1);
    }

    ENetHost* _host;
    ENetPeer* _peer = nullptr;
    bool _isConnected = false;
    int _sent = 0;
};

}
