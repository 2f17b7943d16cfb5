/*
 * Writes the files from which the client shows a map: pictures of the minimap, the relief and the
 * ground weights, the terrain's data, meshes and materials for ground and water, and a blueprint
 * of the scenery. The constructor first rounds the land's heights into _heights, which the terrain
 * asset is written from and _terrain is set up with. Write then produces the pictures and the
 * terrain, and builds the nodes, some of which write their own meshes and materials on the way.
 * The parts refer to each other by address, so an address must be the same where a file is written
 * and where it is named.
 */
#include "tools/level/client_files.h"

#include "client/presentation/ground/map_addresses.h"
#include "engine/assets/number_list.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/render/mesh_payload.h"
#include "engine_support/scene/layer_holder.h"
#include "tools/level/json_writing.h"
#include "tools/level/map_sounds.h"
#include "tools/level/mesh_generation.h"
#include "tools/level/minimap.h"
#include "tools/level/scene_streaming.h"

#include <algorithm>

namespace App::Level
{

using namespace Lib::Engine;
using namespace Client::Battle::Graphics::MeshGeneration;
using Client::Battle::Graphics::MapAddresses;

namespace
{

using List = JsonValue::Array;
using Members = JsonValue::Object;

// One layer for each channel of a pixel. GroundLayerCount has to be a multiple of this, as Weights
// otherwise asks for layers beyond the last.
constexpr std::size_t layersPerPicture = 4;
// Goes with pictures whose channels hold measures and not colours to look at.
constexpr std::string_view asData = R"({ "IsData": true })";

// Each sample of the land becomes one pixel. With 4 as the first layer, layers 4 to 7 go into red,
// green, blue and alpha.
PngPicture Weights(const Landscape& land, std::size_t firstLayer)
{
    PngPicture picture{land.Samples.Columns(), land.Samples.Rows()};
    for (auto& weights : land.Ground)
        for (std::size_t layer = firstLayer; layer < firstLayer + layersPerPicture; ++layer)
            picture.Pixels.push_back(weights[layer]);
    return picture;
}

// Red is how deep the ground lies, green how much light is left at the foot of props.
PngPicture Relief(const Layout& layout)
{
    auto& land = layout.Land;
    // 1 is full light. Each prop multiplies what is there, so the shade of neighbours adds up: two
    // factors of 0.5 leave 0.25.
    std::vector<float> light(land.Samples.Count(), 1);
    for (auto& piece : layout.Pieces)
    {
        auto& kind = *piece.Kind;
        // Bridges give no shade, nor do props that block nothing, except for bushes.
        if (kind.Role == PropRole::Bridge || (kind.Blocks == Blocks::None && kind.Role != PropRole::Bush))
            continue;
        const auto footprint = piece.Footprint();
        // Taller props shade a wider rim: a height of 1 gives 0.8, while a height of 5 would give
        // 2 and is held at 1.8.
        const float width = std::clamp(0.5f + 0.3f * kind.Height, 0.7f, 1.8f);
        land.Samples.ForEachNear(footprint, width, [&](std::size_t sample, Vector2 point) {
            // The factor is 0.4 from 0.3 inside the footprint and rises smoothly to 1 at the full
            // width outside. Samples further off would be multiplied by 1, so visiting only the
            // near ones loses nothing.
            light[sample] *= glm::mix(0.4f, 1.f, glm::smoothstep(-0.3f, width, footprint.Distance(point)));
        });
    }

    PngPicture picture{land.Samples.Columns(), land.Samples.Rows()};
    // The height changes its sign so that deeper ground is redder: -0.4 gives 102. Heights from -1
    // to 0 fill the range of the byte. Blue stays 0 and alpha full.
    for (std::size_t sample = 0; sample < light.size(); ++sample)
        for (float part : {-land.HeightAt(sample), light[sample], 0.f, 1.f})
            picture.Pixels.push_back(RoundTo<std::uint8_t>(part * 255));
    return picture;
}

class ClientFiles
{
public:
    ClientFiles(const std::string& map, const Layout& layout, IContentFolder& files)
        : _map(map),
          _layout(layout),
          _files(files)
    {
        auto& land = layout.Land;
        _heights.Size = layout.Text.Size;
        _heights.Columns = land.Samples.Columns();
        _heights.Rows = land.Samples.Rows();
        // The loop below only appends, so the list must start empty to hold one height per sample.
        // The steps are 1/256: -0.4 becomes -102/256, about -0.398.
        _heights.Heights.clear();
        // coarse steps pack well, and adding 0 makes the sign of level ground the same everywhere
        for (std::size_t sample = 0; sample < land.Samples.Count(); ++sample)
            _heights.Heights.push_back(std::round(land.HeightAt(sample) * 256) / 256 + 0.f);
    }

