#pragma once

#include "engine/render/mesh_data.h"
#include "engine/render/terrain_data.h"

#include <optional>
#include <span>
#include <string>

// Cuts a square of a height field into chunks with a mesh each: the ground itself, or the water over it.
namespace App::Client::Battle::Graphics::MeshGeneration
{

using Lib::Engine::Vector2;
using Lib::Engine::Vector3;

// A rectangle of the ground, its rim included, in which a generator makes nothing.
struct ForbidZone
{
    Vector2 Centre{0, 0};
    Vector2 Size{1200, 1200};

    bool Contains(Vector2 point) const { return Intersects({point, {0, 0}}); }
    bool Intersects(const ForbidZone& other) const;
};

struct PlacedTerrain
{
    const Lib::Engine::TerrainData& Data;
    Vector3 Position; // of its south-west corner

    // in the world
    float HeightAt(Vector2 point) const { return Data.HeightAt(ShareOf(point)) + Position.y; }
    Vector3 NormalAt(Vector2 point) const { return Data.NormalAt(ShareOf(point)); }
    Vector2 ShareOf(Vector2 point) const { return (point - Vector2(Position.x, Position.z)) / Data.Size; }
};

struct VertexData
{
    float Height; // above its chunk
    std::optional<Vector3> VertexNormal;
    bool ActiveVertex;
    bool CanUseCommonMesh;
};

struct MeshChunks
{
    struct Chunk
    {
        std::string Name;
        Vector3 Position; // of its south-west corner
        std::size_t Mesh;
    };

    std::vector<Chunk> Chunks;
    std::vector<Lib::Engine::MeshData> Meshes; // all chunks that are whole and level share one
};

class AMeshGenerator
{
public:
    Vector3 Position{600, 0, 600}; // of the square's middle
    int Size = 1200;
    int ChunksCount = 100; // on each side
    float VerticesDensityPerSide = 1.9f;

    virtual ~AMeshGenerator() = default;

    // A triangle stays while any of its corners is active and in no zone.
    MeshChunks Generate(const PlacedTerrain& terrain, std::span<const ForbidZone> zones) const;
    ForbidZone Square() const { return {{Position.x, Position.z}, Vector2(float(Size))}; }

private:
    virtual std::string_view Name() const = 0;
    virtual float ChunkHeight() const = 0;
    virtual VertexData GenerateVertex(const PlacedTerrain& terrain, Vector2 point) const = 0;
};

// Of the whole world.
class TerrainMeshGenerator final : public AMeshGenerator
{
public:
    TerrainMeshGenerator() { ChunksCount = 128; }

private:
    std::string_view Name() const override { return "TerrainChunk"; }
    float ChunkHeight() const override { return 0; }
    VertexData GenerateVertex(const PlacedTerrain& terrain, Vector2 point) const override;
};

// Level, at the height of its position.
class WaterMeshGenerator final : public AMeshGenerator
{
public:
    // It also covers ground so much above it, and thereby reaches under the shore.
    float WaterLevelOffset = 0;

    // The smallest first; each leaves out what those before it cover.
    static std::vector<MeshChunks> GlobalGenerate(std::vector<WaterMeshGenerator> generators,
                                                  const PlacedTerrain& terrain, std::vector<ForbidZone> zones);

private:
    std::string_view Name() const override { return "WaterChunk"; }
    float ChunkHeight() const override { return Position.y; }
    VertexData GenerateVertex(const PlacedTerrain& terrain, Vector2 point) const override;
};

}
