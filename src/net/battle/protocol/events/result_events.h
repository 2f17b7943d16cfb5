#pragma once

#include "engine/describe/forward.h"
#include "net/battle/protocol/events/base_event.h"

namespace Api::Protocol::Message::Events
{

struct BattleResultEvent final : IBaseEvent
{
    static void Describe(Lib::Engine::TypeBuilder<BattleResultEvent>& type);
};

}
