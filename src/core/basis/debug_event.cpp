/*
 * Gives the engine's type description the members of the start-up event enum, so that they can be
 * handled by name.
 */
#include "core/basis/debug_event.h"

#include "engine/describe/type_builder.h"

namespace Lib::Basis
{

void Describe(Engine::EnumBuilder<DebugEvent::ActionType>& values)
{
    // This list is written by hand and not derived from the enum, so a member added there needs an
    // entry here too. The entries keep the order of the declared numbers, from Launched to
    // MainLoadingStageProgressReached, which makes a gap easy to spot.
    values.Define({
        VALUE(Launched),
        VALUE(Installed),
        VALUE(SentPreRegistrationRequest),
        VALUE(ReceivedPreRegistrationResponse),
        VALUE(SentAdjustRegistration),
        VALUE(ReceivedVersionSuccessResponse),
        VALUE(ReceivedVersionErrorResponse),
        VALUE(GotRegion),
        VALUE(ResourceProvider_LoadStarted),
        VALUE(ResourceProvider_GotLocations),
        VALUE(ResourceProvider_LoadedBundles),
        VALUE(ResourceProvider_LoadedResources),
        VALUE(ResourceProvider_LoadCompleted),
        VALUE(ResourceProvider_LoadError),
        VALUE(Lodestores_DownloadFinished),
        VALUE(Lodestores_BundleProviderError),
        VALUE(Lodestores_BundleProviderRetry),
        VALUE(Lodestores_BundleDownloaded),
        VALUE(Lodestores_BundleDownloadProgress),
        VALUE(Lodestores_BundleDownloadPaused),
        VALUE(Lodestores_BundleLoaded),
        VALUE(Battle_Reconnect),
        VALUE(LoadStageCompleted),
        VALUE(MainLoadingStageProgressReached),
    });
}

}
