#include "net/battle/protocol/events/state_events.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::Events
{

void BattleStateEvent::Describe(Lib::Engine::TypeBuilder<BattleStateEvent>& type) { type.Define({}); }
void BattlePlayerInfoMappingEvent::Describe(Lib::Engine::TypeBuilder<BattlePlayerInfoMappingEvent>& type)
{
    type.Define({});
}
void IdentityFabricInitEvent::Describe(Lib::Engine::TypeBuilder<IdentityFabricInitEvent>& type) { type.Define({}); }

}
