/*
 * Enters the server and client apps, the main object, the boot components and the settings data
 * model in the given type table. Both sides are entered, whichever of them the process will run.
 */
#include "app/register_types.h"

#include "app/boot/boot_behaviour.h"
#include "app/boot/boot_loading_screen_view.h"
#include "app/client/client_app.h"
#include "app/client/game_audio_manager.h"
#include "app/client/last_second_frame_rate_component.h"
#include "app/login/facade_ui_router_provider.h"
#include "app/main_object.h"
#include "server/managers/server_app.h"

namespace App
{

void RegisterAppTypes(Lib::Engine::TypeTable& types)
{
    types.Add<Server::ServerApp>();
    types.Add<Main>();
    types.Add<Boot::BootBehaviour>();
    types.Add<Boot::BootLoadingScreenView>();
    types.Add<Client::ClientApp>();
    types.Add<Client::GameAudioManager>();
    types.Add<Client::LastSecondFrameRateComponent>();
    types.Add<Client::FacadeUIRouterProvider>();
    types.Add<Mechanic::Settings::Model::GameSettingsDataModel>();
}

}
