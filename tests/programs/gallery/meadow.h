#pragma once

#include "tests/programs/gallery/options.h"

// The scene of the meadow holds parts of the engine only, so that any program can load it. This is its game.
//
// - W, A, S, D, the arrows or a held mouse button walk the figure; a click on it makes a sound. In a picture nobody
//   steers it, and it strolls east.
// - The nodes "Darkness" and "Glow" switch the two demo features on: by the keys 1 and 2, or --set Glow.active=true.

namespace Gallery
{

inline constexpr std::string_view MeadowAddress = "Demo/Meadow";

void RegisterMeadowTypes();

// when its scene is open
void BringMeadowToLife(const Options& options);

}
