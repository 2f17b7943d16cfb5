/*
 * Places camps, markers and bush patches, first at the points written down, then spread over the
 * land. For the spread ones SpreadAll works through a section entry by entry: Spread gives each of
 * Count spots a home and tries points round it, then FillGaps scans the land for places too far
 * from the kin. Both hand points to a callback that tests the ground and adds what fits, so the
 * list of kin grows while it is being read. What finds no room goes to the faults.
 */
#include "tools/level/placing.h"

#include "engine/base/format.h"
#include "engine/base/function_ref.h"

#include <algorithm>

namespace App::Level
{

using namespace Lib::Engine;

namespace
{

constexpr float campRadius = 2;

// who fights one camp does not wake the next
constexpr float betweenCamps = 14;

constexpr float bushSpacing = 1.5f;

using TryToPlace = FunctionRef<bool(Vector2)>;

// Tries points ever farther from home.
bool PlaceNear(Vector2 home, float nearest, float farthest, Dice dice, TryToPlace tryToPlace)
{
    constexpr int attempts = 240;
    // From 3 to 33 the radius starts at 3 and grows by 0.125 with each attempt, so the result
    // stays close to home where there is room.
    for (int attempt = 0; attempt < attempts; ++attempt)
        if (tryToPlace(home + dice.InCircle(glm::mix(nearest, farthest, float(attempt) / attempts))))
            return true;
    return false;
}

// Each of the entry's Count spots gets a share of its ring, as the seeds of a sunflower lie. Answers those without
// room.
Way Spread(const Layout& layout, const SpotsText& spots, TryToPlace tryToPlace)
{
    constexpr float goldenAngle = 137.508f;
    const Vector2 origin = spots.Place.empty() ? layout.Text.Centre : layout.Text.OriginOf(spots.Place);
    const Vector2 squares = spots.Ring * spots.Ring;
    Dice dice(layout.Text.Seed, spots.Name);
    const float firstYaw = dice.Between(0, 360);

    Way failed;
    for (int i = 0; i < spots.Count; ++i)
    {
        // Mixing the squares of the radii gives each spot the same area. A Ring of 0 to 10 with
        // Count 4 puts them at 3.5, 6.1, 7.9 and 9.4; mixing the radii themselves would crowd the
        // middle.
        const float radius = std::sqrt(glm::mix(squares.x, squares.y, (float(i) + 0.5f) / float(spots.Count)));
        const Vector2 home = origin + Turned({0, radius}, firstYaw + goldenAngle * float(i));
        // Each spot has dice of its own, so one that needs many attempts does not shift the
        // others.
        if (!PlaceNear(home, 3, 33, dice.For(i), tryToPlace))
            failed.push_back(home);
    }
    return failed;
}

// Answers the first point of the land that is still too far from all of `kin`.
std::optional<Vector2> FillGaps(const Layout& layout, const SpotsText& spots, const std::vector<Outline>& kin,
                                TryToPlace tryToPlace)
{
    constexpr float step = 1;
    // The margin of one step makes up for the land between the points scanned.
    const float within = *spots.Within - step;
    const Dice dice(layout.Text.Seed, spots.Name);
    // The scan goes north row by row, so the ground to the south is settled when a point turns up.
    // Both tries below stay within its reach: with within at 24 the shift and radius come to 8 +
    // 12 = 20 at most, then the radius alone to 21.
    for (float y = layout.Text.Lower().y; y <= layout.Text.Upper().y; y += step)
        for (float x = layout.Text.Lower().x; x <= layout.Text.Upper().x; x += step)
        {
            // SmallestGap answers within itself when no kin is nearer. With 20 and a gap of 12.5
            // the row skips 7 points, and the next one tested, 8 on, is the first that may be too
            // far.
            const auto point = Outline::Circle({x, y}, 0);
            if (layout.Land.Shore.At(point.Centre()) < 0)
                continue;
            // the next points of the row are near enough too
            if (const float gap = SmallestGap(point, kin, within); gap < within)
                x += std::floor(within - gap);
            // the rest of the gap lies to the north
            else if (!PlaceNear({x, y + within / 3}, 3, within / 2, dice.For(point.Centre()), tryToPlace) &&
                     !PlaceNear({x, y}, 3, within - 3, dice.For(point.Centre()), tryToPlace))
                return point.Centre();
        }
    return {};
}

bool IsOpenGround(const Layout& layout, const Outline& spot)
{
    return layout.GapToEdge(spot) > RouteWidth && layout.GapToRoad(spot) > 0 &&
           KeepsOff(spot, layout.Blockers, RouteWidth) && KeepsOff(spot, layout.KeptFree, 2);
}

bool IsPeaceful(const Layout& layout, const Outline& spot)
{
    return std::ranges::all_of(layout.Starts, [&](auto& start) { return spot.Distance(start.At) > PeaceRadius + 1; });
}

// The monsters stand in a circle and face each other.
void AddCamp(Layout& layout, const CampText& camp, Vector2 centre, const std::string& entry)
{
    auto dice = Dice(layout.Text.Seed, "Camps").For(centre);
    const int count = dice.Whole(camp.Monsters[0], camp.Monsters[1]);
    const float firstYaw = dice.Between(0, 360);
    for (int i = 0; i < count; ++i)
    {
        // Each looks along its yaw and stands on the opposite side of the centre: at yaw 90 it is
        // 2 west of it and faces east. A single monster stands in the middle.
        const float yaw = firstYaw + 360.f * float(i) / float(count);
        layout.Add(Marker{.Table = camp.Table,
                          .At = centre - Turned({0, count > 1 ? campRadius : 0}, yaw),
                          .Yaw = std::fmod(yaw, 360.f),
                          .IsInCamp = true,
                          .Entry = entry});
    }
    layout.Camps.push_back(Outline::Circle(centre, campRadius));
}

bool TryAddCamp(Layout& layout, const CampText& camp, Vector2 centre, const std::string& entry)
{
    const auto spot = Outline::Circle(centre, campRadius);
    // Gaps run from circle to circle, so 14 between camps means at least 18 between their centres.
    if (!IsOpenGround(layout, spot) || !IsPeaceful(layout, spot) || !KeepsOff(spot, layout.Camps, betweenCamps))
        return false;
    AddCamp(layout, camp, centre, entry);
    return true;
}

Marker MarkerAt(const MarkerText& text, Vector2 at, const std::string& entry)
{
    return {.Kind = text.Kind,
            .Table = text.Table,
            .At = at,
            .BySystem = text.BySystem,
            .Category = text.Category,
            .Entry = entry};
}

bool TryAddMarker(Layout& layout, Marker marker)
{
    const auto spot = Outline::Circle(marker.At, 0.5f);
    if (!IsOpenGround(layout, spot))
        return false;
    // What must be seen may lie near a start but not behind a piece; the rest may be hidden but
    // keeps away from the starts.
    if (marker.MustBeSeen() ? layout.FindHider(marker.At) != nullptr : !IsPeaceful(layout, spot))
        return false;
    layout.Add(std::move(marker));
    return true;
}

// The free points of the bushes' grid that lie nearest to the centre, in an oval of the patch's own.
bool TryAddPatch(Layout& layout, const BushesText& patch, Vector2 centre, const std::string& entry)
{
    auto& kind = *layout.Table.FindProp(patch.Prop);
    auto dice = Dice(layout.Text.Seed, "Bushes").For(centre);
    const auto count = std::size_t(dice.Whole(patch.Bushes[0], patch.Bushes[1]));
    // Slenderness weighs distance along the oval's own x up to twice, which makes the patch
    // narrower that way. The half unit of chance added below frays its rim.
    const float yaw = dice.Between(0, 180), slenderness = dice.Between(1, 2);

    std::vector<std::pair<float, Vector2>> candidates;
    for (int y = -3; y <= 3; ++y)
        for (int x = -3; x <= 3; ++x)
            candidates.emplace_back(glm::length(Turned(Vector2(x, y), yaw) * Vector2(slenderness, 1)) +
                                        dice.Share() / 2,
                                    centre + Vector2(x, y) * bushSpacing);
    std::ranges::sort(candidates, {}, &std::pair<float, Vector2>::first);

    // with more left out it would fall apart
    candidates.resize(std::min(candidates.size(), count + count / 2));
    // Gathered here and added at the end, so a failed try leaves the layout as it was. It also
    // lets the bushes stand close: once in layout.Bushes they would have to keep RouteWidth from
    // each other.
    std::vector<Piece> bushes;
    for (auto& [remoteness, at] : candidates)
    {
        // Rolled before the test, so a rejected point uses up the same rolls as an accepted one.
        auto bush = Layout::Rolled(kind, at, dice, entry);
        const auto footprint = bush.Footprint();
        if (bushes.size() < count && layout.GapToEdge(footprint) > -0.5f && layout.GapToRoad(footprint) > 0 &&
            KeepsOff(footprint, layout.Blockers, 0) && KeepsOff(footprint, layout.KeptFree, 0) &&
            KeepsOff(footprint, layout.Bushes, RouteWidth))
            bushes.push_back(std::move(bush));
    }
    // Fewer than rolled will do, down to the minimum: with 5 to 9 written and 8 rolled, 6 are
    // enough.
    if (bushes.size() < std::size_t(patch.Bushes[0]))
        return false;

    for (auto& bush : bushes)
        layout.Add(std::move(bush));
    ++layout.BushPatches;
    return true;
}

// visit(text, entry, point) for each point that is written down in the section
template <class Text, class Visit>
void ForEachWritten(const Layout& layout, std::string_view section, const std::vector<Text>& texts, const Visit& visit)
{
    for (std::size_t i = 0; i < texts.size(); ++i)
        for (Vector2 offset : texts[i].At)
            visit(texts[i], EntryName(section, i), layout.Text.OriginOf(texts[i].Place) + offset);
}

// tryToPlace(text, entry, point) until all that the section spreads is placed; it adds to `kin`
template <class Text, class Try>
void SpreadAll(const Layout& layout, std::string_view section, const std::vector<Text>& texts,
               const std::vector<Outline>& kin, MapFaults& faults, const Try& tryToPlace)
{
    for (std::size_t i = 0; i < texts.size(); ++i)
    {
        const auto entry = EntryName(section, i);
        auto tryAt = [&](Vector2 at) { return tryToPlace(texts[i], entry, at); };
        for (Vector2 home : Spread(layout, texts[i], tryAt))
            faults.Report(entry, home, "room for what is spread", "none nearby");
        if (auto gap = texts[i].Within ? FillGaps(layout, texts[i], kin, tryAt) : std::nullopt)
            faults.Report(entry, *gap, Format("room for one within {0}", *texts[i].Within), "none");
    }
}

}

void PlaceCampsAndMarkers(Layout& layout, MapFaults& faults)
{
    auto& map = layout.Text;
    // Written camps and markers skip the tests of the spread ones. They go in first, so that
    // spread camps keep their distance from the written ones.
    ForEachWritten(layout, "Camps", map.Camps,
                   [&](auto& camp, const std::string& entry, Vector2 at) { AddCamp(layout, camp, at, entry); });
    ForEachWritten(layout, "Markers", map.Markers, [&](auto& marker, const std::string& entry, Vector2 at) {
        layout.Add(MarkerAt(marker, at, entry));
    });
    SpreadAll(layout, "Camps", map.Camps, layout.Camps, faults,
              [&](auto& camp, const std::string& entry, Vector2 at) { return TryAddCamp(layout, camp, at, entry); });
    SpreadAll(layout, "Markers", map.Markers, layout.Finds, faults,
              [&](auto& marker, const std::string& entry, Vector2 at) {
                  return TryAddMarker(layout, MarkerAt(marker, at, entry));
              });
}

void PlaceBushes(Layout& layout, MapFaults& faults)
{
    ForEachWritten(layout, "Bushes", layout.Text.Bushes, [&](auto& patch, const std::string& entry, Vector2 at) {
        if (!TryAddPatch(layout, patch, at, entry))
            faults.Report(entry, at, "room for the bushes", "too little");
    });
    // The kin are the bushes of all entries, so a patch of another entry closes a gap too.
    SpreadAll(layout, "Bushes", layout.Text.Bushes, layout.Bushes, faults,
              [&](auto& patch, const std::string& entry, Vector2 at) { return TryAddPatch(layout, patch, at, entry); });
}

}
