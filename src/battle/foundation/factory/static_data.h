#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/entity_manager.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared
{

struct SharedGlobalSettings
{
    Vector2 MapSize;
    float InterestRadius;
    float MinimapInterestRadius;
    float RefreshRate;

    // at least the map's diagonal
    float MaxRadius() const { return (MapSize.y > MapSize.x ? MapSize.y : MapSize.x) * 1.4142135f; }
};

// On the one entity of the server's world that tells clients about the battle as a whole.
struct TagServerStaticData
{};

struct ServerGlobalSettingsComponent
{
    SharedGlobalSettings Shared;
};

struct ClientGlobalSettingsComponent
{
    SharedGlobalSettings SharedSettings;
    float ScreenArrowRadius;
};

struct BattleRandomSeed
{
    std::int32_t Value;

    void Serialize(INetworkStream& stream) { stream.Process(Value); }
};

struct BattleStatus
{
    std::int32_t NumPlayersAlive;

    void Serialize(INetworkStream& stream) { stream.Process(NumPlayersAlive); }
};

// The number that the next human player gets.
struct NextPlayerId
{
    std::int32_t Id;
};

// The one entity of a world that holds these. Each side makes it before it adds systems.
void CreateServerStaticData(ECS::EntityManager& entityManager, const ServerGlobalSettingsComponent& settings,
                            BattleRandomSeed seed);
void CreateClientStaticData(ECS::EntityManager& entityManager, const ClientGlobalSettingsComponent& settings);

}
