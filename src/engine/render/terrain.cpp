/*
 * Turns a height field into chunk meshes that are made when they are first needed. CutIntoChunks
 * lists the chunks with their bounds and does so again when Data or the step has changed; ShapeOf
 * triangulates a chunk at its first use. IsReady sees to a material and, through
 * PutLayersIntoBlock, to the property block. Both caches compare which data is set, so heights
 * changed in place go unnoticed.
 */
#include "engine/render/terrain.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/transform.h"

#include <glm/ext/matrix_transform.hpp>

#include <algorithm>

namespace Lib::Engine
{

static constexpr float finestPixelError = 30;
static constexpr std::size_t layersWithoutKeyword = 5;

static int TileSizesId()
{
    static const int id = ShaderPropertyId("_TileSizes");
    return id;
}

float Terrain::HeightAt(const Vector3& worldPoint) const
{
    // Only the position is taken off, as the terrain is neither turned nor scaled. A point 25 east
    // of the corner of a field 100 wide has a share of 0.25.
    const Vector3 place = worldPoint - GetTransform().Position();
    return Data ? Data->HeightAt(Vector2(place.x, place.z) / Data->Size) : 0;
}

Bounds Terrain::WorldBounds() const
{
    CutIntoChunks();
    return {_localBounds.Center + GetTransform().Position(), _localBounds.Extents};
}

void Terrain::CutIntoChunks() const
{
    const int step = PixelError <= finestPixelError ? 1 : 2;
    // Crossing a PixelError of 30 changes the step and drops the meshes already built; a change on
    // one side of it keeps them.
    if (_dataInChunks == Data && _step == step)
        return;
    _dataInChunks = Data;
    _step = step;
    _chunks.clear();
    _localBounds = {};
    if (!Data)
        return;

    for (int z = 0; z < TerrainChunk::CountFor(Data->Rows); ++z)
        for (int x = 0; x < TerrainChunk::CountFor(Data->Columns); ++x)
        {
            const TerrainChunk place{x, z};
            _chunks.push_back({place, place.LocalBounds(*Data)});
            _localBounds = _localBounds.Joined(_chunks.back().LocalBounds);
        }
}

bool Terrain::IsReady()
{
    if (!DrawsHeights || !Data)
        return false;

    if (!SharedMaterial())
    {
        _defaultMaterial = std::make_unique<Material>(Shader::Find("Ground"));
        SetSharedMaterial(_defaultMaterial.get());
    }
    if (_defaultMaterial)
    {
        static const int eightLayers = ShaderPropertyId("EIGHT_LAYERS");
        // Set each time, since Data may have changed: five layers leave the keyword off, six turn
        // it on.
        _defaultMaterial->Keywords().Set(eightLayers, Data->Layers.size() > layersWithoutKeyword);
    }
    // A block that was replaced from outside lacks the tile sizes, so it is filled again even for
    // the same data.
    if (_dataInBlock != Data || !Block().Has(TileSizesId()))
        PutLayersIntoBlock();
    return true;
}

void Terrain::PutLayersIntoBlock()
{
    _dataInBlock = Data;
    // Works on a copy, which keeps values that others have put there; SetBlock at the end hands it
    // back.
    auto block = Block();
    std::array<Vector4, TerrainData::MostLayers / 4> tileSizes{Vector4(1), Vector4(1)};
    for (std::size_t i = 0; i < TerrainData::MostLayers; ++i)
    {
        // Layers that the data lacks are written too, with no picture, or those of the data shown
        // before would stay.
        const auto layer = i < Data->Layers.size() ? Data->Layers[i] : TerrainLayer();
        block.SetTexture(ShaderPropertyId("_Layer" + std::to_string(i)), layer.Image);
        // Four layers share a vector: layer 6 goes into the third number of the second.
        tileSizes[i / 4][static_cast<int>(i % 4)] = layer.TileSize;
    }
    block.SetVectors(TileSizesId(), tileSizes);

    // an unset texture is white, so the shader is told which splats count
    Vector4 hasSplat(0);
    for (std::size_t i = 0; i < tileSizes.size(); ++i)
    {
        const auto splat = i < Data->Splats.size() ? Data->Splats[i] : nullptr;
        block.SetTexture(ShaderPropertyId("_Splat" + std::to_string(i)), splat);
        hasSplat[static_cast<int>(i)] = splat ? 1 : 0;
    }
    block.SetVector(ShaderPropertyId("_HasSplat"), hasSplat);

    // from a place to the splats' coordinates, scale and offset: the middles of the outer pixels lie on the rim
    const Vector2 pixels = hasSplat.x != 0 ? Vector2(Data->Splats[0]->Width(), Data->Splats[0]->Height()) : Vector2(1);
    // With 5 pixels over a size of 100 the scale is 0.8 / 100 and the offset 0.1, so places 0 and
    // 100 read at 0.1 and 0.9, the middles of the first and last pixel. The first splat's size
    // serves for both.
    block.SetVector(ShaderPropertyId("_SplatPlace"), Vector4((pixels - 1.0f) / pixels / Data->Size, 0.5f / pixels));
    SetBlock(block);
}

void Terrain::AddPieces(IRendererPieces& pieces)
{
    CutIntoChunks();
    const Vector3 corner = GetTransform().Position();
    const Matrix4 toWorld = glm::translate(Matrix4(1), corner);
    // Chunks exist only while data is set, so ShapeOf can read it without asking. A mesh is built
    // here in the frame in which its chunk is first seen.
    for (auto& chunk : _chunks)
        if (pieces.Sees({chunk.LocalBounds.Center + corner, chunk.LocalBounds.Extents}))
            pieces.Add(ShapeOf(chunk), toWorld);
}

void Terrain::BuildAllChunks()
{
    CutIntoChunks();
    for (auto& chunk : _chunks)
        ShapeOf(chunk);
}

Mesh& Terrain::ShapeOf(Chunk& chunk) const
{
    if (!chunk.Shape)
    {
        chunk.Shape = std::make_unique<Mesh>(chunk.Place.Triangulate(*Data, _step));
        chunk.Shape->DropReadableCopy();
    }
    return *chunk.Shape;
}

void Terrain::Describe(TypeBuilder<Terrain>& type)
{
    type.Define<Renderer>({FIELD(Data), FIELD(DrawsHeights), FIELD(PixelError)});
}

}
