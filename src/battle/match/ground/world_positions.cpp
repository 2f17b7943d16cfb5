#include "battle/match/ground/world_positions.h"

#include "battle/match/ground/spawn_point_behaviours.h"
#include "engine/base/engine_log.h"
#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine_support/scene/scene_node_extension.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace Lib::Engine;

void WorldPositionBehaviour::OnEnabled()
{
    _manager = WorldPositionManager::Current;
    if (auto manager = _manager.lock())
        manager->Register(*this);
}

void WorldPositionBehaviour::OnDisabled()
{
    if (auto manager = std::exchange(_manager, {}).lock())
        manager->Unregister(*this);
}

void WorldPositionBehaviour::Describe(TypeBuilder<WorldPositionBehaviour>& type) { type.Define<SceneBehaviour>({}); }

void WorldPositionReferenceBehaviour::Describe(TypeBuilder<WorldPositionReferenceBehaviour>& type)
{
    type.Define<SceneBehaviour>({});
}

WorldPositionManager::Square WorldPositionManager::GetSquare(Vector2 position)
{
    return {RoundTo<std::int32_t>(position.x * 100), RoundTo<std::int32_t>(position.y * 100)};
}

WorldPositionManager::Square WorldPositionManager::GetSquare(const WorldPositionBehaviour& marker)
{
    return GetSquare(Mathematics::VectorExtension::To2D(marker.GetTransform().Position()));
}

void WorldPositionManager::Register(WorldPositionBehaviour& marker)
{
    Square square = GetSquare(marker);
    if (!_positionsBySquare.try_emplace({square.x, square.y}, &marker).second)
        EngineLog::Error(&marker, "More than one {0} with at the same position ID: {1}!", "WorldPositionBehaviour",
                         Format("({0}, {1})", square.x, square.y));
}

void WorldPositionManager::Unregister(const WorldPositionBehaviour& marker)
{
    Square square = GetSquare(marker);
    _positionsBySquare.erase({square.x, square.y});
}

WorldPositionManager::Marker WorldPositionManager::FindAtPosition(Vector2 position) const
{
    static constexpr std::int64_t offsets[][2] = {{0, 0},  {0, -1}, {0, 1}, {-1, -1}, {-1, 0},
                                                  {-1, 1}, {1, -1}, {1, 0}, {1, 1}};
    Square square = GetSquare(position);
    for (auto [dx, dy] : offsets)
        if (auto found = _positionsBySquare.find({square.x + dx, square.y + dy}); found != _positionsBySquare.end())
            return found->second;
    return nullptr;
}

WorldPositionManager::Marker WorldPositionManager::TryGetAtPosition(ECS::Entity entity, Vector2 position)
{
    auto [answer, isNew] = _positionsByEntity.try_emplace(entity);
    if (isNew)
        answer->second = FindAtPosition(position);
    return answer->second;
}

void WorldPositionManager::PlaceLootModel(ECS::Entity loot, Vector2 position, SceneNode& model)
{
    Marker marker = TryGetAtPosition(loot, position);
    auto spawnPoint = marker ? marker->Node().FindComponent<LootSpawnPointBehaviour>() : nullptr;
    if (!spawnPoint)
        return;
    GetOrAddComponent<WorldPositionReferenceBehaviour>(model).WorldPosition = marker;
    spawnPoint->DisplaceModel(model);
}

}
