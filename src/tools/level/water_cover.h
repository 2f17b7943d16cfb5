#pragma once

#include "tools/level/field.h"

namespace App::Level
{

// Boxes that cover all water but that under the decks of bridges.
//
// - Turned boxes follow the shore, corner to corner, so that a fighter slides along it.
// - Upright ones fill what lies behind them, so that nobody lands there and no route begins there.
std::vector<Outline> CoverWater(Field shore, std::span<const Outline> decks);

}
