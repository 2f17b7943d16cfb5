/*
 * Fills the type table by calling the registration of one module after the other, from the engine
 * through configuration, protocols and services up to views and screens, and then seals it. It
 * holds no state of its own: everything ends up in the table that the caller passes in. A new
 * module needs both its include and its call here.
 */
#include "register_all_types.h"

#include "app/meta/register_routes.h"
#include "app/notifications/register_types.h"
#include "app/register_types.h"
#include "app/reporting/register_types.h"
#include "app/views/register_types.h"
#include "bots/register_types.h"
#include "client/battle/input/register_types.h"
#include "client/battle/world/register_types.h"
#include "client/presentation/register_types.h"
#include "config/register_types.h"
#include "core/register_types.h"
#include "engine/animation/register_types.h"
#include "engine/assets/register_types.h"
#include "engine/audio/register_types.h"
#include "engine/describe/type_table.h"
#include "engine/device/register_types.h"
#include "engine/ecs/register_types.h"
#include "engine/input/register_types.h"
#include "engine/net/register_types.h"
#include "engine/physics2d/register_types.h"
#include "engine/render/register_types.h"
#include "engine/scene/register_types.h"
#include "engine/tween/register_types.h"
#include "engine/ui/register_types.h"
#include "engine_support/register_types.h"
#include "meta/register_types.h"
#include "net/battle/protocol/register_types.h"
#include "net/meta/protocol/register_types.h"
#include "screens/register_types.h"
#include "server/tutorial/register_types.h"
#include "telemetry/register_types.h"
#include "tools/benchmarks/register_types.h"
#include "ui/register_types.h"

void RegisterAllTypes(Lib::Engine::TypeTable& types)
{
    // The order of these calls is what counts, not that of the includes. Moving a line shifts the
    // place of every type registered after it.
    Lib::Engine::RegisterAssetTypes(types);
    Lib::Engine::RegisterSceneTypes(types);
    Lib::Engine::RegisterTweenTypes(types);
    Lib::Engine::RegisterNetTypes(types);
    Lib::Engine::RegisterPhysicsTypes(types);
    Lib::Engine::RegisterRenderTypes(types);
    Lib::Engine::RegisterAnimationTypes(types);
    Lib::Engine::RegisterInputTypes(types);
    Lib::Engine::RegisterDeviceTypes(types);
    Lib::Engine::RegisterAudioTypes(types);
    Lib::Engine::RegisterUiTypes(types);
    Lib::RegisterCoreTypes(types);
    Lib::Engine::RegisterEngineSupportTypes(types);
    Mechanic::RegisterConfigTypes(types);
    // These belong to the engine but come after the configuration types, so the calls are not
    // simply grouped by namespace.
    Lib::Engine::RegisterEcsTypes(types);
    Api::Protocol::RegisterProtocolTypes(types);
    Api::Protocol::RegisterMetaApiTypes(types);
    App::Statistics::RegisterTelemetryTypes(types);
    Mechanic::Meta::RegisterMetaServiceTypes(types);
    Mechanic::Battle::Impl::Server::Bots::RegisterBotTypes(types);
    Mechanic::Battle::Tutorial::RegisterTutorialTypes(types);
    // This is another module than the engine's RegisterUiTypes further up, and both are needed.
    Lib::Engine::UI::RegisterUiFrameworkTypes(types);
    App::Client::Meta::Routes::RegisterMetaRoutes(types);
    App::Client::Shared::RegisterSharedViews(types);
    App::Notifications::RegisterNotificationTypes(types);
    App::Reporting::RegisterReportingTypes(types);
    App::RegisterAppTypes(types);
    // The engine has a function of the same name, called above. Only the namespace tells the two
    // apart, so it must be written out.
    App::Client::Battle::RegisterInputTypes(types);
    Mechanic::Battle::Impl::Client::RegisterClientWorldTypes(types);
    Mechanic::RegisterPresentationTypes(types);
    App::Benchmarks::RegisterBenchmarkTypes(types);
    Mechanic::RegisterScreenTypes(types);
    // Has to stay the last call, because a registration below it would meet a table that is
    // already closed.
    types.Seal();
}
