#include "engine/net/datagram_filter.h"

#include <enet/enet.h>
#include <zlib.h>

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

// Over the whole datagram, with the connection's number where the seal will be.
std::uint32_t SealOf(std::span<std::uint8_t> datagram, std::size_t place, std::uint32_t connection)
{
    std::memcpy(&datagram[place], &connection, sizeof connection);
    return ENET_HOST_TO_NET_32(static_cast<enet_uint32>(crc32_z(0, datagram.data(), datagram.size())));
}

}

std::size_t FilterDatagram(std::span<std::uint8_t> datagram, std::span<const std::uint16_t> newest,
                           std::uint32_t connection)
{
    const std::uint16_t header = HeaderOf(datagram);
    const std::size_t sealPlace = header & ENET_PROTOCOL_HEADER_FLAG_SENT_TIME ? sizeof(ENetProtocolHeader) : 2;
    std::uint32_t seal;
    const std::size_t headerSize = sealPlace + sizeof seal;
    if (datagram.size() < headerSize || header & ENET_PROTOCOL_HEADER_FLAG_COMPRESSED)
        return 0;
    std::memcpy(&seal, &datagram[sealPlace], sizeof seal);
    if (SealOf(datagram, sealPlace, connection) != seal)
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

    // the library looks at it again
    if (kept < datagram.size())
        seal = SealOf(datagram.first(kept), sealPlace, connection);
    std::memcpy(&datagram[sealPlace], &seal, sizeof seal);
    return kept;
}

std::size_t SlotOfDatagram(std::span<const std::uint8_t> datagram)
{
    return HeaderOf(datagram) & ~(ENET_PROTOCOL_HEADER_FLAG_MASK | ENET_PROTOCOL_HEADER_SESSION_MASK) & 0xFFFF;
}

}
