#include "engine/net/datagram_filter.h"

#include <enet/enet.h>

#include <cstring>

namespace Lib::Engine
{

namespace
{

constexpr std::uint32_t MostFragments = 64;

std::uint16_t HeaderOf(std::span<const std::uint8_t> datagram)
{
    return datagram.size() < 2 ? 0xFFFF : static_cast<std::uint16_t>(datagram[0] << 8 | datagram[1]);
}

}

bool IsAcceptableDatagram(std::span<const std::uint8_t> datagram, std::optional<std::uint32_t> key)
{
    const std::uint16_t header = HeaderOf(datagram);
    const std::size_t headerSize = header & ENET_PROTOCOL_HEADER_FLAG_SENT_TIME ? sizeof(ENetProtocolHeader) : 2;
    if (datagram.size() < headerSize || header & ENET_PROTOCOL_HEADER_FLAG_COMPRESSED)
        return false;

    for (auto rest = datagram.subspan(headerSize); !rest.empty();)
    {
        const std::uint8_t kind = rest[0] & ENET_PROTOCOL_COMMAND_MASK;
        const std::size_t size = kind < ENET_PROTOCOL_COMMAND_COUNT ? enet_protocol_command_size(kind) : 0;
        if (size == 0 || size > rest.size())
            return false;

        ENetProtocol command;
        std::memcpy(&command, rest.data(), size);
        std::size_t content = 0;
        switch (kind)
        {
        case ENET_PROTOCOL_COMMAND_CONNECT:
            if (!key || ENET_NET_TO_HOST_32(command.connect.data) != *key)
                return false;
            break;
        case ENET_PROTOCOL_COMMAND_SEND_RELIABLE:
            content = ENET_NET_TO_HOST_16(command.sendReliable.dataLength);
            break;
        case ENET_PROTOCOL_COMMAND_SEND_UNSEQUENCED:
            content = ENET_NET_TO_HOST_16(command.sendUnsequenced.dataLength);
            break;
        case ENET_PROTOCOL_COMMAND_SEND_FRAGMENT:
            if (ENET_NET_TO_HOST_32(command.sendFragment.fragmentCount) > MostFragments)
                return false;
            content = ENET_NET_TO_HOST_16(command.sendFragment.dataLength);
            break;
        case ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE:
        case ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE_FRAGMENT:
            return false;
        }
        if (content > rest.size() - size)
            return false;
        rest = rest.subspan(size + content);
    }
    return true;
}

std::size_t SlotOfDatagram(std::span<const std::uint8_t> datagram)
{
    return HeaderOf(datagram) & ~(ENET_PROTOCOL_HEADER_FLAG_MASK | ENET_PROTOCOL_HEADER_SESSION_MASK) & 0xFFFF;
}

}
