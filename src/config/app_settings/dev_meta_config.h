#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace App::Settings
{

// A developer's own meta server, kept in a file of the data folder. It comes before all other addresses, but only in
// a developer's run: any other has none, and logs the attempt to change it.
struct DevMetaConfig
{
    static constexpr std::string_view DEV_META_CONFIG_FILENAME = "DevMetaConfig";

    std::string DevMetaIP;
    std::uint32_t DevMetaPort = 0;

    bool IsValid() const;

    // a damaged file is logged and counts as none
    static std::optional<DevMetaConfig> Load();
    // false also for an address that isn't valid
    static bool TrySave(std::string ip, std::uint32_t port);
    static void Delete();
};

}
