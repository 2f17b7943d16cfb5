#pragma once

#include "tools/level/map_report.h"

namespace Lib::Engine
{

class AssetStore;

}

namespace App::Level
{

// Holds the maps against the loaded content: monsters without room, scenarios without a start position, spawn tables
// without their first category, and hand-written colliders that the graph doesn't know.
std::vector<std::string> CheckFit(std::span<const MapReport> maps, Lib::Engine::AssetStore& store);

}
