#pragma once

#include "engine/describe/forward.h"
#include "engine/render/mesh_data.h"

#include <span>

// Overlays that cover only a part of the screen: a grid of points lies over it, each point gets a factor, and only the
// cells with a factor above 0 become triangles.
namespace App::Client::Battle::Graphics::VignetteAndDamage
{

using Factors = std::vector<float>; // row by row from the bottom left

// Its outer points lie on the screen's edges.
struct ScreenGrid
{
    // at least two points on each axis
    ScreenGrid(Lib::Engine::Vector2 screenSize, int cellSize);

    int Columns;
    int Rows;
    float Aspect;

    int Count() const { return Columns * Rows; }
    // from 0 to 1
    Lib::Engine::Vector2 PointOf(int index) const;

    // Of the cells with a corner above 0, but for those with such a corner among the excluded.
    std::vector<std::int32_t> GenerateTriangles(const Factors& factors, const Factors& factorsToExclude = {}) const;
    // It is 1 high and as wide as the aspect. Its vertices have these factors as their red and green.
    Lib::Engine::MeshData GenerateMesh(std::vector<std::int32_t> triangles, const Factors& red,
                                       const Factors& green = {}) const;
};

struct VignetteMeshSettings
{
    Lib::Engine::Vector2 Center{0.5f, 0.5f};
    float Intensity = 0.5f;
    float Smoothness = 0.2f;
    float Roundness = 1;
    bool Rounded = false;
    // Factors below it become 0. With Remap the others rise from 0 there.
    float DiscardThreshold = 0.1f;
    bool Remap = false;
    // It fades out above this height, over the border.
    bool VerticalSmoothStep = false;
    float VerticalSmoothStepValue = 0;
    float VerticalSmoothStepBorder = 0;

    bool operator==(const VignetteMeshSettings&) const = default;
    static void Describe(Lib::Engine::TypeBuilder<VignetteMeshSettings>& type);
};

// The right band lies beyond a line between these shares of the width; the left one is its mirror image.
struct DamageMeshSettings
{
    float TopPoint = 0;
    float DownPoint = 0;
    float DiscardThreshold = 0.1f;
    bool Remap = false;

    bool operator==(const DamageMeshSettings&) const = default;
    static void Describe(Lib::Engine::TypeBuilder<DamageMeshSettings>& type);
};

// 0 in the clear middle, up to 1 at the edges.
Factors GenerateFactors(const VignetteMeshSettings& settings, const ScreenGrid& grid);
// How far a point lies in a band.
Factors GenerateFactors(const DamageMeshSettings& settings, const ScreenGrid& grid);

}
