#pragma once

#include "engine/render/bounds.h"
#include "engine/render/mesh_data.h"

namespace Lib::Engine
{

class TerrainData;

// A square of a height field that is culled and drawn as one. Positions count from the field's corner.
struct TerrainChunk
{
    static constexpr int Cells = 16; // on each side

    int X = 0;
    int Z = 0;

    // how many it takes for so many samples
    static int CountFor(int samples) { return (samples - 2) / Cells + 1; }

    // Its own samples and the nearest ones around it have one height.
    bool IsLevel(const TerrainData& data) const;

    Bounds LocalBounds(const TerrainData& data) const;

    // Two triangles for a level chunk. Others use every sample, or with a step of 2 every second. Neighbours have the
    // same vertices along their common side: a vertex in the middle of another's edge would let single pixels shine
    // through.
    MeshData Triangulate(const TerrainData& data, int step) const;
};

}
