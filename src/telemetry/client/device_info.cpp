#include "telemetry/client/device_info.h"

#include "config/app_settings/app_settings.h"
#include "engine/base/folders.h"
#include "engine/base/text.h"
#include "engine/device/device.h"

#include <fstream>

namespace App::Statistics::Client
{

using namespace Lib::Engine;

namespace
{

std::string FirstLine(const char* path)
{
    std::string line;
    std::getline(std::ifstream(path), line);
    return line.substr(0, line.find('\0'));
}

// of the first line "name : value"
std::string ValueOf(const char* path, std::string_view name)
{
    std::ifstream file(path);
    for (std::string text; std::getline(file, text);)
    {
        const std::string_view line = text;
        if (auto colon = line.find(':'); colon != line.npos && Trim(line.substr(0, colon)) == name)
            return std::string(Trim(line.substr(colon + 1)));
    }
    return {};
}

std::int32_t Megabytes(std::uint64_t bytes) { return static_cast<std::int32_t>(bytes / MemInfo::MB); }

std::int32_t Memory(std::string_view name)
{
    const auto amount = ValueOf("/proc/meminfo", name); // "16384 kB"
    return Megabytes(TryParseInt<std::uint64_t>(Split(amount, ' ').front()).value_or(0) * 1024);
}

}

std::int32_t MemInfo::GetTotalMemory() { return Memory("MemTotal"); }
std::int32_t MemInfo::GetAvailMemory()
{
    return Settings::AppSettings::IsAndroidPlatform() ? Memory("MemAvailable") : 0;
}

std::string DeviceInfo::DeviceModel()
{
    // phones and boards name themselves; of other machines the system's name must do
    auto model = FirstLine("/proc/device-tree/model");
    return model.empty() ? FirstLine("/proc/sys/kernel/ostype") : model;
}

std::string DeviceInfo::ProcessorType()
{
    auto name = ValueOf("/proc/cpuinfo", "model name");
    return name.empty() ? ValueOf("/proc/cpuinfo", "Hardware") : name;
}

std::string DeviceInfo::GraphicDeviceName() { return Device::GraphicsName; }
std::int32_t DeviceInfo::GraphicMemSize() { return Device::GraphicsMemory; }

DeviceInfo::DiskSpace DeviceInfo::Storage()
{
    std::error_code error;
    const auto space = std::filesystem::space(CurrentFolders().PersistentData, error);
    return error ? DiskSpace{} : DiskSpace{Megabytes(space.available), Megabytes(space.capacity)};
}

}
