#include "engine/render/png_file.h"

#include "engine/base/error.h"

#include <png.h>

namespace Lib::Engine
{

namespace
{

constexpr png_uint_32 longestSide = 16384;

struct PngImage : png_image
{
    PngImage() : png_image{} { version = PNG_IMAGE_VERSION; }
    ~PngImage() { png_image_free(this); }

    // negative, for rows from the bottom
    png_int_32 Stride() const { return -4 * static_cast<png_int_32>(width); }

    void Check(int succeeded) const
    {
        if (!succeeded)
            throw FormatError(message);
    }

    PngPicture Open(std::string_view bytes)
    {
        Check(png_image_begin_read_from_memory(this, bytes.data(), bytes.size()));
        if (width > longestSide || height > longestSide)
            throw FormatError("a side above " + std::to_string(longestSide));
        return {static_cast<int>(width), static_cast<int>(height)};
    }
};

}

PngPicture ReadPngSize(std::string_view bytes) { return PngImage().Open(bytes); }

PngPicture ReadPng(std::string_view bytes)
{
    PngImage image;
    auto picture = image.Open(bytes);
    image.format = PNG_FORMAT_RGBA;
    image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB; // else deep pictures count as linear light, and come out pale
    picture.Pixels.resize(std::size_t{4} * image.width * image.height);
    image.Check(png_image_finish_read(&image, nullptr, picture.Pixels.data(), image.Stride(), nullptr));
    return picture;
}

std::string WritePng(const PngPicture& picture)
{
    PngImage image;
    image.width = static_cast<png_uint_32>(picture.Width);
    image.height = static_cast<png_uint_32>(picture.Height);
    image.format = PNG_FORMAT_RGBA;
    if (picture.Pixels.size() != std::size_t{4} * image.width * image.height)
        throw ArgumentError("A picture needs four bytes for each pixel.", "picture");

    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string bytes(size, '\0');
    image.Check(
        png_image_write_to_memory(&image, bytes.data(), &size, 0, picture.Pixels.data(), image.Stride(), nullptr));
    bytes.resize(size);
    return bytes;
}

}
