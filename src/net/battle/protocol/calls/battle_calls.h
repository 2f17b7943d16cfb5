#pragma once

#include "battle/foundation/components/spectation_components.h"
#include "engine/describe/forward.h"
#include "net/battle/protocol/calls/base_call.h"

#include <cstdint>

namespace Api::Protocol::Message::Calls
{

using Mechanic::Battle::Impl::Shared::Component::Spectation::ScrollDirection;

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
    std::int32_t PointId = 0;

    BattleSelectPositionCall() = default;
    explicit BattleSelectPositionCall(std::int32_t pointId) : PointId(pointId) {}

    static void Describe(Lib::Engine::TypeBuilder<BattleSelectPositionCall>& type);
};

struct BattleCollectLootCall final : IBaseCall
{
    // the loot's identity
    std::uint32_t LootId = 0;

    BattleCollectLootCall() = default;
    explicit BattleCollectLootCall(std::uint32_t lootId) : LootId(lootId) {}

    static void Describe(Lib::Engine::TypeBuilder<BattleCollectLootCall>& type);
};

// Asks what to preload for the battle.
struct BattleSettingsCall final : IBaseCall
{
    static void Describe(Lib::Engine::TypeBuilder<BattleSettingsCall>& type);
};

struct BattleScrollSpectatorCall final : IBaseCall
{
    ScrollDirection Direction{};

    BattleScrollSpectatorCall() = default;
    explicit BattleScrollSpectatorCall(ScrollDirection direction) : Direction(direction) {}

    static void Describe(Lib::Engine::TypeBuilder<BattleScrollSpectatorCall>& type);
};

}
