#pragma once

// What the events of clients have in common.

#include "engine/base/guid.h"
#include "engine/describe/forward.h"
#include "telemetry/upload/statistics_event.h"

#include <cstdint>
#include <optional>
#include <string>

namespace App::Statistics::Client::Events
{

struct AnonymousClientEventBase : Lib::Net::Statistics::IStatisticsEventPayload
{
    Lib::Engine::Guid InstallId;
    Lib::Engine::Guid SessionId; // one for each run of the process
    std::string BuildTag;
    float PlatformId = 0;

    static void Describe(Lib::Engine::TypeBuilder<AnonymousClientEventBase>& type);
};

struct ClientEventBase : AnonymousClientEventBase
{
    std::string ProfileId;
    bool IsDeveloper = false;
    std::string Flags; // A/B flags, joined by commas
    std::string Country;
    bool IsOrganic = false;

    static void Describe(Lib::Engine::TypeBuilder<ClientEventBase>& type);
};

struct ClientBattleEventBase : ClientEventBase
{
    std::optional<std::string> BattleId; // none outside of battles

    // whether it is usual outside of battles too
    virtual bool IgnoreNoBattleIdWarning() const { return false; }

    static void Describe(Lib::Engine::TypeBuilder<ClientBattleEventBase>& type);
};

// Sizes are megabytes.
struct DeviceMembers
{
    std::string DeviceModel;
    std::int32_t MemorySize = 0;
    std::int32_t AvailableMem = 0;
    std::string ProcessorType;
    std::string GraphicDeviceName;
    std::int32_t GraphicMemSize = 0;

    static void Describe(Lib::Engine::TypeBuilder<DeviceMembers>& type);
};

// Of a step of a tutorial.
enum class StepStatus : std::int32_t
{
    Started = 0,
    Finished = 1,
};
void Describe(Lib::Engine::EnumBuilder<StepStatus>& values);

}
