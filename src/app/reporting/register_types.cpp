#include "app/reporting/register_types.h"

#include "app/reporting/crash_reporting.h"
#include "app/reporting/install_attribution.h"
#include "app/reporting/social_app_events.h"
#include "engine/describe/type_builder.h"

namespace App::Reporting
{

void RegisterReportingTypes(Lib::Engine::TypeTable& types)
{
    types.Add<FirebaseInitializer>();
    types.Add<CrashlyticsTestBehaviour>();
    types.Add<AppsFlyerObject>();
    types.Add<AppsFlyerWrapper>();
    types.Add<FacebookInitializer>();
}

}
