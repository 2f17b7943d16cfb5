#pragma once

#include "config/forward.h"
#include "core/math/vector_extension.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Shared
{

// A marker with what it holds in this match.
template <class TConfig>
struct SpawnPoint
{
    TConfig* Config = nullptr;
    Lib::Engine::Vector3 Position{0, 0, 0};
    // radians
    float Rotation2D = 0;
    // false: a stage spawner always uses it
    bool UseSystemChanceCalculation = true;
    // of loot
    std::uint32_t Category = 0;

    Lib::Engine::Vector2 Position2D() const { return Lib::Engine::Mathematics::VectorExtension::To2D(Position); }
};

// The markers of one kind in the loaded scenes, each drawn once. Those that drew nothing are left out. There are
// providers for ActorConfig, ChestConfig, MonsterConfig and LootConfig.
template <class TConfig>
class SpawnPointProvider
{
public:
    using Points = std::vector<SpawnPoint<TConfig>>;

    explicit SpawnPointProvider(const Configs::ScenarioConfig& scenario);

    const Points& GetAllSpawnAtStartPoints() const { return _spawnAtStartPoints; }
    const Points& GetAllSpawnBySystemPoints() const { return _spawnBySystemPoints; }

private:
    Points _spawnAtStartPoints;
    Points _spawnBySystemPoints;
};

}
