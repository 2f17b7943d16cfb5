#pragma once

#include "tests/programs/gallery/options.h"

namespace Gallery
{

// --shader: gives all that is drawn as an actor in the open scene another look, with its values.
void ApplyLook(const Options& options);

}
