/*
 * Works out where a vignette and a damage tint show on the screen, how strongly, and builds meshes
 * from that. Each GenerateFactors hands its own formula to FactorsOver, which evaluates it at the
 * grid's points and then applies threshold and remapping. The factors go back to the grid, where
 * GenerateTriangles picks cells and GenerateMesh writes vertex colours. Factors are found by point
 * index, so they fit only a grid with the same columns and rows.
 */
#include "client/presentation/features/screen_grid.h"

#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

namespace App::Client::Battle::Graphics::VignetteAndDamage
{

using namespace Lib::Engine;

// what is not a number becomes 1
static float Saturated(float value) { return value < 1 ? std::max(value, 0.f) : 1; }

static int PointsAlong(float pixels, int cellSize)
{
    // 1920 pixels in cells of 10 give 192 points, thus 191 cells a little wider than 10. The
    // minimum of 2 keeps PointOf from dividing by zero.
    return std::max(TruncTo<int>(std::ceil(pixels / float(std::max(cellSize, 1)))), 2);
}

ScreenGrid::ScreenGrid(Vector2 screenSize, int cellSize)
    : Columns(PointsAlong(screenSize.x, cellSize)),
      Rows(PointsAlong(screenSize.y, cellSize)),
      Aspect(screenSize.x / std::max(screenSize.y, 1.f))
{}

Vector2 ScreenGrid::PointOf(int index) const
{
    // With 3 columns and 2 rows, index 4 is column 1 of row 1, which lies at (0.5, 1).
    return Vector2(index % Columns, index / Columns) / Vector2(Columns - 1, Rows - 1);
}

std::vector<std::int32_t> ScreenGrid::GenerateTriangles(const Factors& factors, const Factors& factorsToExclude) const
{
    std::vector<std::int32_t> triangles;
    for (int row = 0; row < Rows - 1; ++row)
        for (int column = 0; column < Columns - 1; ++column)
        {
            const int below = row * Columns + column, above = below + Columns;
            auto touches = [&](const Factors& some) {
                // An empty list touches nothing, so the default exclusion leaves out no cell.
                return !some.empty() && std::max({some[below], some[below + 1], some[above], some[above + 1]}) > 0;
            };
            // Both triangles wind the same way, clockwise with y pointing up.
            if (touches(factors) && !touches(factorsToExclude))
                triangles.insert(triangles.end(), {below, above, below + 1, above, above + 1, below + 1});
        }
    return triangles;
}

MeshData ScreenGrid::GenerateMesh(std::vector<std::int32_t> triangles, const Factors& red, const Factors& green) const
{
    MeshData mesh;
    // Points that no triangle uses become vertices too, since the triangles refer to them by grid
    // index.
    for (int index = 0; index < Count(); ++index)
    {
        mesh.Vertices.emplace_back(PointOf(index) * Vector2(Aspect, 1), 0);
        mesh.Colors.push_back(Color32::From({red[index], green.empty() ? 0 : green[index], 0, 0}));
    }
    mesh.Triangles = std::move(triangles);
    return mesh;
}

static Factors FactorsOver(const ScreenGrid& grid, float threshold, bool remaps, const auto& factorAt)
{
    Factors factors;
    for (int index = 0; index < grid.Count(); ++index)
        factors.push_back(factorAt(grid.PointOf(index)));

    // A grid has at least four points, so there is a largest one. Remapping keeps that maximum and
    // stretches the rest down to 0: with threshold 0.1 and largest 0.6, 0.35 becomes 0.25 / 0.5 *
    // 0.6 = 0.3. If nothing exceeds the threshold, all become 0, which also avoids dividing by
    // zero.
    const float largest = std::ranges::max(factors);
    for (float& factor : factors)
        if (factor < threshold || (remaps && largest <= threshold))
            factor = 0;
        else if (remaps)
            factor = Saturated((factor - threshold) / (largest - threshold) * largest);
    return factors;
}

Factors GenerateFactors(const VignetteMeshSettings& settings, const ScreenGrid& grid)
{
    const Vector2 scale = settings.Intensity * 3 * Vector2(settings.Rounded ? grid.Aspect : 1, 1);
    // Roundness 1 gives power 1, and 0 gives power 6, which holds the factor down until close to
    // the edges.
    const double power = (1 - settings.Roundness) * 6 + settings.Roundness;

    return FactorsOver(grid, settings.DiscardThreshold, settings.Remap, [&](Vector2 point) {
        const Vector2 way = scale * glm::abs(point - settings.Center);
        const Vector2 shaped(std::pow(Saturated(way.x), power), std::pow(Saturated(way.y), power));
        // With the default settings a corner has way (0.75, 0.75), whose dot product 1.125
        // saturates to factor 1; the middle of a side has (0.75, 0) and gets 0.5625.
        const float factor = 1 - std::pow(Saturated(1 - glm::dot(shaped, shaped)), settings.Smoothness * 5);
        if (!settings.VerticalSmoothStep)
            return factor;
        // A border of 0 makes a hard cut: the quotient is infinite on either side of the height,
        // and 0 / 0 on it counts as 1, fully faded.
        const float faded = Saturated((point.y - settings.VerticalSmoothStepValue) / settings.VerticalSmoothStepBorder);
        return factor * (1 - faded * faded * (3 - 2 * faded));
    });
}

Factors GenerateFactors(const DamageMeshSettings& settings, const ScreenGrid& grid)
{
    // At right angles to the line from (DownPoint, 0) to (TopPoint, 1), so the dot product below
    // is the distance past that line, negative on its inner side.
    const Vector2 outwards = glm::normalize(Vector2(1, settings.DownPoint - settings.TopPoint));
    auto depthInRightBand = [&](Vector2 point) { return glm::dot(outwards, point - Vector2(settings.DownPoint, 0)); };

    return FactorsOver(grid, settings.DiscardThreshold, settings.Remap, [&](Vector2 point) {
        // Mirroring x tests the left band with the same line. With both points at 0.8, x = 0.9 and
        // x = 0.1 each have depth 0.1.
        return std::max({depthInRightBand(point), depthInRightBand({1 - point.x, point.y}), 0.f});
    });
}

void VignetteMeshSettings::Describe(TypeBuilder<VignetteMeshSettings>& type)
{
    type.Define({FIELD(Center), FIELD(Intensity), FIELD(Smoothness), FIELD(Roundness), FIELD(Rounded),
                 FIELD(DiscardThreshold), FIELD(Remap), FIELD(VerticalSmoothStep), FIELD(VerticalSmoothStepValue),
                 FIELD(VerticalSmoothStepBorder)});
}

void DamageMeshSettings::Describe(TypeBuilder<DamageMeshSettings>& type)
{
    type.Define({FIELD(TopPoint), FIELD(DownPoint), FIELD(DiscardThreshold), FIELD(Remap)});
}

}
