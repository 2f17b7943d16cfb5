#pragma once

namespace Lib::Art
{

// A .sound file gives a clip at its address; with variants NAME_1, NAME_2 and so on.
void RegisterSoundImporter();

}
