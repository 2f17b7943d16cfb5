#pragma once

#include "engine/render/color32.h"

#include <span>
#include <string>

namespace App::Benchmarks
{

// Writes NAME.png into the temporary cache folder. The bottom row comes first.
void WriteCachedPicture(const std::string& name, int width, int height, std::span<const Lib::Engine::Color32> pixels);

}
