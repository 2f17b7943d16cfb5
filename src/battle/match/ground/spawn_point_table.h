#pragma once

#include "config/forward.h"
#include "engine/assets/asset.h"
#include "engine/base/color.h"
#include "engine/base/ordered_map.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{
class ChestConfig;
}

namespace Mechanic::Battle::Impl::Shared
{

// What may stand at a marker, by the scenario's category.
template <class TConfig>
class ASpawnPointTable : public Lib::Engine::Asset
{
public:
    // every table must hold it
    static constexpr std::uint32_t MIN_CATEGORY = 0;

    struct WeightedItem
    {
        TConfig* Config = nullptr;
        std::uint32_t Weight = 0;

        std::uint32_t GetWeight() const { return Weight; }
        static void Describe(Lib::Engine::TypeBuilder<WeightedItem>& type);
    };
    using Categories = Lib::Engine::Map<std::uint32_t, std::vector<WeightedItem>>;

    // how plans of a map show its markers
    Lib::Engine::Color GizmosColor{1, 0, 0, 1};
    float GizmosScale = 1;

    const Categories& CategoryConfigs() const { return _categoryConfigs; }
    // the highest one that it holds and that is not above this one
    std::uint32_t GetNearestCategory(std::uint32_t category) const;
    // Drawn by weight from the nearest category; may be none.
    TConfig* GetConfigByCategory(std::uint32_t category) const;

    static void Describe(Lib::Engine::TypeBuilder<ASpawnPointTable>& type);

private:
    Categories _categoryConfigs;
};

class ActorSpawnPointTable final : public ASpawnPointTable<Configs::Actor::ActorConfig>
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ActorSpawnPointTable>& type);
};

class ChestSpawnPointTable final : public ASpawnPointTable<Configs::Actor::ChestConfig>
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ChestSpawnPointTable>& type);
};

class MonsterSpawnPointTable final : public ASpawnPointTable<Configs::Actor::MonsterConfig>
{
public:
    static void Describe(Lib::Engine::TypeBuilder<MonsterSpawnPointTable>& type);
};

class LootSpawnPointTable final : public ASpawnPointTable<Configs::LootConfig>
{
public:
    static void Describe(Lib::Engine::TypeBuilder<LootSpawnPointTable>& type);
};

}
