#include "core/basis/debug_event.h"

#include "engine/describe/type_builder.h"

namespace Lib::Basis
{

void Describe(Engine::EnumBuilder<DebugEvent::ActionType>& values)
{
    values.Define({VALUE(ResourceProvider_LoadStarted), VALUE(ResourceProvider_GotLocations),
                   VALUE(ResourceProvider_LoadedBundles), VALUE(ResourceProvider_LoadedResources),
                   VALUE(ResourceProvider_LoadCompleted), VALUE(ResourceProvider_LoadError),
                   VALUE(ReceivedVersionSuccessResponse)});
}

}
