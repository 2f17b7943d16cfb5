// Dual contouring: one point in each cell of a grid that the surface crosses, where its tangent planes meet, and one
// quad round each edge that it crosses. Edges of the solid stay sharp.

#include "tools/art/model/contour.h"

#include "engine/base/numbers.h"

#include <glm/ext/vector_int3.hpp>
#include <glm/matrix.hpp>

#include <algorithm>

namespace Lib::Art
{

namespace
{

using Cell = glm::ivec3;

// The number of cells that a room is meant to be divided into, before the other limits of
// CellSize.
constexpr float cellsOfPart = 300'000;
constexpr float cellsOfLoosePiece = 12'000;
constexpr float mostCellsAlong = 400;
constexpr int blockSide = 4;

// The tangent planes in one cell, counted from its lowest corner.
struct Planes
{
    Vector3 Corner;
    glm::mat3 Normals{0};
    Vector3 Pull{0};
    Vector3 Places{0};
    int Count = 0;

    // `distance` is what the solid measures at `place`. Taking it off moves the plane onto the
    // surface where the estimated crossing misses it.
    void Add(Vector3 place, Vector3 normal, float distance)
    {
        place -= Corner;
        Normals += glm::outerProduct(normal, normal);
        Pull += normal * (glm::dot(normal, place) - distance);
        Places += place;
        ++Count;
    }

    // Where the planes leave a choice, the point stays near their middle.
    Vector3 Meeting(float cell) const
    {
        constexpr float spring = 0.03f;
        // Least squares with a weak pull to the mean of the places. On a flat face the normals
        // fill one direction only, and without the spring the matrix would have no inverse. Count
        // is at least 1, as AddQuad adds a plane to each cell that it asks for.
        const Vector3 best = glm::inverse(Normals + glm::mat3(spring)) * (Pull + Places * (spring / float(Count)));
        // Planes that are nearly parallel can meet far away, so the point may leave its cell by at
        // most half a cell.
        return Corner + glm::clamp(best, -0.5f * cell, 1.5f * cell);
    }
};

// The largest of the limits wins. A room of 1 x 1 x 1 that is not loose gets about 0.015 from its
// volume; one of 10 x 0.1 x 0.1 would get 0.007, but its length raises that to 10 / 400 = 0.025.
// The last limit keeps the cell above 0.
float CellSize(const Solid& solid, Vector3 size, float finest)
{
    const float even = std::cbrt(size.x * size.y * size.z / (solid.Own.IsLoose ? cellsOfLoosePiece : cellsOfPart));
    const float enough = std::min(finest, std::min({size.x, size.y, size.z}) / 16);
    return std::max({even, enough, std::max({size.x, size.y, size.z}) / mostCellsAlong, 1e-5f});
}

class Grid
{
public:
    Grid(const Solid& solid, const Box& room, float finest) : _solid(solid), _cell(CellSize(solid, room.Size(), finest))
    {
        // an odd margin, so that no flat face lies in a plane of the grid
        _origin = room.Low - _cell * 1.37f;
        // A side of 10.2 cells gets 14 corners. They run from 1.37 cells before the room to 11.63
        // cells, so there is a margin at the far end too.
        for (int axis = 0; axis < 3; ++axis)
            _count[axis] = Engine::TruncTo<int>(room.Size()[axis] / _cell) + 4;
        _distances.resize(std::size_t(_count.x) * _count.y * _count.z);
        _pointOfCell.resize(_distances.size(), -1);
    }

    Surface Contour()
    {
        // All distances come first, as an edge needs those of both its ends. Points are placed
        // last, when their cells have gathered all their planes.
        ForEach(Cell(0), _count, blockSide, [&](Cell block) { Measure(block); });
        ForEach(Cell(1), _count - 1, 1, [&](Cell corner) {
            for (int axis = 0; axis < 3; ++axis)
                CrossEdge(corner, axis);
        });
        for (auto& planes : _planes)
            _surface.Points.push_back(planes.Meeting(_cell));
        return std::move(_surface);
    }

private:
    static void ForEach(Cell from, Cell below, int step, const auto& visit)
    {
        for (int z = from.z; z < below.z; z += step)
            for (int y = from.y; y < below.y; y += step)
                for (int x = from.x; x < below.x; x += step)
                    visit(Cell(x, y, z));
    }

