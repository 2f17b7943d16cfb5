#include "engine/net/datagram_filter.h"

#include <enet/enet.h>

#include <cstring>

namespace Lib::Engine
{

namespace
{

constexpr std::uint32_t MostFragments = 64;
constexpr std::int16_t MostAhead = 256;

std::uint16_t HeaderOf(std::span<const std::uint8_t> datagram)
{
    return datagram.size() < 2 ? 0xFFFF : static_cast<std::uint16_t>(datagram[0] << 8 | datagram[1]);
}

bool IsTooEarly(enet_uint16 number, enet_uint8 channel, std::span<const std::uint16_t> newest)
{
    if (channel >= newest.size())
        return false;
    // numbers begin again after the last one, so half of them are behind
    return static_cast<std::int16_t>(ENET_NET_TO_HOST_16(number) - newest[channel]) > MostAhead;
}

}

std::size_t FilterDatagram(std::span<std::uint8_t> datagram, std::span<const std::uint16_t> newest,
                           std::uint32_t connection)
{
    const std::uint16_t header = HeaderOf(datagram);
    const std::size_t headerSize = header & ENET_PROTOCOL_HEADER_FLAG_SENT_TIME ? sizeof(ENetProtocolHeader) : 2;
    if (datagram.size() < headerSize || header & ENET_PROTOCOL_HEADER_FLAG_COMPRESSED)
        return 0;

    std::size_t kept = headerSize;
    int messages = 0;
    for (auto rest = datagram.subspan(headerSize); !rest.empty();)
    {
        const std::uint8_t kind = rest[0] & ENET_PROTOCOL_COMMAND_MASK;
        const std::size_t size = kind < ENET_PROTOCOL_COMMAND_COUNT ? enet_protocol_command_size(kind) : 0;
        if (size == 0 || size > rest.size() || ++messages > ENET_PROTOCOL_MAXIMUM_PACKET_COMMANDS)
            return 0;

        ENetProtocol command;
        std::memcpy(&command, rest.data(), size);
        std::size_t content = 0;
        bool isEarly = false;
        switch (kind)
        {
        case ENET_PROTOCOL_COMMAND_SEND_RELIABLE:
            content = ENET_NET_TO_HOST_16(command.sendReliable.dataLength);
            isEarly = IsTooEarly(command.header.reliableSequenceNumber, command.header.channelID, newest);
            break;
        case ENET_PROTOCOL_COMMAND_SEND_UNSEQUENCED:
            content = ENET_NET_TO_HOST_16(command.sendUnsequenced.dataLength);
            break;
        case ENET_PROTOCOL_COMMAND_SEND_FRAGMENT:
            if (ENET_NET_TO_HOST_32(command.sendFragment.fragmentCount) > MostFragments)
                return 0;
            content = ENET_NET_TO_HOST_16(command.sendFragment.dataLength);
            isEarly = IsTooEarly(command.sendFragment.startSequenceNumber, command.header.channelID, newest);
            break;
        case ENET_PROTOCOL_COMMAND_DISCONNECT:
            if (ENET_NET_TO_HOST_32(command.disconnect.data) != connection)
                return 0;
            break;
        case ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE:
        case ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE_FRAGMENT:
            return 0;
        }
        if (content > rest.size() - size)
            return 0;
        if (!isEarly)
        {
            std::memmove(&datagram[kept], rest.data(), size + content);
            kept += size + content;
        }
        rest = rest.subspan(size + content);
    }
    return kept;
}

std::size_t SlotOfDatagram(std::span<const std::uint8_t> datagram)
{
    return HeaderOf(datagram) & ~(ENET_PROTOCOL_HEADER_FLAG_MASK | ENET_PROTOCOL_HEADER_SESSION_MASK) & 0xFFFF;
}

}
