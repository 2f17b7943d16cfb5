/*
 * Declares the steps of a client's start as an enum, with the function that describes its members
 * to the engine.
 */
#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Lib::Basis
{

// Serves only as a scope for the enum; it holds no data.
struct DebugEvent
{
    // What developers follow of a client's start. Telemetry sends the member's name; the numbers are fixed.
    enum class ActionType : std::uint8_t
    {
        // Each number is written out, so inserting or removing a member can't shift the others. A
        // new one takes an unused number, from 24 up to the 255 that the underlying type allows.
        Launched = 0,
        Installed = 1,
        SentPreRegistrationRequest = 2,
        ReceivedPreRegistrationResponse = 3,
        SentAdjustRegistration = 4,
        ReceivedVersionSuccessResponse = 5,
        ReceivedVersionErrorResponse = 6,
        GotRegion = 7,
        ResourceProvider_LoadStarted = 8,
        ResourceProvider_GotLocations = 9,
        ResourceProvider_LoadedBundles = 10,
        ResourceProvider_LoadedResources = 11,
        ResourceProvider_LoadCompleted = 12,
        ResourceProvider_LoadError = 13,
        Lodestores_DownloadFinished = 14,
        Lodestores_BundleProviderError = 15,
        Lodestores_BundleProviderRetry = 16,
        Lodestores_BundleDownloaded = 17,
        Lodestores_BundleDownloadProgress = 18,
        Lodestores_BundleDownloadPaused = 19,
        Lodestores_BundleLoaded = 20,
        Battle_Reconnect = 21,
        LoadStageCompleted = 22,
        MainLoadingStageProgressReached = 23,
    };
};
// Standing in the enum's namespace, it can be found by argument-dependent lookup.
void Describe(Engine::EnumBuilder<DebugEvent::ActionType>& values);

}
