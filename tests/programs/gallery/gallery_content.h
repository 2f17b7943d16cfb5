#pragma once

#include "engine/assets/catalogue.h"
#include "engine/base/error.h"
#include "tests/programs/gallery/exhibit.h"

namespace Gallery
{

// Runs the content step, starts what it wrote, and answers the files to show. A fault of the content and an address
// that names nothing are errors.
std::vector<ShownFile> StartGalleryContent(const Options& options);

// With its payloads, which stay.
template <class T>
T& LoadNow(const std::string& address)
{
    auto load = Catalogue::Load<T>(address);
    load.WaitForCompletion();
    if (!load.Result())
        throw InvalidOperationError(address + " cannot be loaded");
    return *load.Result();
}

// In place of all others. No time passes.
void OpenScene(const std::string& address);

}
