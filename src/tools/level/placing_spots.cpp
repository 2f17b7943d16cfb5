#include "tools/level/placing.h"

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

// Gives each of the entry's Count spots a share of its ring, as the seeds of a sunflower lie, and looks from there
// outwards until `tryToPlace` answers true.
void Spread(const Layout& layout, const SpotsText& spots, const std::string& entry, MapFaults& faults,
            FunctionRef<bool(Vector2)> tryToPlace)
{
    constexpr float goldenAngle = 137.508f;
    constexpr int attempts = 240;
    constexpr float farthest = 30;

    const Vector2 origin = spots.Place.empty() ? layout.Text.Centre : layout.Text.OriginOf(spots.Place);
    const Vector2 squares = spots.Ring * spots.Ring;
    Dice spread(layout.Text.Seed, spots.Name);
    const float firstYaw = spread.Between(0, 360);
    for (int i = 0; i < spots.Count; ++i)
    {
        const float radius = std::sqrt(glm::mix(squares.x, squares.y, (float(i) + 0.5f) / float(spots.Count)));
        const Vector2 home = origin + Turned({0, radius}, firstYaw + goldenAngle * float(i));
        auto dice = spread.For(i);
        int attempt = 0;
        while (attempt < attempts && !tryToPlace(home + dice.InCircle(3 + farthest * float(attempt) / attempts)))
            ++attempt;
        if (attempt == attempts)
            faults.Report(entry, home, "room for what is spread", "none nearby");
    }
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
    std::vector<Piece> bushes;
    for (auto& [remoteness, at] : candidates)
    {
        auto bush = Layout::Rolled(kind, at, dice, entry);
        const auto footprint = bush.Footprint();
        if (bushes.size() < count && layout.GapToEdge(footprint) > -0.5f && layout.GapToRoad(footprint) > 0 &&
            KeepsOff(footprint, layout.Blockers, 0) && KeepsOff(footprint, layout.KeptFree, 0) &&
            KeepsOff(footprint, layout.Bushes, RouteWidth))
            bushes.push_back(std::move(bush));
    }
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

// tryToPlace(text, entry, point) until all that the section spreads is placed
template <class Text, class Try>
void SpreadAll(const Layout& layout, std::string_view section, const std::vector<Text>& texts, MapFaults& faults,
               const Try& tryToPlace)
{
    for (std::size_t i = 0; i < texts.size(); ++i)
    {
        const auto entry = EntryName(section, i);
        Spread(layout, texts[i], entry, faults, [&](Vector2 at) { return tryToPlace(texts[i], entry, at); });
    }
}

}

void PlaceCampsAndMarkers(Layout& layout, MapFaults& faults)
{
    auto& map = layout.Text;
    ForEachWritten(layout, "Camps", map.Camps,
                   [&](auto& camp, const std::string& entry, Vector2 at) { AddCamp(layout, camp, at, entry); });
    ForEachWritten(layout, "Markers", map.Markers, [&](auto& marker, const std::string& entry, Vector2 at) {
        layout.Add(MarkerAt(marker, at, entry));
    });
    SpreadAll(layout, "Camps", map.Camps, faults,
              [&](auto& camp, const std::string& entry, Vector2 at) { return TryAddCamp(layout, camp, at, entry); });
    SpreadAll(layout, "Markers", map.Markers, faults, [&](auto& marker, const std::string& entry, Vector2 at) {
        return TryAddMarker(layout, MarkerAt(marker, at, entry));
    });
}

void PlaceBushes(Layout& layout, MapFaults& faults)
{
    ForEachWritten(layout, "Bushes", layout.Text.Bushes, [&](auto& patch, const std::string& entry, Vector2 at) {
        if (!TryAddPatch(layout, patch, at, entry))
            faults.Report(entry, at, "room for the bushes", "too little");
    });
    SpreadAll(layout, "Bushes", layout.Text.Bushes, faults,
              [&](auto& patch, const std::string& entry, Vector2 at) { return TryAddPatch(layout, patch, at, entry); });
}

}
