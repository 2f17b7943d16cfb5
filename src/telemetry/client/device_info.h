#pragma once

#include <cstdint>
#include <string>

// The device, as telemetry describes it. Each question asks the system anew; what it doesn't tell is empty or 0.

namespace App::Statistics::Client
{

// in megabytes
struct MemInfo
{
    static constexpr std::int64_t MB = 1048576;

    static std::int32_t GetTotalMemory();
    // only phones tell
    static std::int32_t GetAvailMemory();
};

struct DeviceInfo
{
    struct DiskSpace
    {
        std::int32_t FreeMb = 0;
        std::int32_t TotalMb = 0;
    };

    static std::string DeviceModel();
    static std::string ProcessorType();
    static std::string GraphicDeviceName();
    static std::int32_t GraphicMemSize();

    // where the program keeps its data
    static DiskSpace Storage();
};

}
