#pragma once

namespace Lib::Engine
{

// The files in such a folder are the frames of a film, and no textures.
inline constexpr const char* FilmFolderEnding = ".frames/";

// ".png" gives a Texture. Its NAME.import holds TextureSettings, as { "Repeats": true, "MipLevels": 0 }.
void RegisterPngImporter();

}
