#pragma once

#include "engine/assets/content_folder.h"
#include "tools/level/level_tool.h"
#include "tools/level/map_report.h"
#include "tools/level/prop_parts.h"

namespace App::Level
{

inline constexpr const char* ProjectFile = "Project.asset";

struct MadeMap
{
    MapReport Report;
    Lib::Engine::MemoryFolder Files; // by their paths in the content
};

// From a text without faults to all files of the map. With new faults the files are incomplete.
MadeMap MakeMap(const std::string& map, const MapText& text, const PropTable& table, const PropParts& props,
                const Lib::Engine::IContentFolder& source, const LevelOptions& level, MapFaults& faults);

}
