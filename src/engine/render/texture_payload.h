#pragma once

#include "engine/render/texture.h"

#include <string>
#include <string_view>

// How importers hand a texture over: its size and settings when they describe it, its pixels when they bake it.

namespace Lib::Engine
{

class Bake;
class SourceFile;

void GiveTexture(SourceFile& source, const std::string& address, int width, int height,
                 const TextureSettings& settings);

// The bottom row comes first.
void WriteTexturePayload(Bake& bake, std::string_view address, int width, int height, std::span<const Color32> pixels);

// One of another size is a FormatError.
std::vector<Color32> ReadTexturePayload(std::string_view bytes, int width, int height);

}
