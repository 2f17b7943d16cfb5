/*
 * Turns the text of a map into fields of water, beach and road distances and into ground weights
 * per sample. The constructor does it all in a fixed order: waters are merged into Shore, bridges
 * push land back into it, and then the ground is painted layer over layer from these distances.
 * Paint is the one place where weights are mixed, and it keeps their sum at 255.
 */
#include "tools/level/landscape.h"

#include "engine/base/numbers.h"

#include <algorithm>

namespace App::Level
{

using namespace Lib::Engine;

namespace
{

// Over this width one layer's weight gives way to another's. The shader finds a sharp edge in it.
constexpr float blendWidth = 1.5f;

std::vector<Vector2> ShoreLine(const MapText& map, const WaterText& water, bool isClosed)
{
    // Named after the rule and not after the water, so all shores bend in the same noise.
    const Dice east(map.Seed, "Shore east"), north(map.Seed, "Shore north");
    auto line = SmoothLine(water.Points, map.OriginOf(water.Place), isClosed);
    // The noise depends on the point alone, so the equal ends of a closed line move together and
    // it stays closed. Without raggedness the noise would be divided by a size of 0.
    if (water.Ragged > 0)
        for (auto& point : line)
            point += Vector2(east.Noise(point, 5 * water.Ragged), north.Noise(point, 5 * water.Ragged)) * water.Ragged;
    return line;
}

// The smaller one, but with the corner rounded where two waters meet.
float RoundedMinimum(float a, float b)
{
    constexpr float rounding = 3;
    // Two distances of 2 give 2 - 9 / 12 = 1.25; from a difference of 3 on it is the plain
    // minimum. Far stands for "nothing near" and must not pull a real distance down.
    const float nearness = std::max(a, b) < Field::Far ? std::max(rounding - std::abs(a - b), 0.f) : 0;
    return std::min(a, b) - nearness * nearness / (4 * rounding);
}

}

Region::Region(const MapText& map, const RegionText& text) : _ragged(text.Ragged), _dice(map.Seed, text.Name)
{
    for (auto& disc : text.Discs)
    {
        const Vector2 centre = map.OriginOf(text.Place) + Vector2(disc);
        _discs.push_back(Outline::Circle(centre, disc.z));
        // The noise can push the edge out by `_ragged`, and paint fades out beyond that, so the
        // bounds need both margins.
        Lower = glm::min(Lower, centre - (disc.z + _ragged + blendWidth));
        Upper = glm::max(Upper, centre + (disc.z + _ragged + blendWidth));
    }
}

float Region::Distance(Vector2 point) const
{
    // The nearest disc counts, which joins overlapping discs into one shape. Without discs all is
    // outside.
    float distance = WorldSize;
    for (auto& disc : _discs)
        distance = std::min(distance, disc.Distance(point));

    // far from the edge the noise changes nothing
    if (_ragged <= 0 || std::abs(distance) > _ragged + blendWidth)
        return distance;
    return distance + _dice.Noise(point, 2.5f * _ragged) * _ragged;
}

float DepthInPatch(const Dice& dice, Vector2 point, float cover, float size)
{
    // nine tenths of the noise lie between -0.55 and 0.55, about evenly
    return cover >= 1 ? size : (dice.Noise(point, size) + (cover - 0.5f) * 1.1f) * size;
}

Landscape::Landscape(const MapText& map, const PropTable& table)
    : Samples(map.Lower(), map.Upper()),
      Shore(Samples),
      Road(Samples),
      Ground(Samples.Count(), GroundWeights{255}),
      _beach(Samples)
{
    if (!map.Coast.Points.empty())
    {
        // The coast encloses land, while a lake encloses water. Turning the sign makes the sea
        // negative like other waters.
        auto sea = Field::Enclosed(Samples, ShoreLine(map, map.Coast, true));
        for (float& value : sea.Values)
            value = -value;
        AddWater(sea, map.Coast.Beach);
    }
    for (auto& lake : map.Lakes)
        AddWater(Field::Enclosed(Samples, ShoreLine(map, lake, true)), lake.Beach);
    for (auto& river : map.Rivers)
    {
        Field water(Samples);
        water.AddLine(ShoreLine(map, river, false), river.Width);
        AddWater(water, river.Beach);
    }
    // Bridgeheads come after the last water, as a later AddWater would take the minimum and flood
    // them again.
    for (auto& entry : map.Props)
        for (Vector2 at : entry.At)
            if (auto& kind = *table.FindProp(entry.Prop); kind.Role == PropRole::Bridge)
                AddBridgeheads({.Kind = &kind,
                                .At = map.OriginOf(entry.Place) + at,
                                .Yaw = entry.Yaw.value_or(0),
                                .Scale = entry.Scale.value_or(1),
                                .Entry = {}});

    // Later paint covers earlier: beaches lie over plain regions, roads over beaches, and regions
    // marked OverRoads over everything.
    PaintRegions(map, table, false);
    PaintBeaches(map, table);
    PaintRoads(map, table);
    PaintRegions(map, table, true);
}

// A fighter's centre stays half a unit from the water, so only there the ground may begin to fall.
float Landscape::HeightAt(std::size_t sample) const
{
    // Land at 0.25 from the water lies at -0.175 and from 0.5 on at 0. Below water the ground
    // falls from WaterLevel to -1 at 3.5 from the edge, so both parts meet at the shore.
    constexpr float bank = 0.5f, shallows = 3.5f;
    const float distance = Shore.Values[sample];
    if (distance >= 0)
        return WaterLevel * std::max(1 - distance / bank, 0.f);
    return glm::mix(WaterLevel, -1.f, std::min(-distance / shallows, 1.f));
}

void Landscape::AddWater(const Field& water, float beach)
{
    for (std::size_t i = 0; i < water.Values.size(); ++i)
    {
        Shore.Values[i] = RoundedMinimum(Shore.Values[i], water.Values[i]);
        // With a beach of 4 the upper edge, where the value is 0, lies 4 from the water. A value
        // of Far is no real distance, and subtracting from it would invent a beach edge.
        if (beach > 0 && water.Values[i] < Field::Far)
            _beach.Values[i] = std::min(_beach.Values[i], water.Values[i] - beach);
    }
}

// Whoever walks against the bank beside a bridge slides along their round edge onto the deck.
void Landscape::AddBridgeheads(const Piece& bridge)
{
    constexpr float radius = 5;
    const Vector2 deck = bridge.Footprint().Size();
    // Puts the circle where it is just as wide as the deck at the end of the rail. For a deck 6
    // wide the root is 4, and the circle passes 3 to either side. A deck wider than 10 would have
    // no root.
    const float toCentre = bridge.RailLength() / 2 + std::sqrt(radius * radius - deck.x * deck.x / 4);
    for (float side : {-1.f, 1.f})
    {
        const auto head = Outline::Circle(bridge.ToWorld({0, side * toCentre}), radius);
        Samples.ForEachNear(head, 0, [&](std::size_t sample, Vector2 point) {
            // The larger value wins: inside the circle water becomes land, and just outside it the
            // water learns of the nearer shore.
            Shore.Values[sample] = std::max(Shore.Values[sample], -head.Distance(point));
        });
    }
}

void Landscape::PaintRegions(const MapText& map, const PropTable& table, bool overRoads)
{
    for (auto& text : map.Regions)
    {
        if (text.Ground.empty() || text.OverRoads != overRoads)
            continue;
        const Region region(map, text);
        const Dice patches(map.Seed, text.Name + " patches");
        const int layer = table.FindLayer(text.Ground);
        Samples.ForEach(region.Lower, region.Upper, [&](std::size_t sample, Vector2 point) {
            // The lesser depth counts, so paint needs both the region and a patch. Beyond
            // blendWidth outside the region Paint would change nothing.
            if (const float depth = -region.Distance(point); depth > -blendWidth)
                Paint(sample, layer, std::min(depth, DepthInPatch(patches, point, text.Cover, text.PatchSize)));
        });
    }
}

void Landscape::PaintBeaches(const MapText& map, const PropTable& table)
{
    const Dice dice(map.Seed, "Beaches");
    // Without a layer of that name the beaches fall to layer 0.
    const int sand = std::max(table.FindLayer("Sand"), 0);
    Samples.ForEach([&](std::size_t sample, Vector2 point) {
        const float distance = _beach.Values[sample];
        // a wide beach strays farther than a narrow one
        const float width = std::clamp(Shore.Values[sample] - distance, 0.f, 8.f);
        if (std::abs(distance) < width + blendWidth)
            Paint(sample, sand, dice.Noise(point, 14) * width * 0.8f - distance);
        else if (distance < 0)
            Paint(sample, sand, -distance);
    });
}

void Landscape::PaintRoads(const MapText& map, const PropTable& table)
{
    const Dice dice(map.Seed, "Roads");
    // Roads of one ground share a field, so they join without a seam. Where grounds cross, the
    // higher layer lies on top.
    for (int layer = 0; layer < GroundLayerCount; ++layer)
    {
        Field roads(Samples);
        for (auto& road : map.Roads)
            if (table.FindLayer(road.Ground) == layer)
                roads.AddLine(SmoothLine(road.Points, map.OriginOf(road.Place), false), road.Width);
        Samples.ForEach([&](std::size_t sample, Vector2 point) {
            const float distance = roads.Values[sample];
            Road.Values[sample] = std::min(Road.Values[sample], distance);
            // The paint runs on a little under the water's edge but not across the bed.
            if (distance < blendWidth && Shore.Values[sample] > -1)
                Paint(sample, layer, dice.Noise(point, 5) * 0.6f - distance);
        });
    }
}

void Landscape::Paint(std::size_t sample, int layer, float depth)
{
    // An edge at depth 0 keeps about half of the old ground, a depth of 0.75 none, and -0.75 all
    // of it.
    const int kept = std::clamp(RoundTo<int>((0.5f - depth / blendWidth) * 255), 0, 255);
    int rest = 255;
    // The division rounds down, and the new layer takes whatever is missing. Weights of 200 and 55
    // with 128 kept become 100 and 27, and the layer gets 128.
    for (auto& weight : Ground[sample])
    {
        weight = std::uint8_t(weight * kept / 255);
        rest -= weight;
    }
    if (kept < 255)
        Ground[sample][std::size_t(layer)] += std::uint8_t(rest);
}

}
