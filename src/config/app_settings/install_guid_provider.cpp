/*
 * Chooses between a configured, a per-process and a device identity. AppSettings is asked anew on
 * each call, so the answer follows the settings.
 */
#include "config/app_settings/install_guid_provider.h"

#include "config/app_settings/app_settings.h"
#include "core/basis/string_extension.h"
#include "engine/base/device_id.h"

namespace App::Settings
{

using Lib::Engine::Guid;

Guid InstallGuidProvider::GetInstallGuid()
{
    // Made once, at the first call, so that later calls in the same process agree.
    static const Guid anonymous = Guid::New();

    if (auto custom = AppSettings::TryGetCustomInstallId())
        return Guid::Parse(*custom);
    return AppSettings::IsAnonymous() ? anonymous : GetDeviceGuid();
}

Guid InstallGuidProvider::GetDeviceGuid()
{
    const auto id = Lib::Engine::DeviceUniqueId();
    // An MD5 hash has 16 bytes, exactly the size of a GUID, and the same device id gives the same
    // result each time.
    return AppSettings::IsMobileDevice() ? id : Lib::Basis::ToGuidAsMd5Hash(id.ToString());
}

}
