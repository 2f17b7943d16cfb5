#include "engine/net/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine/net/udp_manager.h"

namespace Lib::Engine
{

void RegisterNetTypes(TypeTable& types)
{
    types.Add<DeliveryMethod>();
    types.Add<ConnectionState>();
    types.Add<DisconnectReason>();
    types.Add<SocketError>();
}

}
