#pragma once

#include "engine/render/color32.h"

#include <string_view>
#include <vector>

namespace Lib::Engine
{

// The picture at this size, premultiplied and with its bottom row first. A text that doesn't parse is a FormatError.
// Any thread.
std::vector<Color32> DrawSvg(std::string_view text, int width, int height);

}
