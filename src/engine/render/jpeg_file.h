#pragma once

#include "engine/render/color32.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

// Pixels are opaque, and the first row is the bottom one. Any thread.

namespace Lib::Engine
{

struct JpegPicture
{
    int Width = 0;
    int Height = 0;
    std::vector<Color32> Pixels{};
};

// A file that is damaged or has a side above 4,096 is a FormatError.
JpegPicture ReadJpeg(std::string_view bytes);

std::string WriteJpeg(const JpegPicture& picture);

}
