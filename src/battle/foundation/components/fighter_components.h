#pragma once

#include "battle/foundation/battle_types.h"
#include "core/struct/fixed_bool_array.h"
#include "core/struct/fixed_ushort_set4.h"

#include <cstdint>

// What else is known of a fighter or a monster.
namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

struct TagInitializedMaterialPlayer
{};

// its absence asks for new stats
struct TagStatsAreUpdated
{};

struct TagWinnablePlayer
{};

struct AttackedByPlayerOrBoss
{
    double AttackedTime;

    void Serialize(INetworkStream&) {}
};

// by HumanPlayerId
struct SeenByHumanPlayers
{
    Lib::Struct::FixedBoolArray32 IsSeenBy;

    void Serialize(INetworkStream& stream) { IsSeenBy.Serialize(stream); }
};

struct HumanPlayerId
{
    std::int32_t Id;

    HumanPlayerId() = default;
    // One that SeenByHumanPlayers has no flag for is logged, and kept.
    explicit HumanPlayerId(std::int32_t id);

    void Serialize(INetworkStream& stream) { stream.Process(Id); }
};

struct CanSeeInsideBuildings
{
    Lib::Struct::FixedUshortSet4 VisibleBuildingsIds;

    void Serialize(INetworkStream& stream) { VisibleBuildingsIds.Serialize(stream); }
};

struct LocatedInsideBuildings
{
    Lib::Struct::FixedUshortSet4 Value;
};

struct PlayerKills
{
    std::uint8_t Value;

    void Serialize(INetworkStream& stream) { stream.Process(Value); }
};

struct Experience
{
    std::uint32_t Value;
};

struct Level
{
    std::uint16_t Value;
};

struct AggressionRadius
{
    float Value;
    // of the cast that looks for a clear line of sight
    float CircleCastRadius;
};

struct AggressionTarget
{
    Entity Target;
};

struct Chasing
{
    float MaxChasingRemotenessRadius;
    float ChasingCoolDown;
    Vector2 SpawnPointPosition;
    float StopChasingRadius;
};

}
