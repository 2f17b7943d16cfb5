#include "net/battle/transport/battle_frame.h"

#include "config/app_settings/app_settings.h"
#include "config/app_settings/install_guid_provider.h"
#include "core/logging/debug_logger.h"
#include "engine/assets/digest.h"

namespace Lib::Net::GlobalUdp
{

Engine::UdpSettings MakeUdpSettings()
{
    using App::Settings::AppSettings;
    return {
        .Key = CONNECTION_KEY,
        .SimulateLatency = AppSettings::SimulateLatency,
        .SimulateLoss = AppSettings::SimulatePacketLoss,
    };
}

Engine::Guid DeviceProof()
{
    const auto install = App::Settings::InstallGuidProvider::GetInstallGuid();
    return Engine::Guid::Parse(Engine::DigestOf("battle " + install.ToString()).substr(0, 32));
}

std::string WatchwordOf(const std::string& battleId)
{
    const auto id = Engine::Guid::TryParse(battleId);
    return id ? id->ToString() : battleId;
}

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
