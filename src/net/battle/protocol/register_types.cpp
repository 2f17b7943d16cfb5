#include "net/battle/protocol/register_types.h"

#include "net/battle/protocol/message_union.h"

namespace Api::Protocol
{

void RegisterProtocolTypes(Lib::Engine::TypeTable& types)
{
    for (auto& call : Message::CALLS.Members())
        call.Register(types);
    for (auto& event : Message::EVENTS.Members())
        event.Register(types);
}

}
