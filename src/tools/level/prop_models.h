#pragma once

#include "tools/level/prop_table.h"

namespace Lib::Engine
{

class AssetStore;
class IContentFolder;

}

namespace App::Level
{

// Holds the baked model of each prop against its row of the table, so that what is drawn is what blocks. Answers the
// faults.
std::vector<std::string> CheckPropModels(const PropTable& table, Lib::Engine::AssetStore& store,
                                         const Lib::Engine::IContentFolder& build);

}
