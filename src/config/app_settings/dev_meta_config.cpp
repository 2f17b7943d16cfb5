/*
 * Reads, writes and deletes a developer's meta server address as a small JSON file. Load, TrySave
 * and Delete each ask AppSettings::IsInEngineEditor first, so in a player's run they leave the
 * file alone. Read checks the types of the two members, while IsValid judges their values; TrySave
 * applies IsValid before it writes, but Load doesn't, so whoever loads has to ask it.
 */
#include "config/app_settings/dev_meta_config.h"

#include "config/app_settings/app_settings.h"
#include "core/logging/debug_logger.h"
#include "engine/assets/json.h"
#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/folders.h"

namespace App::Settings
{

using namespace Lib::Engine;
using Logging::DebugLogger;

static constexpr const char* IpKey = "_devMetaIP";
static constexpr const char* PortKey = "_devMetaPort";

static Files::Path FilePath()
{
    return CurrentFolders().PersistentData / (std::string(DevMetaConfig::DEV_META_CONFIG_FILENAME) + ".asset");
}

static DevMetaConfig Read(const JsonValue& json)
{
    auto *ip = json.Find(IpKey), *port = json.Find(PortKey);
    // The range is checked before the cast below, which would wrap a bad number silently: -1 would
    // become 4294967295.
    if (!ip || !ip->AsText() || !port || !port->AsInteger() || !std::in_range<std::uint32_t>(*port->AsInteger()))
        throw FormatError("It needs an address and a port.");
    return {*ip->AsText(), static_cast<std::uint32_t>(*port->AsInteger())};
}

bool DevMetaConfig::IsValid() const
{
    // The address only has to hold something besides blanks; its form isn't checked. Port 0 and
    // port 65535 are both refused.
    return DevMetaIP.find_first_not_of(" \t\r\n") != std::string::npos && DevMetaPort >= 1 && DevMetaPort <= 65534;
}

std::optional<DevMetaConfig> DevMetaConfig::Load()
{
    if (!AppSettings::IsInEngineEditor() || !Files::Exists(FilePath()))
        return {};
    try
    {
        return Read(ParseJson(Files::ReadText(FilePath())));
    }
    catch (const Error& error)
    {
        DebugLogger::LogError(FilePath().string() + ": " + error.Message());
        return {};
    }
}

bool DevMetaConfig::TrySave(std::string ip, std::uint32_t port)
{
    if (!AppSettings::IsInEngineEditor())
        return DebugLogger::LogErrorWithType(false, "DevMetaConfig.TrySave() is called in the player!");
    // The check gets a copy of `ip`, because the text itself is moved into the JSON afterwards.
    if (!DevMetaConfig{ip, port}.IsValid())
        return false;
    const JsonValue::Object members{{IpKey, std::move(ip)}, {PortKey, std::int64_t(port)}};
    Files::WriteWhole(FilePath(), WriteJson(members, JsonLayout::Readable));
    return true;
}

void DevMetaConfig::Delete()
{
    if (AppSettings::IsInEngineEditor())
        Files::Delete(FilePath());
    else
        DebugLogger::LogError("DevMetaConfig.Delete() is called in the player!");
}

}
