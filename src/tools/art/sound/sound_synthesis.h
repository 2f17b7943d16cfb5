#pragma once

#include "tools/art/sound/sound_text.h"

namespace Lib::Art
{

std::size_t FramesOf(const SoundText& sound);

// One channel at the text's loudness; the same text always gives the same samples. Variants count from 0. What rings
// beyond a loop's end is heard at its beginning.
std::vector<float> Synthesise(const SoundText& sound, int variant);

}
