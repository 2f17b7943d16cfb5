#include "core/logging/log_lifecycle_events_behaviour.h"

#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"

#include <utility>

namespace Lib::Engine
{

void LogLifecycleEventsBehaviour::Log(std::string_view message) const { DEBUG_LOG(Text(), message, this); }

void LogLifecycleEventsBehaviour::OnUpdate()
{
    if (!std::exchange(_firstUpdate, true))
        Log("First Update");
}

void LogLifecycleEventsBehaviour::Describe(TypeBuilder<LogLifecycleEventsBehaviour>& type)
{
    type.Define<SceneBehaviour>({});
}

}
