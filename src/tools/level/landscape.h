#pragma once

#include "tools/level/dice.h"
#include "tools/level/field.h"
#include "tools/level/map_text.h"
#include "tools/level/piece.h"

namespace App::Level
{

inline constexpr float WaterLevel = -0.35f;

// The shares of the ground layers at one sample; together 255.
using GroundWeights = std::array<std::uint8_t, GroundLayerCount>;

// A region with its ragged edge.
class Region
{
public:
    Region(const MapText& map, const RegionText& text);

    // to the edge, negative inside
    float Distance(Vector2 point) const;

    // all of it lies between these
    Vector2 Lower{WorldSize}, Upper{0};

private:
    std::vector<Outline> _discs;
    float _ragged;
    Dice _dice;
};

// Positive on about the share `cover` of all ground, in patches, and about the distance to a patch's edge.
float DepthInPatch(const Dice& dice, Vector2 point, float cover, float size);

// Land and water of the playable area, before anything stands on them.
class Landscape
{
public:
    Landscape(const MapText& map, const PropTable& table);

    const Lattice Samples;

    // to the water's edge, negative on water
    Field Shore;

    // to the edge of the nearest road, negative on it
    Field Road;

    std::vector<GroundWeights> Ground;

    float HeightAt(std::size_t sample) const;

private:
    void AddWater(const Field& water, float beach);
    void AddBridgeheads(const Piece& bridge);
    void PaintRegions(const MapText& map, const PropTable& table, bool overRoads);
    void PaintBeaches(const MapText& map, const PropTable& table);
    void PaintRoads(const MapText& map, const PropTable& table);

    // `depth`: how far the sample lies inside of what is painted
    void Paint(std::size_t sample, int layer, float depth);

    Field _beach; // to the beaches' upper edge
};

}
