#pragma once

#include <span>

namespace Lib::Engine
{

// After the graphics mode is chosen. With a window it opens the sound device; where there is none, or when it goes
// away, that is one warning, and the game runs silent.
void StartSound();

// Off the screen: goes on with the sound as the last frame left it, for as long as the samples last. Stereo, left
// first. In the other modes they are zeros.
void MixSound(std::span<float> samples);

}
