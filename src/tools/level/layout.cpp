/*
 * Collects what stands on a map and answers how much space is left. LayOut runs the placing steps
 * in order, and each Add records the outlines that a thing blocks or needs free, so later steps
 * can see what earlier ones put down. The gap and room queries read these lists together with the
 * distances of the Landscape.
 */
#include "tools/level/layout.h"

#include "tools/level/placing.h"
#include "tools/level/water_cover.h"

#include <algorithm>

namespace App::Level
{

namespace
{

// Hundredths keep the files short.
float Rounded(float value) { return std::round(value * 100) / 100; }
Vector2 Rounded(Vector2 point) { return {Rounded(point.x), Rounded(point.y)}; }

}

void Layout::Add(Piece piece)
{
    // Rounding comes first, as the outlines below are derived from the piece and have to match the
    // rounded values it is stored with.
    piece.At = Rounded(piece.At);
    piece.Yaw = Rounded(piece.Yaw);
    piece.Scale = Rounded(piece.Scale);

    for (auto& collider : piece.Colliders())
        _colliders.push_back(collider);
    for (auto& porch : piece.Porches())
        KeptFree.push_back(Outline::Circle(porch.Centre(), porch.Radius() + 1));
    if (piece.Kind->Blocks != Blocks::None)
        Blockers.push_back(piece.Footprint());
    if (piece.Kind->Role == PropRole::Bush)
        Bushes.push_back(piece.Footprint());
    if (piece.Kind->Role == PropRole::Bridge)
        KeptFree.push_back(piece.Footprint());
    // Moved last, because the lines above still read it.
    Pieces.push_back(std::move(piece));
}

void Layout::Add(Marker marker)
{
    // enough for the largest body, and for loot to fall round a chest
    constexpr float room = 2;
    marker.At = Rounded(marker.At);
    marker.Yaw = Rounded(marker.Yaw);
    KeptFree.push_back(Outline::Circle(marker.At, room));
    // A marker set by the system keeps its room free but is not listed among the finds.
    if (!marker.BySystem)
        Finds.push_back(Outline::Circle(marker.At, 0));
    Markers.push_back(std::move(marker));
}

void Layout::Add(Start start)
{
    KeptFree.push_back(Outline::Circle(start.At, start.Radius + 1));
    Starts.push_back(std::move(start));
}

Piece Layout::Rolled(const PropKind& kind, Vector2 at, Dice& dice, const std::string& entry)
{
    // Braces evaluate from left to right, so the yaw is rolled before the scale. Swapping the
    // rolls would change the result for the same seed.
    return {&kind, at, float(dice.Whole(0, 359)), dice.Between(kind.Scale.x, kind.Scale.y), entry};
}

float Layout::GapToEdge(const Outline& outline) const
{
    // Distance to the nearer side of the map in each direction, negative beyond it. The outline
    // counts as its circle: 10 from the rim and 6 from water with a radius of 2 leaves 4.
    const Vector2 toRim = Text.Size / 2.f - glm::abs(outline.Centre() - Text.Centre);
    return std::min({toRim.x, toRim.y, Land.Shore.At(outline.Centre())}) - outline.Radius();
}

float Layout::GapToRoad(const Outline& outline) const { return Land.Road.At(outline.Centre()) - outline.Radius(); }

float Layout::RoomAt(Vector2 point, float limit) const
{
    const auto spot = Outline::Circle(point, 0);
    // The gap to the colliders becomes the limit for the water, so the result is the smaller of
    // both. Water is filled at the end of LayOut and shouldn't be counted on before.
    return SmallestGap(spot, Water, SmallestGap(spot, _colliders, limit));
}

// Returns the first match in order of placing. The pointer leads into Pieces, so a later Add can
// invalidate it.
const Piece* Layout::FindHider(Vector2 point) const
{
    auto found = std::ranges::find_if(Pieces, [&](auto& piece) { return piece.Hides(point); });
    return found != Pieces.end() ? &*found : nullptr;
}

Layout LayOut(const MapText& text, const PropTable& table, MapFaults& faults)
{
    Layout layout(text, table);
    // Clearings and starts go in before anything is placed, so that KeptFree already holds them
    // for the steps below.
    for (auto& place : text.Places)
        if (place.Clearing > 0)
            layout.KeptFree.push_back(Outline::Circle(place.At, place.Clearing));
    for (std::size_t i = 0; i < text.Starts.size(); ++i)
    {
        auto& start = text.Starts[i];
        layout.Add(Start{start.Place, text.OriginOf(start.Place) + start.At, start.Radius, start.Ring,
                         EntryName("Starts", i)});
    }

    PlaceProps(layout, "Buildings", text.Buildings);
    PlaceRows(layout);
    PlaceProps(layout, "Props", text.Props);
    PlaceCampsAndMarkers(layout, faults);
    PlaceBushes(layout, faults);
    ScatterProps(layout);

    // Decks are gathered after the last placing step, when all bridges are known, and handed to
    // CoverWater along with the shore.
    std::vector<Outline> decks;
    for (auto& piece : layout.Pieces)
        if (piece.Kind->Role == PropRole::Bridge)
            decks.push_back(piece.Footprint());
    layout.Water = CoverWater(layout.Land.Shore, decks);
    return layout;
}

}
