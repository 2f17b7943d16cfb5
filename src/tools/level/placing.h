#pragma once

#include "tools/level/layout.h"

// The steps of LayOut.

namespace App::Level
{

// placing_props.cpp
void PlaceProps(Layout& layout, std::string_view section, const std::vector<PropText>& entries);
void PlaceRows(Layout& layout);
void ScatterProps(Layout& layout);

// placing_spots.cpp. What is to be spread and finds no room is a fault.
void PlaceCampsAndMarkers(Layout& layout, MapFaults& faults);
void PlaceBushes(Layout& layout, MapFaults& faults);

}
