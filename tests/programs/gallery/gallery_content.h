#pragma once

#include "tests/programs/gallery/exhibit.h"

namespace Gallery
{

// Runs the content step, starts what it wrote, and answers the files to show. A fault of the content and an address
// that names nothing are errors.
std::vector<ShownFile> StartGalleryContent(const Options& options);

}
