#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// For the content step, developers' programs and pictures from the web. Any thread.

namespace Lib::Engine
{

// Red, green, blue and alpha of each pixel, not premultiplied. The first row is the bottom one.
struct PngPicture
{
    int Width = 0;
    int Height = 0;
    std::vector<std::uint8_t> Pixels{};
};

// A file that is damaged or has a side above 16,384 is a FormatError.
PngPicture ReadPng(std::string_view bytes);

// The same without the pixels, in no time.
PngPicture ReadPngSize(std::string_view bytes);

std::string WritePng(const PngPicture& picture);

}
