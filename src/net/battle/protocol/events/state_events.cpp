/*
 * Describes three events of one field each, all at key 0. The number in the event union, not the
 * key, tells the receiver which of them it has.
 */
#include "net/battle/protocol/events/state_events.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::Events
{

void BattleStateEvent::Describe(Lib::Engine::TypeBuilder<BattleStateEvent>& type)
{
    type.Define({FIELD(State, .Key = 0)});
}

void BattlePlayerInfoMappingEvent::Describe(Lib::Engine::TypeBuilder<BattlePlayerInfoMappingEvent>& type)
{
    type.Define({FIELD(PlayerMapping, .Key = 0)});
}

void IdentityFabricInitEvent::Describe(Lib::Engine::TypeBuilder<IdentityFabricInitEvent>& type)
{
    type.Define({FIELD(OwnerId, .Key = 0)});
}

}
