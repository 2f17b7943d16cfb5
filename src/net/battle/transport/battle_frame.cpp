#include "net/battle/transport/battle_frame.h"

#include "core/logging/debug_logger.h"

namespace Lib::Net::GlobalUdp
{

Engine::UdpSettings MakeUdpSettings() { return {.Key = CONNECTION_KEY}; }

void SendFrame(Engine::Peer& peer, std::span<const std::uint8_t> frame, Engine::DeliveryMethod deliveryMethod)
{
    try
    {
        peer.Send(frame, deliveryMethod);
    }
    catch (const std::exception& error)
    {
        Engine::Logging::DebugLogger::LogError(
            Engine::Format("{0} delivery method: {1}", error.what(), deliveryMethod));
    }
}

}
