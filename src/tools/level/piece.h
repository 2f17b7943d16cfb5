#pragma once

#include "tools/level/prop_table.h"

namespace App::Level
{

// A prop or building in its place.
struct Piece
{
    const PropKind* Kind = nullptr;
    Vector2 At{0, 0};
    float Yaw = 0;
    float Scale = 1;
    std::string Entry; // of the text
    float Stretch = 1; // of its height, beyond the scale

    // Of what has none: the circle of its reach.
    Outline Footprint() const;

    // What blocks: the footprint, a building's walls or a bridge's rails.
    std::vector<Outline> Colliders() const;

    // Of a bridge: the rails stand over the water only, so that nobody is caught between one and the bank.
    float RailLength() const { return Kind->Box.y * Scale / 2; }

    // Of a building: the inside, and for each door the ground from the inside to 2 units before it.
    Outline Floor() const;
    std::vector<Outline> Porches() const;

    // Does it stand between the camera and something small on the ground?
    bool Hides(Vector2 point) const;

    // from its own coordinates, not scaled
    Vector2 ToWorld(Vector2 offset) const { return At + Turned(offset, Yaw); }
};

}
