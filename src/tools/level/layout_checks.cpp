#include "tools/level/layout_checks.h"

#include "engine/base/format.h"

#include <algorithm>

namespace App::Level
{

using namespace Lib::Engine;

namespace
{

void CheckPeace(const Layout& layout, MapFaults& faults)
{
    for (auto& monster : layout.Markers)
        for (auto& start : layout.Starts)
            if (const float distance = glm::distance(monster.At, start.At); monster.IsInCamp && distance < PeaceRadius)
                faults.Report(monster.Entry, monster.At,
                              Format("a camp at least {0} from {1}", PeaceRadius, start.Entry),
                              Format("{0:0.#}", distance));
}

void CheckSight(const Layout& layout, MapFaults& faults)
{
    auto check = [&](const std::string& entry, Vector2 at) {
        if (auto* hider = layout.FindHider(at))
            faults.Report(entry, at, "that the camera sees it",
                          Format("{0} of {1} at {2} before it", hider->Kind->Name, hider->Entry, PointText(hider->At)));
    };
    for (auto& start : layout.Starts)
        check(start.Entry, start.At);
    for (auto& marker : layout.Markers)
        if (marker.MustBeSeen())
            check(marker.Entry, marker.At);
}

// The fullest view has a piece on its west side and one on its south side, so only those views are tried.
void CheckCrowding(const Layout& layout, bool onlyTrees, int most, MapFaults& faults)
{
    std::vector<const Piece*> pieces;
    for (auto& piece : layout.Pieces)
        if (!onlyTrees || piece.Kind->Role == PropRole::Tree)
            pieces.push_back(&piece);
    std::ranges::sort(pieces, {}, [](auto* piece) { return piece->At.x; });

    const Vector2 view = layout.Table.View;
    int fullest = most;
    const Piece* culprit = nullptr;
    Vector2 corner{0, 0};
    std::vector<float> column;
    for (auto west = pieces.begin(); west != pieces.end(); ++west)
    {
        const Vector2 at = (*west)->At;
        column.clear();
        for (auto other = west; other != pieces.end() && (*other)->At.x < at.x + view.x; ++other)
            if (std::abs((*other)->At.y - at.y) < view.y)
                column.push_back((*other)->At.y);
        std::ranges::sort(column);
        for (auto south = column.begin(); column.end() - south > fullest; ++south)
            if (const auto count = int(std::ranges::lower_bound(column, *south + view.y) - south); count > fullest)
            {
                fullest = count;
                culprit = *west;
                corner = {at.x, *south};
            }
    }
    if (culprit)
        faults.Report(culprit->Entry, corner + view / 2.f,
                      Format("at most {0} {1} in {2} x {3}", most, onlyTrees ? "trees" : "props", view.x, view.y),
                      Format("{0}", fullest));
}

}

void CheckLayout(const Layout& layout, MapFaults& faults)
{
    CheckPeace(layout, faults);
    CheckSight(layout, faults);
    CheckCrowding(layout, false, layout.Table.MostProps, faults);
    CheckCrowding(layout, true, layout.Table.MostTrees, faults);
}

}
