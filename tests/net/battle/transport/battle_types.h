#pragma once

#include "engine/describe/type_table.h"
#include "engine/net/register_types.h"
#include "net/battle/protocol/register_types.h"

// What messages and their log lines need.
inline void AddBattleMessageTypes()
{
    Lib::Engine::RegisterNetTypes(Lib::Engine::Types());
    Api::Protocol::RegisterProtocolTypes(Lib::Engine::Types());
    Lib::Engine::Types().Seal();
}
