#pragma once

#include "engine/assets/content_folder.h"
#include "tools/level/map_faults.h"
#include "tools/level/map_text.h"
#include "tools/level/prop_table.h"

namespace App::Level
{

inline constexpr std::string_view PropTableFile = "Maps/Props.asset";

// "Maps/NAME.asset"
std::string MapFile(std::string_view map);

// "Preloaded/Config/Spawns/NAME"
std::string SpawnTableAddress(std::string_view table);

// The names of all maps in the folder, in order.
std::vector<std::string> ListMaps(const Lib::Engine::IContentFolder& source);

PropTable ReadPropTable(const Lib::Engine::IContentFolder& source, MapFaults& faults);

// The map's sections, with those of the maps that it takes over.
Lib::Engine::JsonValue::Object ReadSections(const Lib::Engine::IContentFolder& source, std::string_view map,
                                            MapFaults& faults);

// Without a fault all names of the result are known, and its numbers can be worked with.
MapText ReadMapText(Lib::Engine::JsonValue::Object sections, const PropTable& table,
                    const Lib::Engine::IContentFolder& source, MapFaults& faults);

}
