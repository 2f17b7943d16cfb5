/*
 * Gives the codec the wire layout of the simple calls. A call without fields defines an empty
 * record, so its number in the call union is all that it tells the server. The others put their
 * one field at key 0.
 */
#include "net/battle/protocol/calls/battle_calls.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::Calls
{

void MatchingInvalidateCall::Describe(Lib::Engine::TypeBuilder<MatchingInvalidateCall>& type) { type.Define({}); }
void BattleInvalidateCall::Describe(Lib::Engine::TypeBuilder<BattleInvalidateCall>& type) { type.Define({}); }
void BattleStartPositionsCall::Describe(Lib::Engine::TypeBuilder<BattleStartPositionsCall>& type) { type.Define({}); }
void BattleConfirmPositionCall::Describe(Lib::Engine::TypeBuilder<BattleConfirmPositionCall>& type) { type.Define({}); }
void BattleSelectPositionCall::Describe(Lib::Engine::TypeBuilder<BattleSelectPositionCall>& type)
{
    type.Define({FIELD(PointId, .Key = 0)});
}

void BattleCollectLootCall::Describe(Lib::Engine::TypeBuilder<BattleCollectLootCall>& type)
{
    // Only the identity travels, so the receiver has to find the loot by it.
    type.Define({FIELD(LootId, .Key = 0)});
}

void BattleSettingsCall::Describe(Lib::Engine::TypeBuilder<BattleSettingsCall>& type) { type.Define({}); }
void BattleScrollSpectatorCall::Describe(Lib::Engine::TypeBuilder<BattleScrollSpectatorCall>& type)
{
    type.Define({FIELD(Direction, .Key = 0)});
}

}
