#pragma once

#include "battle/match/ground/jps_constants.h"
#include "engine/assets/content_build.h"

namespace App::Level
{

// What the tool shows the author of a map.
struct MapShow
{
    // gets NAME-minimap.png and NAME-plan.png, also of a map with faults
    Lib::Engine::IContentFolder& Pictures;

    std::string Summaries{};
};

struct LevelOptions
{
    MapShow* Show = nullptr;

    // tests bake small ones
    Lib::Engine::Pathfinding::Vector2Int GraphSize = Lib::Engine::Pathfinding::JPSConstants::GRID_MAP_SIZE;
};

// The content step with the maps. The level tool turns the texts in Maps/ into scenes and sources, which are then built
// like those that people write, and into graphs.
//
// A map is made anew only when its text, the props, the project's settings or the tool have changed, or when
// it is to be shown. No scene may be open.
Lib::Engine::ContentBuild BuildContentWithMaps(Lib::Engine::IContentFolder& source, Lib::Engine::IContentFolder& build,
                                               const Lib::Engine::ContentBuildOptions& options,
                                               const LevelOptions& level = {});

}
