#include "engine/render/changed_parts.h"

#include "engine/base/numbers.h"
#include "engine/base/rect_math.h"
#include "engine/device/screen.h"

#include <algorithm>

namespace Lib::Engine
{

// All that lies in a part is drawn for it, so many parts cost more than the pixels between them.
constexpr std::size_t MostParts = 3;

static float PixelsOf(const Rect& part) { return part.Width * part.Height; }
static Rect WholeScreen() { return {0, 0, Screen::Width, Screen::Height}; }

void ChangedParts::Add(const Rect& part)
{
    auto added = OverlapOf(WholeScreen(), RectBetween(glm::floor(MinOf(part)), glm::ceil(MaxOf(part))));
    if (!(PixelsOf(added) > 0))
        return;

    auto pixelsBetween = [&](const Rect& known) {
        return PixelsOf(RectAround(known, added)) - PixelsOf(known) - PixelsOf(added);
    };
    // one that has grown may reach others
    while (!_parts.empty())
    {
        const auto nearest = std::ranges::min_element(_parts, {}, pixelsBetween);
        if (_parts.size() < MostParts && pixelsBetween(*nearest) > 0)
            break;
        added = RectAround(*nearest, added);
        _parts.erase(nearest);
    }
    _parts.push_back(added);
}

void ChangedParts::AddScreen()
{
    _parts.clear();
    Add(WholeScreen());
}

bool ChangedParts::CoverScreen() const { return std::ranges::count(_parts, WholeScreen()) > 0; }

PixelArea ChangedParts::AreaOf(const Rect& part)
{
    return {TruncTo<int>(part.X), TruncTo<int>(part.Y), TruncTo<int>(part.Width), TruncTo<int>(part.Height)};
}

}
