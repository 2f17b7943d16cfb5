#pragma once

namespace Lib::Engine
{

// ".png" gives a Texture. Its NAME.import holds TextureSettings, as { "Repeats": true, "MipLevels": 0 }.
void RegisterPngImporter();

}
