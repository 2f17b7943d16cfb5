#pragma once

#include "engine/assets/asset_store.h"

// What a config will do in the game, for its author. Configs go by their names; an unknown one is an ImportError.
namespace App::ConfigImport
{

// How often each loot comes of so many rolls, a line each, the most frequent first.
std::string TestDrop(Lib::Engine::AssetStore& content, std::string_view table, std::uint32_t category,
                     std::int32_t rolls);

// The minutes and points of a micro-league's competitor on his first day, in the first league of that config.
std::string ShowGraph(Lib::Engine::AssetStore& content, std::string_view competitor, std::string_view league,
                      std::int32_t offsetMinutes);

}
