#include "tools/level/piece.h"

#include <algorithm>

namespace App::Level
{

namespace
{

constexpr float wallThickness = 0.5f;
constexpr float doorWidth = 2.4f;
constexpr float porchDepth = 2;
constexpr float railWidth = 0.3f;

// The camera looks north and down: a thing hides so much ground for each unit of its height. Over lower things than
// these it sees enough of a chest.
constexpr float hiddenPerHeight = 0.8f;
constexpr float tallFrom = 1.5f;

// A building turned so that one of its sides is the north one.
struct Front
{
    Front(const Piece& building, Side side)
        : At(building.At),
          Yaw(building.Yaw + 90.f * float(side)),
          Size(int(side) % 2 == 0 ? building.Kind->Box : Vector2(building.Kind->Box.y, building.Kind->Box.x))
    {}

    // A box that begins at the wall's inner face.
    Outline Part(float x, Vector2 size) const
    {
        return Outline::Box(At + Turned({x, Size.y / 2 - wallThickness + size.y / 2}, Yaw), size, Yaw);
    }

    Vector2 At;
    float Yaw;
    Vector2 Size;
};

std::vector<Outline> Walls(const Piece& building)
{
    std::vector<Outline> walls;
    for (Side side : {Side::North, Side::East, Side::South, Side::West})
    {
        const Front front(building, side);
        const float besideDoor = (front.Size.x - doorWidth) / 2;
        if (std::ranges::count(building.Kind->Doors, side))
            for (float sign : {-1.f, 1.f})
                walls.push_back(front.Part(sign * (doorWidth + besideDoor) / 2, {besideDoor, wallThickness}));
        else
            walls.push_back(front.Part(0, {front.Size.x, wallThickness}));
    }
    return walls;
}

}

Outline Piece::Footprint() const
{
    if (Kind->Box != Vector2(0, 0))
        return Outline::Box(At, Kind->Box * Scale, Yaw);
    return Outline::Circle(At, (Kind->Circle > 0 ? Kind->Circle : Kind->Reach) * Scale);
}

std::vector<Outline> Piece::Colliders() const
{
    if (Kind->Blocks == Blocks::None)
        return {};
    if (Kind->Role == PropRole::Building)
        return Walls(*this);
    if (Kind->Role != PropRole::Bridge)
        return {Footprint()};

    const Vector2 toRail{(Kind->Box.x * Scale + railWidth) / 2, 0}, rail{railWidth, RailLength()};
    return {Outline::Box(ToWorld(-toRail), rail, Yaw), Outline::Box(ToWorld(toRail), rail, Yaw)};
}

Outline Piece::Floor() const { return Outline::Box(At, Kind->Box - 2 * wallThickness, Yaw); }

std::vector<Outline> Piece::Porches() const
{
    std::vector<Outline> porches;
    for (Side side : Kind->Doors)
        porches.push_back(Front(*this, side).Part(0, {doorWidth, wallThickness + porchDepth}));
    return porches;
}

bool Piece::Hides(Vector2 point) const
{
    const float height = Kind->Height * Scale, strip = height * hiddenPerHeight;
    if (height < tallFrom || glm::distance(point, At) > strip + glm::length(Kind->Box * Scale) + Kind->Reach * Scale)
        return false;

    // a building opens for who enters it
    if (Kind->Role == PropRole::Building && Floor().Distance(point) < 0)
        return false;

    const Outline body = Kind->Circle > 0 ? Outline::Circle(At, Kind->Reach * Scale) : Footprint();
    for (float south = strip; south > 0; south -= 0.25f)
        if (body.Distance(point - Vector2(0, south)) < 0)
            return true;
    return false;
}

}
