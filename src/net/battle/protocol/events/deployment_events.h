#pragma once

#include "engine/describe/forward.h"
#include "net/battle/protocol/events/base_event.h"

namespace Api::Protocol::Message::Events
{

struct BattleDeploySettingsEvent final : IBaseEvent
{
    static void Describe(Lib::Engine::TypeBuilder<BattleDeploySettingsEvent>& type);
};

// What the client must preload.
struct BattleSettingsEvent final : IBaseEvent
{
    static void Describe(Lib::Engine::TypeBuilder<BattleSettingsEvent>& type);
};

struct BattleInventoryEvent final : IBaseEvent
{
    static void Describe(Lib::Engine::TypeBuilder<BattleInventoryEvent>& type);
};

}
