#pragma once

#include "tools/level/landscape.h"
#include "tools/level/map_faults.h"
#include "tools/level/piece.h"

namespace App::Level
{

// A narrower gap between blockers would let a fighter through, but not a route.
inline constexpr float RouteWidth = 2;

// No camp is nearer to a start position.
inline constexpr float PeaceRadius = 15;

struct Marker
{
    MarkerKind Kind = MarkerKind::Actor;
    std::string Table;
    Vector2 At{0, 0};
    float Yaw = 180; // towards the camera
    bool BySystem = false;
    std::uint32_t Category = 0;
    bool IsInCamp = false;
    std::string Entry;

    // monsters walk out from behind a tree
    bool MustBeSeen() const { return !IsInCamp && Kind != MarkerKind::Monster; }
};

struct Start
{
    std::string Place;
    Vector2 At{0, 0};
    float Radius = 0;
    StartRing Ring{};
    std::string Entry;
};

// All that stands on a map. The steps of LayOut add to it, each keeping off what is there.
class Layout
{
public:
    Layout(const MapText& text, const PropTable& table) : Text(text), Table(table), Land(text, table) {}

    const MapText& Text;
    const PropTable& Table;
    const Landscape Land;

    std::vector<Piece> Pieces;
    std::vector<Marker> Markers;
    std::vector<Start> Starts;
    std::vector<Outline> Camps;
    std::vector<Outline> Water;
    int BushPatches = 0;

    std::vector<Outline> Blockers; // buildings as a whole
    std::vector<Outline> Bushes;
    std::vector<Outline> Finds;    // all that is there from the start
    std::vector<Outline> KeptFree; // clearings, start circles, doors, decks and markers

    void Add(Piece piece);
    void Add(Marker marker);
    void Add(Start start);

    // A piece with a yaw and a scale by chance.
    static Piece Rolled(const PropKind& kind, Vector2 at, Dice& dice, const std::string& entry);

    // The way from the outline to the water or the area's rim; to a road. Of a box, that of its circle.
    float GapToEdge(const Outline& outline) const;
    float GapToRoad(const Outline& outline) const;

    // The radius of the largest body that can stand there, up to `limit`.
    float RoomAt(Vector2 point, float limit) const;

    // none when the camera sees the point
    const Piece* FindHider(Vector2 point) const;

private:
    std::vector<Outline> _colliders;
};

// First all that the text gives a position, then what is spread, then what is scattered.
Layout LayOut(const MapText& text, const PropTable& table, MapFaults& faults);

}
