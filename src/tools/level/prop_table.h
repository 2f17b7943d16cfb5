#pragma once

#include "engine/base/color.h"
#include "engine/describe/forward.h"
#include "tools/level/outline.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace App::Level
{

enum class Blocks
{
    None,
    Walk,
    All, // also shots
};
void Describe(Lib::Engine::EnumBuilder<Blocks>& values);

enum class PropRole
{
    Plain,
    Tree,     // counts against the limit of trees
    Bush,     // hides who stands in its footprint
    Bridge,   // its footprint is a deck over water, between two rails
    Building, // its footprint is the outside of four walls
};
void Describe(Lib::Engine::EnumBuilder<PropRole>& values);

// At yaw 0, clockwise.
enum class Side
{
    North,
    East,
    South,
    West,
};
void Describe(Lib::Engine::EnumBuilder<Side>& values);

// A row of the table. All measures are those at scale 1 and yaw 0.
struct PropKind
{
    std::string Name;
    PropRole Role = PropRole::Plain;

    // the footprint: one of them, or none
    float Circle = 0;
    Vector2 Box{0, 0};
    Level::Blocks Blocks = Level::Blocks::None;

    float Height = 0;
    float Reach = 0;     // the radius that the model may cover, seen from above
    Vector2 Scale{1, 1}; // from, to
    std::vector<Side> Doors;
    Lib::Engine::Color Colour; // on the minimap; without one it isn't shown there
    std::string Sound;         // a template of Battle/Ambience/ that goes with it; mostly none

    std::string Blueprint() const { return "Battle/Props/" + Name; }

    static void Describe(Lib::Engine::TypeBuilder<PropKind>& type);
};

struct GroundLayer
{
    std::string Name;
    float Tile = 1;
    Lib::Engine::Color Colour;

    static void Describe(Lib::Engine::TypeBuilder<GroundLayer>& type);
};

inline constexpr int GroundLayerCount = 8;

// content/Maps/Props.asset: what maps are made of.
struct PropTable
{
    std::vector<PropKind> Props;

    // In the order of the weights; the first lies wherever no other does.
    std::array<GroundLayer, GroundLayerCount> Layers;

    // What a frame can draw: so many in any area of this size.
    Vector2 View{40, 30};
    std::int32_t MostProps = 220;
    std::int32_t MostTrees = 45;

    // none and -1 for an unknown name
    const PropKind* FindProp(std::string_view name) const;
    int FindLayer(std::string_view name) const;

    static void Describe(Lib::Engine::TypeBuilder<PropTable>& type);
};

}
