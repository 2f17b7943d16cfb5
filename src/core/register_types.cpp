/*
 * Adds the core module's described types to the table that the caller passes in: ranges and small
 * sets, the debug event's action type, then error reporting and logging types. Nothing is kept
 * here between calls.
 */
#include "core/register_types.h"

#include "core/basis/debug_event.h"
#include "core/logging/error_report_client.h"
#include "core/logging/log_lifecycle_events_behaviour.h"
#include "core/logging/sized_log_file_handler.h"
#include "core/struct/fixed_ushort_set4.h"
#include "core/struct/ranges.h"
#include "engine/describe/type_builder.h"

namespace Lib
{

void RegisterCoreTypes(Engine::TypeTable& types)
{
    types.Add<Struct::FloatRange>();
    types.Add<Struct::IntRange>();
    types.Add<Struct::FixedUshortSet4>();

    types.Add<Basis::DebugEvent::ActionType>();
    types.Add<App::SentryIntegration::ErrorReportClient>();
    types.Add<App::SentryIntegration::SentrySdkAdderComponent>();
    types.Add<Engine::SizedLogFileFinalizer>();
    types.Add<Engine::LogLifecycleEventsBehaviour>();
}

}
