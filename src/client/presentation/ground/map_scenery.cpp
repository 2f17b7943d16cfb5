#include "client/presentation/ground/map_scenery.h"

#include "battle/match/ground/playable_area.h"
#include "client/presentation/ground/map_addresses.h"
#include "engine/assets/catalogue.h"
#include "engine/base/engine_log.h"
#include "engine/describe/type_builder.h"
#include "engine/render/graphics.h"
#include "engine/render/terrain.h"
#include "engine/scene/copying.h"
#include "engine/scene/scene_search.h"

namespace App::Client::Battle::Graphics
{

using namespace Lib::Engine;

std::string MapScenery::OpenMap()
{
    auto area = FindFirst<Pathfinding::PlayableArea>();
    return area ? area->Node().Scene()->Name() : "";
}

void MapScenery::OnStarted()
{
    const auto map = Map.empty() ? OpenMap() : Map;
    if (map.empty() || !HasGraphics())
        return;

    _load = Catalogue::Load<SceneNode>(MapAddresses::Scenery(map));
    auto* scenery = _load.WaitForCompletion();
    if (!scenery)
        return EngineLog::Error("The map {0} has no scenery.", map);

    if (auto terrain = Instantiate(*scenery, &Node()).FindComponentBelow<Terrain>(); terrain && terrain->DrawsHeights)
        terrain->BuildAllChunks();
}

void MapScenery::OnDestroyed()
{
    if (_load.IsValid())
        _load.Release();
}

void MapScenery::Describe(TypeBuilder<MapScenery>& type) { type.Define<SceneBehaviour>({FIELD(Map)}); }

}
