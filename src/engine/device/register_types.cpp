#include "engine/device/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine/device/network_reachability.h"
#include "engine/device/reporting_services.h"
#include "engine/device/system_language.h"

namespace Lib::Engine
{

void RegisterDeviceTypes(TypeTable& types)
{
    types.Add<SystemLanguage>();
    types.Add<NetworkReachability>();
    types.Add<ICrashReporting::LogLevel>();
}

}
