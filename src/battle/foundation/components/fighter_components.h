#pragma once

#include "battle/foundation/battle_types.h"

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
    void Serialize(INetworkStream&) {}
};

struct SeenByHumanPlayers
{
    void Serialize(INetworkStream&) {}
};

struct HumanPlayerId
{
    void Serialize(INetworkStream&) {}
};

struct CanSeeInsideBuildings
{
    void Serialize(INetworkStream&) {}
};

struct LocatedInsideBuildings
{};

struct PlayerKills
{
    void Serialize(INetworkStream&) {}
};

struct Experience
{};

struct Level
{};

struct AggressionRadius
{};

struct AggressionTarget
{};

struct Chasing
{};

}
