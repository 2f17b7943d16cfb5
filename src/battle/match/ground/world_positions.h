#pragma once

#include "core/math/vector_extension.h"
#include "engine/ecs/entity.h"
#include "engine_support/pooling/poolable_object.h"

#include <map>
#include <memory>
#include <unordered_map>

// A client is told only where loot lies. These find the marker that it came from.
namespace Mechanic::Battle::Impl::Shared
{

class WorldPositionManager;

// Makes a loot marker known to the current manager while it is on.
class WorldPositionBehaviour final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<WorldPositionBehaviour>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override;

    std::weak_ptr<WorldPositionManager> _manager;
};

// On a loot's model: the marker at which it lies.
class WorldPositionReferenceBehaviour final : public Lib::Engine::SceneBehaviour,
                                              public Lib::Engine::Pooling::IStateReset
{
public:
    Lib::Engine::Ref<WorldPositionBehaviour> WorldPosition;

    void ResetState() override { WorldPosition = nullptr; }

    static void Describe(Lib::Engine::TypeBuilder<WorldPositionReferenceBehaviour>& type);
};

class WorldPositionManager
{
public:
    using Marker = Lib::Engine::Ref<WorldPositionBehaviour>;
    using Square = Lib::Engine::Mathematics::Vector2Int;

    // A client's battle sets its own before the map is switched on. Without one, markers register nowhere.
    static inline std::weak_ptr<WorldPositionManager> Current;

    // a hundredth of a unit wide, as exact as positions are sent
    static Square GetSquare(Lib::Engine::Vector2 position);
    static Square GetSquare(const WorldPositionBehaviour& marker);

    // The second one on a square is logged and left out.
    void Register(WorldPositionBehaviour& marker);
    // frees its square, whoever holds it
    void Unregister(const WorldPositionBehaviour& marker);

    // on the position's square or one beside it
    Marker FindAtPosition(Lib::Engine::Vector2 position) const;
    // The first answer for an entity stays, also when it is none.
    Marker TryGetAtPosition(Lib::Engine::ECS::Entity entity, Lib::Engine::Vector2 position);

    // For the new model of a loot entity with TagWorldPositionId: lays it as its marker asks, if it has one.
    void PlaceLootModel(Lib::Engine::ECS::Entity loot, Lib::Engine::Vector2 position, Lib::Engine::SceneNode& model);

private:
    std::map<std::pair<std::int64_t, std::int64_t>, Marker> _positionsBySquare;
    std::unordered_map<Lib::Engine::ECS::Entity, Marker> _positionsByEntity;
};

}
