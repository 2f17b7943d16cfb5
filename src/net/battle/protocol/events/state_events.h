#pragma once

#include "engine/describe/forward.h"
#include "net/battle/protocol/events/base_event.h"

namespace Api::Protocol::Message::Events
{

struct BattleStateEvent final : IBaseEvent
{
    static void Describe(Lib::Engine::TypeBuilder<BattleStateEvent>& type);
};

// Names and kinds of all players.
struct BattlePlayerInfoMappingEvent final : IBaseEvent
{
    static void Describe(Lib::Engine::TypeBuilder<BattlePlayerInfoMappingEvent>& type);
};

struct IdentityFabricInitEvent final : IBaseEvent
{
    static void Describe(Lib::Engine::TypeBuilder<IdentityFabricInitEvent>& type);
};

}
