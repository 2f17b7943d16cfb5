#pragma once

#include "engine/base/random.h"
#include "tools/art/sound/sound_text.h"

namespace Lib::Art
{

// One stroke of a layer, from its own start, with a peak of 1. `tuning` is a factor on all its pitches. A steady one is
// a little longer than the loop: where its ends are laid over each other, they add up to its middle.
std::vector<float> SynthesiseLayer(const SoundLayer& layer, double tuning, double loopLength,
                                   Engine::RandomStream& random);

}
