#include "app/register_types.h"

#include "app/main_object.h"
#include "server/managers/server_app.h"

namespace App
{

void RegisterAppTypes(Lib::Engine::TypeTable& types)
{
    types.Add<Server::ServerApp>();
    types.Add<Main>();
}

}
