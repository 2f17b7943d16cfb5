#pragma once

#include "battle/match/ground/spawn_point_table.h"
#include "config/ab/ab.h"
#include "engine/base/vectors.h"
#include "engine/scene/scene_behaviour.h"

// The markers of a map at which actors and loot appear. The start of a match reads actor and loot markers; the stage
// spawners read monster, chest and loot markers with SpawnBySystem.
namespace Mechanic::Battle::Impl::Shared
{

template <class TConfig>
class ASpawnPointBehaviourBase : public Lib::Engine::SceneBehaviour
{
public:
    // left to a stage spawner instead of being filled at the start
    bool SpawnBySystem = false;

    // false: the spawner always uses this point
    virtual bool UseSystemChanceCalculation() const { return true; }
    // of loot
    virtual std::uint32_t GetCategory() const { return 0; }
    // With a table the marker's own config doesn't count.
    const AB<ASpawnPointTable<TConfig>>& GetSpawnPointTable() const { return spawnPointTable; }
    const AB<TConfig>& Config() const { return _config; }

    void SetConfig(TConfig* config) { _config = config; }

    // For a scenario's category and the current A/B flags. A table draws anew each time. May be none.
    TConfig* GetConfigByCategory(std::uint32_t category) const;

    static void Describe(Lib::Engine::TypeBuilder<ASpawnPointBehaviourBase>& type);

private:
    AB<TConfig> _config;
    AB<ASpawnPointTable<TConfig>> spawnPointTable;
};

class ActorSpawnPointBehaviour final : public ASpawnPointBehaviourBase<Configs::Actor::ActorConfig>
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ActorSpawnPointBehaviour>& type);
};

class ChestSpawnPointBehaviour final : public ASpawnPointBehaviourBase<Configs::Actor::ChestConfig>
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ChestSpawnPointBehaviour>& type);
};

class MonsterSpawnPointBehaviour final : public ASpawnPointBehaviourBase<Configs::Actor::MonsterConfig>
{
public:
    static void Describe(Lib::Engine::TypeBuilder<MonsterSpawnPointBehaviour>& type);
};

class LootSpawnPointBehaviour final : public ASpawnPointBehaviourBase<Configs::LootConfig>
{
public:
    std::uint32_t Category = 0;
    bool CalculateChanceBySystem = false;

    bool UseSystemChanceCalculation() const override { return CalculateChanceBySystem; }
    std::uint32_t GetCategory() const override { return Category; }

    // How the loot's model lies here, say on a table. The client finds the marker by a WorldPositionBehaviour beside
    // it.
    Lib::Engine::Vector3 ModelPositionDisplacement() const { return _modelPositionDisplacement; }
    Lib::Engine::Quaternion ModelRotationDisplacement() const;
    // nothing for a model without a DisplacedModelProxy
    void DisplaceModel(Lib::Engine::SceneNode& model) const;

    static void Describe(Lib::Engine::TypeBuilder<LootSpawnPointBehaviour>& type);

private:
    Lib::Engine::Vector3 _modelPositionDisplacement{0, 0, 0};
    // degrees
    Lib::Engine::Vector3 _modelRotationDisplacement{0, 0, 0};
};

}
