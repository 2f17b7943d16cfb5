#pragma once

#include "tests/programs/gallery/exhibit.h"

namespace Gallery
{

bool IsProp(const ContentFile& file);

// From the south, as the game sees it at yaw 0, with a line on the ground round what blocks.
Exhibit ShowProp(const ShownFile& file, const Options& options);

}
