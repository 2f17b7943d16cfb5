#pragma once

#include "tests/programs/gallery/exhibit.h"

namespace Gallery
{

// For the blueprints of Preloaded/Views/: around or ahead of a fighter who looks east. What leaves a trail flies.
Exhibit ShowEffect(const ShownFile& file, const Options& options);

bool IsEffect(const ContentFile& file);

}