    void Write(const PropParts& props)
    {
        WritePicture(MapAddresses::Minimap(_map), DrawMinimap(_layout).Picture(), R"({ "MipLevels": 2 })");
        WritePicture(Address("Relief"), Relief(_layout), asData);
        WriteTerrain();

        // Building this list also writes files, as the nodes of terrain and water store their
        // materials and meshes before they name them.
        const Members scenery{
            {"children", List{TerrainNode(), WaterNode(), StreamingNode(_layout, props), SoundsNode(_layout)}}};
        _files.Write(MapAddresses::Scenery(_map) + ".blueprint", WriteJson(scenery, JsonLayout::Compact));
    }

private:
    std::string Address(std::string_view part) const { return MapAddresses::Of(_map, part); }

    // The settings lie beside the picture under the same address and differ only in the ending.
    void WritePicture(const std::string& address, const PngPicture& picture, std::string_view settings)
    {
        _files.Write(address + ".png", WritePng(picture));
        _files.Write(address + ".import", settings);
    }

    // Hands the address back without the ending, which is the form other files use to refer to the
    // asset.
    std::string WriteAsset(std::string address, const Members& members)
    {
        _files.Write(address + ".asset", WriteJson(members, JsonLayout::Readable));
        return address;
    }

    void WriteTerrain()
    {
        List splats, layers;
        for (std::size_t first = 0; first < GroundLayerCount; first += layersPerPicture)
        {
            // The number of pictures so far serves as the name of the next: layer 0 starts
            // Weights0 and layer 4 starts Weights1.
            const auto address = Address(Format("Weights{0}", splats.size()));
            WritePicture(address, Weights(_layout.Land, first), asData);
            splats.push_back(address);
        }
        for (auto& layer : _layout.Table.Layers)
            layers.push_back(Members{{"Image", "Battle/Ground/" + layer.Name}, {"TileSize", layer.Tile}});

        WriteAsset(MapAddresses::Terrain(_map),
                   {{"$type", "TerrainData"},
                    {"Size", JsonOf(_heights.Size)},
                    {"Columns", _heights.Columns},
                    {"Rows", _heights.Rows},
                    {"Heights", PackList(&_heights.Heights, *TypePointer<std::vector<float>>)},
                    {"Layers", std::move(layers)},
                    {"Splats", std::move(splats)}});
    }

    // DrawsHeights is off exactly when the ground comes as chunks, which are then added as
    // children of this node.
    Members TerrainNode()
    {
        auto& text = _layout.Text;
        Members node{
            {"name", "Terrain"},
            {"position", JsonOf(_terrain.Position)},
            {"Terrain", Members{{"Data", MapAddresses::Terrain(_map)}, {"DrawsHeights", !text.HasGroundChunks}}},
            {"TerrainPixelError", Members()},
            {"TerrainRTManager4x4", Members{{"Shade", Address("Relief")}}}};
        if (!text.HasGroundChunks)
            return node;

        // all of the world but the playable area
        std::vector<ForbidZone> zones;
        // Each zone is a square with sides of 2 * WorldSize, moved out so far that its inner edge
        // meets the rim. On a map 100 wide the centre lies 50 + WorldSize from the middle and half
        // a side is WorldSize, which leaves the edge at 50.
        for (Vector2 way : {Vector2(1, 0), {-1, 0}, {0, 1}, {0, -1}})
            zones.push_back({text.Centre + way * (text.Size / 2.f + WorldSize), Vector2(2 * WorldSize)});

        const auto material =
            WriteAsset(Address("Ground"), {{"$type", "Material"}, {"Shader", "Shaders/Custom/TerrainRTReceiver"}});
        // The chunks hang below the terrain's node, so its position is passed along to be taken
        // off theirs.
        node.push_back({"children", ChunkNodes(TerrainMeshGenerator().Generate(_terrain, zones), material, "Default",
                                               _terrain.Position)});
        return node;
    }

