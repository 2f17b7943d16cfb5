/*
 * Views the pixels as raw bytes, copies them into a picture of the given size, which their count
 * has to match, and writes it out as one PNG file.
 */
#include "tools/benchmarks/cached_picture.h"

#include "engine/base/files.h"
#include "engine/base/folders.h"
#include "engine/render/png_file.h"

using namespace Lib::Engine;

namespace App::Benchmarks
{

void WriteCachedPicture(const std::string& name, int width, int height, std::span<const Color32> pixels)
{
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(pixels.data());
    Files::WriteWhole(CurrentFolders().TemporaryCache / (name + ".png"),
                      WritePng({width, height, {bytes, bytes + pixels.size_bytes()}}));
}

}
