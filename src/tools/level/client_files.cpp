#include "tools/level/client_files.h"

#include "battle/match/visibility/building_view.h"
#include "client/presentation/ground/map_placements.h"
#include "engine/assets/number_list.h"
#include "engine/base/format.h"
#include "engine/scene/transform.h"
#include "tools/level/json_writing.h"
#include "tools/level/minimap.h"

#include <algorithm>

namespace App::Level
{

using namespace Lib::Engine;
using Client::Battle::Graphics::MapAddresses;
using Client::Battle::Graphics::MapPlacements;
using Client::Battle::Views::Buildings::BuildingView;

namespace
{

constexpr std::size_t layersPerPicture = 4;

void WritePicture(IContentFolder& files, const std::string& address, const PngPicture& picture,
                  std::string_view settings)
{
    files.Write(address + ".png", WritePng(picture));
    files.Write(address + ".import", settings);
}

PngPicture Weights(const Landscape& land, std::size_t firstLayer)
{
    PngPicture picture{land.Samples.Columns(), land.Samples.Rows()};
    for (auto& weights : land.Ground)
        for (std::size_t layer = firstLayer; layer < firstLayer + layersPerPicture; ++layer)
            picture.Pixels.push_back(weights[layer]);
    return picture;
}

void WriteTerrain(const std::string& map, const Layout& layout, IContentFolder& files)
{
    auto& land = layout.Land;
    JsonValue::Array splats, layers;
    for (std::size_t first = 0; first < GroundLayerCount; first += layersPerPicture)
    {
        const auto address = MapAddresses::Of(map, Format("Weights{0}", splats.size()));
        WritePicture(files, address, Weights(land, first), R"({ "IsData": true })");
        splats.push_back(address);
    }
    for (auto& layer : layout.Table.Layers)
        layers.push_back(JsonValue::Object{{"Image", "Battle/Ground/" + layer.Name}, {"TileSize", layer.Tile}});

    // coarse steps pack well, and adding 0 makes the sign of level ground the same everywhere
    std::vector<float> heights;
    for (std::size_t sample = 0; sample < land.Samples.Count(); ++sample)
        heights.push_back(std::round(land.HeightAt(sample) * 256) / 256 + 0.f);

    const JsonValue::Object terrain{{"$type", "TerrainData"},
                                    {"Size", JsonOf(layout.Text.Size)},
                                    {"Columns", land.Samples.Columns()},
                                    {"Rows", land.Samples.Rows()},
                                    {"Heights", PackList(&heights, *TypePointer<std::vector<float>>)},
                                    {"Layers", std::move(layers)},
                                    {"Splats", std::move(splats)}};
    files.Write(MapAddresses::Terrain(map) + ".asset", WriteJson(terrain, JsonLayout::Readable));
}

void WritePlacements(const std::string& map, const Layout& layout, IContentFolder& files)
{
    const auto views = BuildingView::GetAllBuildingsWithPersistentOrder();
    MapPlacements asset;
    asset.TerrainPosition = {layout.Text.Lower().x, 0, layout.Text.Lower().y};
    for (auto& piece : layout.Pieces)
    {
        const bool floats = piece.Kind->Blocks == Blocks::None && layout.Land.Shore.At(piece.At) < 0;
        const Vector3 position{piece.At.x, floats ? WaterLevel : 0, piece.At.y};
        auto& placement = asset.Placements.emplace_back(piece.Kind->Blueprint(), position, piece.Yaw, piece.Scale);
        if (piece.Kind->Role != PropRole::Building)
            continue;
        auto isOwn = [&](BuildingView* view) { return view && view->GetTransform().Position() == position; };
        placement.Building = std::uint16_t(std::ranges::find_if(views, isOwn) - views.begin());
    }
    files.Write(MapAddresses::Placements(map) + ".asset", WriteJson(MembersOf(asset), JsonLayout::Compact));
}

}

void WriteClientFiles(const std::string& map, const Layout& layout, IContentFolder& files)
{
    WriteTerrain(map, layout, files);
    WritePlacements(map, layout, files);
    WritePicture(files, MapAddresses::Minimap(map), DrawMinimap(layout).Picture(), R"({ "MipLevels": 2 })");
}

}
