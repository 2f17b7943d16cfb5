#pragma once

#include "engine/describe/forward.h"
#include "net/battle/protocol/calls/base_call.h"

namespace Api::Protocol::Message::Calls
{

// Known to both sides, but never sent.
struct MatchingInvalidateCall final : IBaseCall
{
    static void Describe(Lib::Engine::TypeBuilder<MatchingInvalidateCall>& type);
};

// Asks for the whole battle state: when the battle's scenes have loaded, and after every reconnection.
struct BattleInvalidateCall final : IBaseCall
{
    static void Describe(Lib::Engine::TypeBuilder<BattleInvalidateCall>& type);
};

// Asks for the deployment settings.
struct BattleStartPositionsCall final : IBaseCall
{
    static void Describe(Lib::Engine::TypeBuilder<BattleStartPositionsCall>& type);
};

// Confirms the chosen start position.
struct BattleConfirmPositionCall final : IBaseCall
{
    static void Describe(Lib::Engine::TypeBuilder<BattleConfirmPositionCall>& type);
};

struct BattleSelectPositionCall final : IBaseCall
{
    static void Describe(Lib::Engine::TypeBuilder<BattleSelectPositionCall>& type);
};

struct BattleCollectLootCall final : IBaseCall
{
    static void Describe(Lib::Engine::TypeBuilder<BattleCollectLootCall>& type);
};

// Asks what to preload for the battle.
struct BattleSettingsCall final : IBaseCall
{
    static void Describe(Lib::Engine::TypeBuilder<BattleSettingsCall>& type);
};

struct BattleScrollSpectatorCall final : IBaseCall
{
    static void Describe(Lib::Engine::TypeBuilder<BattleScrollSpectatorCall>& type);
};

}
