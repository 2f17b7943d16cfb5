/*
 * Puts the player's finish data at key 0, the record's only field.
 */
#include "net/battle/protocol/events/result_events.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::Events
{

void BattleResultEvent::Describe(Lib::Engine::TypeBuilder<BattleResultEvent>& type)
{
    type.Define({FIELD(PlayerFinishData, .Key = 0)});
}

}
