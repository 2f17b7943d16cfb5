#pragma once

#include "engine/assets/content_list.h"
#include "engine/render/texture.h"
#include "tests/programs/gallery/options.h"

#include <functional>
#include <memory>

namespace Gallery
{

struct ShownFile
{
    ContentFile File;
    std::string AddressToLoad; // with --set, that of a changed copy
};

// One file on show. It stands in the open scene, whose cameras draw it.
struct Exhibit
{
    bool Moves = true;                          // else one moment is enough
    std::function<void(float degrees)> Turn{};  // none: it has one side
    std::function<PixelArea()> Cut{};           // none: the whole picture
    std::vector<std::shared_ptr<Asset>> Made{}; // for it, and ending with it
    double Seconds = 0;                         // over which its moments spread, unless --at says so
};

// How a kind of content is shown.
struct ExhibitKind
{
    bool (*Fits)(const ContentFile& file);
    Exhibit (*Open)(const ShownFile& file, const Options& options);

    // also as a cell of a sheet
    bool (*NeedsWholeScreen)(const Options& options);
};

// none for what cannot be shown
const ExhibitKind* KindOf(const ContentFile& file);

}