    // Wraps round, so that callers can ask for `axis + 1` and `axis + 2`: for z these are x and y.
    static Cell Along(int axis)
    {
        Cell step(0);
        step[axis % 3] = 1;
        return step;
    }

    std::size_t IndexOf(Cell cell) const { return (std::size_t(cell.z) * _count.y + cell.y) * _count.x + cell.x; }
    Vector3 PlaceOf(Cell cell) const { return _origin + Vector3(cell) * _cell; }

    // Far from the surface the middle of a block answers for all of it.
    void Measure(Cell block)
    {
        const float middle = _solid.Distance(PlaceOf(block) + _cell * (blockSide - 1) / 2);
        // The corners of a block lie up to 2.6 cells from its middle, and the limit is 5.2 cells,
        // or 7.2 with flutes. The sign therefore holds even if the distance changes twice as fast
        // as the place.
        const bool isFar = std::abs(middle) > _cell * blockSide * (_solid.Body().Shapes[0].Flutes > 0 ? 1.8f : 1.3f);
        ForEach(block, glm::min(block + blockSide, _count), 1, [&](Cell corner) {
            const bool isAtRim = corner.x * corner.y * corner.z == 0 || corner.x == _count.x - 1 ||
                                 corner.y == _count.y - 1 || corner.z == _count.z - 1;
            const float distance = isFar ? middle : _solid.Distance(PlaceOf(corner));

            // what melts out beyond its room is closed there
            _distances[IndexOf(corner)] = isAtRim ? std::max(distance, 0.0f) : distance;
        });
    }

    void CrossEdge(Cell corner, int axis)
    {
        const float here = _distances[IndexOf(corner)], there = _distances[IndexOf(corner + Along(axis))];
        if ((here < 0) != (there < 0))
            AddQuad(corner, axis, here, there);
        // The visit starts at corner 1, so the edge that comes from the rim is handled here.
        // Distances at the rim are at least 0, hence a negative `here` is enough to show a
        // crossing.
        if (corner[axis] == 1 && here < 0)
            AddQuad(corner - Along(axis), axis, _distances[IndexOf(corner - Along(axis))], here);
    }

    void AddQuad(Cell corner, int axis, float here, float there)
    {
        // The signs differ, so the divisor is not 0. Distances of -1 and 3 put the crossing at a
        // quarter of the edge.
        const Vector3 place = PlaceOf(corner) + Vector3(Along(axis)) * (_cell * here / (here - there));
        const Vector3 normal = GradientOf([&](Vector3 point) { return _solid.Distance(point); }, place, _cell * 0.02f);
        const float distance = _solid.Distance(place);

        const Cell u = Along(axis + 1), v = Along(axis + 2);
        std::uint32_t points[4];
        for (int i = 0; Cell cell : {corner - u - v, corner - v, corner, corner - u})
        {
            points[i] = PointOf(cell);
            _planes[points[i++]].Add(place, normal, distance);
        }
        // Swapping two opposite corners reverses the winding, so that the quad faces outwards
        // whichever end of the edge is inside.
        if (here >= 0)
            std::swap(points[1], points[3]);
        // The six indices of a quad must stay together, as DropHidden in meshing.cpp walks them in
        // sixes.
        for (int i : {0, 1, 2, 0, 2, 3})
            _surface.Triangles.push_back(points[i]);
    }

    // Makes the point of a cell when first asked. The index also holds for the surface's points,
    // which Contour pushes in the order of _planes.
    std::uint32_t PointOf(Cell cell)
    {
        int& point = _pointOfCell[IndexOf(cell)];
        if (point < 0)
        {
            point = int(_planes.size());
            _planes.push_back({.Corner = PlaceOf(cell)});
        }
        return point;
    }

    const Solid& _solid;
    float _cell;
    Vector3 _origin;
    Cell _count;
    std::vector<float> _distances;
    std::vector<int> _pointOfCell;
    std::vector<Planes> _planes; // by point
    Surface _surface;
};

}

Surface Contour(const Solid& solid, float finest)
{
    const Box room = solid.Room();
    return room.IsEmpty() ? Surface() : Grid(solid, room, finest).Contour();
}

}
