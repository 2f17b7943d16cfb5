#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Lib::Basis
{

struct DebugEvent
{
    // What developers follow of a client's start. Telemetry sends the member's name; the numbers are fixed.
    enum class ActionType : std::uint8_t
    {
        ResourceProvider_LoadStarted = 8,
        ResourceProvider_GotLocations = 9,
        ResourceProvider_LoadedBundles = 10,
        ResourceProvider_LoadedResources = 11,
        ResourceProvider_LoadCompleted = 12,
        ResourceProvider_LoadError = 13,
        ReceivedVersionSuccessResponse = 5,
    };
};
void Describe(Engine::EnumBuilder<DebugEvent::ActionType>& values);

}
