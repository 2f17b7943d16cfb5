/*
 * Logs why a template gave no component: the load's own error, or else a root without that
 * component.
 */
#include "engine/scene/component_reference.h"

#include "engine/base/engine_log.h"
#include "engine/base/error.h"

namespace Lib::Engine
{

void ReportNoOriginal(const std::string& key, const PendingLoad<>& load)
{
    EngineLog::Error("Failed to load blueprint by guid {0}: {1}.", key,
                     load.Error() ? DescribeError(load.Error()) : std::string("its root lacks the component"));
}

}