    // The node has no position of its own, so its chunks keep those of the world and the parent's
    // position is zero. One generator goes in, and front() takes its result.
    Members WaterNode()
    {
        constexpr int chunkSize = 12;
        constexpr float seenBeyondRim = 30;

        auto& text = _layout.Text;
        WaterMeshGenerator water;
        water.Position = {text.Centre.x, WaterLevel, text.Centre.y};
        // Rounded up to whole chunks so that the water reaches at least 30 beyond the rim on every
        // side. A map of 100 by 80 needs 160 / 12 = 13.3, so 14 chunks and a side of 168. The
        // margin is a float, which keeps the division from dropping the fraction.
        water.ChunksCount =
            TruncTo<int>(std::ceil((std::max(text.Size.x, text.Size.y) + 2 * seenBeyondRim) / chunkSize));
        water.Size = water.ChunksCount * chunkSize;
        water.VerticesDensityPerSide = 0.75f;
        water.WaterLevelOffset = 0.3f;

        // the middles of the relief's outer pixels lie on the rim
        const Vector4 area(text.Lower() - Lattice::Step / 2, text.Size + Lattice::Step);
        // _Area holds the lower corner and then the size. Since a pixel is one step wide and the
        // outer ones reach half a step over the rim, the picture spans one step more than the map.
        // The relief itself is written by Write.
        const auto material = WriteAsset(Address("Water"), {{"$type", "Material"},
                                                            {"Shader", "Shaders/Water"},
                                                            {"Vectors", Members{{"_Area", JsonOf(area)}}},
                                                            {"Textures", Members{{"_Depths", Address("Relief")}}}});

        // on the layer of its colliders, which doesn't bloom
        return {{"name", "Water"},
                {"children", ChunkNodes(WaterMeshGenerator::GlobalGenerate({water}, _terrain, {}).front(), material,
                                        LayerHolder::SHOT_THROUGH_STATIC_OBSTACLES_LAYER_NAME, Vector3(0))}};
    }

    // The meshes are written beside their material.
    List ChunkNodes(const MeshChunks& made, const std::string& material, std::string_view layer, Vector3 parent)
    {
        // Used for writing and for naming, so both always agree. An address ending in "Ground"
        // gives "GroundChunks/0" for the first mesh.
        auto meshAddress = [&](std::size_t mesh) { return Format("{0}Chunks/{1}", material, mesh); };
        for (std::size_t mesh = 0; mesh < made.Meshes.size(); ++mesh)
            _files.Write(meshAddress(mesh) + ".mesh", EncodeMesh(made.Meshes[mesh]));

        List nodes;
        // A chunk names its mesh by index, so several chunks can share one file.
        for (auto& chunk : made.Chunks)
            nodes.push_back(Members{
                {"name", chunk.Name},
                {"layer", layer},
                {"position", JsonOf(chunk.Position - parent)},
                {"MeshRenderer",
                 Members{{"Mesh", meshAddress(chunk.Mesh)}, {"Materials", List{material}}, {"CastsShadows", false}}}});
        return nodes;
    }

    // These are references, so map, layout and folder must outlive the object. WriteClientFiles
    // keeps it only for a single statement.
    const std::string& _map;
    const Layout& _layout;
    IContentFolder& _files;

    TerrainData _heights;
    // Must stay below _layout and _heights: members are initialized in the order of their
    // declaration, and this one needs both. At that time the constructor's body has not yet filled
    // in the heights.
    const PlacedTerrain _terrain{_heights, {_layout.Text.Lower().x, 0, _layout.Text.Lower().y}};
};

}

void WriteClientFiles(const std::string& map, const Layout& layout, const PropParts& props, IContentFolder& files)
{
    ClientFiles(map, layout, files).Write(props);
}

}
