#pragma once

#include "battle/match/ground/player_start_position_behaviour.h"
#include "engine/assets/json.h"
#include "engine/describe/forward.h"
#include "tools/level/outline.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// A map as its author writes it; docs/maps.md shows how. The points of an entry that names a Place count from there.

namespace App::Level
{

using Lib::Engine::TypeBuilder;
using Way = std::vector<Vector2>;
using StartRing = Mechanic::Battle::Impl::Shared::PlayerStartPositionType;

struct PlaceText
{
    std::string Name;
    Vector2 At{0, 0};
    float Clearing = 0; // so far round it nothing that blocks is scattered; with one it must be reachable

    static void Describe(TypeBuilder<PlaceText>& type);
};

// The coast, a lake or a river: a smooth line through the points.
struct WaterText
{
    std::string Place;
    Way Points;
    float Width = 6;  // of a river
    float Ragged = 0; // how far a shore strays from the line
    float Beach = 0;

    static void Describe(TypeBuilder<WaterText>& type);
};

struct RoadText
{
    std::string Name;
    std::string Place;
    std::string Ground = "Dirt";
    float Width = 4;
    Way Points;

    static void Describe(TypeBuilder<RoadText>& type);
};

// Later regions lie on earlier ones.
struct RegionText
{
    std::string Name;
    std::string Place;
    std::string Ground;                      // none: it only gives scatter rules a name
    std::vector<Lib::Engine::Vector3> Discs; // x, z, radius
    float Ragged = 5;
    float Cover = 1; // less: its ground lies in patches
    float PatchSize = 9;
    bool OverRoads = false;

    static void Describe(TypeBuilder<RegionText>& type);
};

struct StartText
{
    std::string Place; // also gives the name
    Vector2 At{0, 0};
    StartRing Ring = StartRing::Edge;
    float Radius = 4;

    static void Describe(TypeBuilder<StartText>& type);
};

// A prop or building at each point. What is left out is rolled, but for the yaw of boxes and buildings.
struct PropText
{
    std::string Prop;
    std::string Place;
    Way At;
    std::optional<float> Yaw;
    std::optional<float> Scale;
    std::string Holds; // the spawn table of an actor in each building

    static void Describe(TypeBuilder<PropText>& type);
};

// Props one after the other. Those that would stand on a road are left out.
struct RowText
{
    std::vector<std::string> Props; // each is one of these
    std::string Place;
    std::vector<Way> Lines;
    std::vector<Lib::Engine::Vector3> Arcs; // round the place: radius, from yaw, to yaw
    float Every = 0;                        // none: end to end
    float Loose = 0;                        // degrees that each may be turned off the line

    static void Describe(TypeBuilder<RowText>& type);
};

// Points that are written down, and Count more that the tool spreads evenly over a ring round the place.
struct SpotsText
{
    std::string Name; // gives the spread its chance
    std::string Place;
    Way At;
    std::int32_t Count = 0;
    Vector2 Ring{0, 0}; // from, to

    // then as many more as it takes until all land has one of their kind so near
    std::optional<float> Within;

    static void Describe(TypeBuilder<SpotsText>& type);
};

struct CampText : SpotsText
{
    std::string Table;
    std::array<std::int32_t, 2> Monsters{2, 4};

    static void Describe(TypeBuilder<CampText>& type);
};

enum class MarkerKind
{
    Actor,
    Chest,
    Monster,
    Loot,
};
void Describe(Lib::Engine::EnumBuilder<MarkerKind>& values);

struct MarkerText : SpotsText
{
    MarkerKind Kind = MarkerKind::Actor;
    std::string Table;
    bool BySystem = false;      // for the stage spawners, not for the match's start
    std::uint32_t Category = 0; // of the stage in which this loot appears

    static void Describe(TypeBuilder<MarkerText>& type);
};

struct BushesText : SpotsText
{
    std::string Prop = "Bush";
    std::array<std::int32_t, 2> Bushes{4, 12};

    static void Describe(TypeBuilder<BushesText>& type);
};

struct ScatterText
{
    std::string Name;
    std::vector<std::string> Props;
    float Density = 1;           // in 100 square units
    std::vector<std::string> In; // regions; none: everywhere
    std::vector<std::string> NotIn;
    std::optional<Vector2> Shore;    // only so far from water: from, to; negative on it
    std::optional<Vector2> Roadside; // only so far from a road's edge
    float Cover = 1;                 // less: in clumps
    float ClumpSize = 20;

    // Against patterns. The scale is drawn from the prop's own range.
    Vector2 Yaw{0, 359};
    bool Add90ToEveryOther = false;
    Vector2 Stretch{0.88f, 1.03f}; // of the height alone

    static void Describe(TypeBuilder<ScatterText>& type);
};

struct MapText
{
    std::int32_t Seed = 0;

    // the playable area
    Vector2 Centre{600, 600};
    Vector2 Size{0, 0};

    bool HasGroundChunks = false; // its ground is drawn as meshes, not by the terrain
    bool IsOpen = false;          // one may walk to the area's edge, where the ground ends

    std::vector<PlaceText> Places;
    WaterText Coast; // without points there is no sea
    std::vector<WaterText> Lakes;
    std::vector<WaterText> Rivers;
    std::vector<RoadText> Roads;
    std::vector<RegionText> Regions;
    std::vector<StartText> Starts;
    std::vector<PropText> Buildings;
    std::vector<RowText> Rows;
    std::vector<PropText> Props;
    std::vector<CampText> Camps;
    std::vector<MarkerText> Markers;
    std::vector<BushesText> Bushes;
    std::vector<ScatterText> Scatter;

    // Roots of the scene, in the form of scene files. "@Places/NAME" refers to a place; a root with "place" counts its
    // position from there.
    Lib::Engine::JsonValue::Array Nodes;

    // none for an unknown name
    const PlaceText* FindPlace(std::string_view name) const;
    const RegionText* FindRegion(std::string_view name) const;

    // Where the points of an entry with this place count from.
    Vector2 OriginOf(std::string_view place) const;

    Vector2 Lower() const { return Centre - Size / 2.f; }
    Vector2 Upper() const { return Centre + Size / 2.f; }

    static void Describe(TypeBuilder<MapText>& type);
};

}
