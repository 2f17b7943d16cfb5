/*
 * Paints a layout with its routes and visibility grid onto a canvas, layer over layer. The veiled
 * land comes first, then the cells without a route, bushes and buildings, grid lines, water,
 * colliders, ways and at last the markers. The order decides what stays visible, since later
 * layers cover earlier ones. Colours and sizes of the markers come from their spawn tables.
 */
#include "tools/level/plan.h"

#include "engine/assets/value_reader.h"
#include "tools/level/map_reading.h"
#include "tools/level/minimap.h"

#include <algorithm>

namespace App::Level
{

using namespace Lib::Engine;

namespace
{

constexpr Color veil{1, 1, 1, 0.55f};
constexpr Color noRoute{0.3f, 0.3f, 0.4f, 0.25f};
constexpr Color inBushes{0.95f, 0.1f, 0.1f, 0.6f};
constexpr Color indoors{1, 0.6f, 0, 0.6f};
constexpr Color atDoors{1, 0.9f, 0, 0.7f};
constexpr Color blocksAll{0.1f, 0.1f, 0.14f, 1};
constexpr Color blocksWalkers{0.55f, 0.33f, 0.1f, 1};
constexpr Color water{0.1f, 0.3f, 0.85f, 0.35f};
constexpr Color route{0.6f, 0.1f, 0.9f, 0.5f};
constexpr Color startCircle{0, 0.7f, 0.9f, 0.6f};
constexpr Color gridLine{0, 0, 0, 0.18f};

// as a spawn table has them without its own
struct Gizmo
{
    Color Colour{1, 0, 0, 1};
    float Scale = 1;
};

// What is wrong with the table the content step reports.
Gizmo GizmoOf(const std::string& table, const IContentFolder& source)
{
    Gizmo gizmo;
    const auto json = ParseJson(source.Read(SpawnTableAddress(table) + ".asset"));
    // Errors are dropped here, and a key that is missing leaves the default, red and size 1.
    ValueReader reader([](auto&) {});
    if (auto* colour = json.Find("GizmosColor"))
        reader.Read(&gizmo.Colour, *TypePointer<Color>, *colour, FilePlace(table));
    if (auto* scale = json.Find("GizmosScale"))
        reader.Read(&gizmo.Scale, *TypePointer<float>, *scale, FilePlace(table));
    return gizmo;
}

void DrawCells(Canvas& canvas, const MapText& map, const Routes& routes, const VisibilityGrid& grid)
{
    canvas.Paint(map.Lower(), map.Upper(), [&](Vector2 point) {
        // a cell of the graph is tested at its corner
        return routes.Graph.IsTraversable(point + Pathfinding::JPSConstants::CELL_SIZE / 2) ? Color{} : noRoute;
    });
    canvas.Paint(map.Lower(), map.Upper(), [&](Vector2 point) {
        auto* cell = grid.GetCell(point);
        if (!cell || *cell == std::remove_cvref_t<decltype(*cell)>())
            return Color{};
        // Bushes win over buildings where a cell has both.
        if (cell->InsideBushes)
            return inBushes;
        // Inside a building a cell sees the same buildings as it lies in. Before a door it sees
        // one without being in it, so the two differ and it gets atDoors.
        return cell->LocatedInsideBuildings == cell->CanSeeInsideBuildings ? indoors : atDoors;
    });
}

void DrawGridLines(Canvas& canvas, const MapText& map)
{
    constexpr float spacing = 50;
    // Counted from 0, not from the map's corner, so the lines mark the same world coordinates
    // whatever the bounds of the map.
    for (float at = 0; at < WorldSize; at += spacing)
    {
        canvas.Fill(Outline::Line({at, map.Lower().y}, {at, map.Upper().y}, canvas.PixelSize()), gridLine);
        canvas.Fill(Outline::Line({map.Lower().x, at}, {map.Upper().x, at}, canvas.PixelSize()), gridLine);
    }
}

void DrawMarkers(Canvas& canvas, const Layout& layout, const IContentFolder& source)
{
    for (auto& start : layout.Starts)
        canvas.Fill(Outline::Circle(start.At, start.Radius), startCircle);
    // A place without a clearing still gets a circle of 1.
    for (auto& place : layout.Text.Places)
        canvas.Stroke(Outline::Circle(place.At, std::max(place.Clearing, 1.f)), startCircle);
    for (auto& marker : layout.Markers)
    {
        const Gizmo gizmo = GizmoOf(marker.Table, source);
        // At scale 1 the square's corners lie 1.4 * 0.71 = 0.99 from its middle, so it reaches
        // about as far as the circle.
        const auto mark = marker.BySystem ? Outline::Box(marker.At, Vector2(1.4f * gizmo.Scale), 45)
                                          : Outline::Circle(marker.At, gizmo.Scale);
        canvas.Fill(mark, gizmo.Colour);
        canvas.Stroke(mark, blocksAll);
    }
}

}

Canvas DrawPlan(const Layout& layout, const Routes& routes, const VisibilityGrid& grid, const IContentFolder& source)
{
    auto& map = layout.Text;
    // Whole pixels per unit: a longer side of 600 gives 3.33 and so 3, 100 gives 20 and is held at
    // 16, 3000 gives 0 and is raised to 1.
    const float pixelsPerUnit = std::clamp(std::floor(2000 / std::max(map.Size.x, map.Size.y)), 1.f, 16.f);
    Canvas canvas(map.Lower(), map.Size, pixelsPerUnit, Color::White());
    DrawLand(canvas, layout);
    canvas.Fill(Outline::Box(map.Centre, map.Size), veil);
    DrawCells(canvas, map, routes, grid);
    DrawGridLines(canvas, map);

    for (auto& box : layout.Water)
    {
        canvas.Fill(box, water);
        canvas.Stroke(box, water);
    }
    // Colliders rather than footprints, so doors show as gaps in the walls and bridges as two
    // rails.
    for (auto& piece : layout.Pieces)
        for (auto& collider : piece.Colliders())
            canvas.Fill(collider, piece.Kind->Blocks == Blocks::All ? blocksAll : blocksWalkers);
    for (auto& way : routes.Ways)
        for (std::size_t i = 1; i < way.size(); ++i)
            canvas.Fill(Outline::Line(way[i - 1], way[i], canvas.PixelSize()), route);
    DrawMarkers(canvas, layout, source);
    return canvas;
}

}
