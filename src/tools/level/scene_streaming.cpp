#include "tools/level/scene_streaming.h"

#include "client/presentation/buildings/streamed_buildings.h"
#include "client/presentation/streaming/scene_data.h"
#include "engine/base/format.h"
#include "engine/scene/transform.h"
#include "tools/level/json_writing.h"

#include <algorithm>
#include <set>

namespace App::Level
{

using namespace Lib::Engine;
using namespace Client::Battle::Graphics::Streaming;
using Client::Battle::Views::Buildings::BuildingView;
using Client::Battle::Views::Buildings::StreamedBuildings;

namespace
{

// The block reaches at least 30 from the middle of the view, and the widest screen shows 27.
constexpr float cellSize = 15;
constexpr int cellsAroundPlayer = 2;
constexpr int cellNum = int(WorldSize / cellSize);
constexpr float renderersOfFullCell = 60;

// How far its model may reach, seen from above. The content step holds the models to the table.
float ReachOf(const Piece& piece)
{
    constexpr float eaves = 0.8f;
    auto& kind = *piece.Kind;
    return piece.Scale * (kind.Role == PropRole::Building ? glm::length(kind.Box / 2.f + eaves) : kind.Reach);
}

class Filing
{
public:
    Filing(const Layout& layout, const PropParts& props) : _layout(layout), _props(props)
    {
        _buildings.Buildings.resize(_views.size());
        for (auto& piece : layout.Pieces)
            if (auto parts = props.Parts.find(piece.Kind->Name); parts != props.Parts.end())
                for (auto& part : parts->second)
                    Add(piece, part);
        for (auto& cell : _data.StreamingCells)
            cell.CalculateRenderersDensity(renderersOfFullCell);
        CountCopies();
    }

    JsonValue Node() const
    {
        JsonValue::Array prototypes, references;
        for (auto index : _prototypes)
        {
            auto& prototype = _props.Prototypes[index];
            prototypes.push_back(JsonValue::Object{{"name", prototype.Name}, {"components", prototype.Components}});
            references.push_back("@Streaming/" + prototype.Name);
        }

        auto data = MembersOf(_data);
        data.front() = {"IdToPrototype", std::move(references)}; // in place of its type, which the member tells
        return JsonValue::Object{
            {"name", "Streaming"},
            {"components", JsonValue::Array{JsonValue::Object{{"$type", "StreamingObjectsProvider"}},
                                            JsonValue::Object{{"$type", "StreamingSpatialPartition"},
                                                              {"_sceneData", std::move(data)}},
                                            MembersOf(_buildings)}},
            {"children", std::move(prototypes)}};
    }

private:
    void Add(const Piece& piece, const PropParts::Part& part)
    {
        const bool floats = piece.Kind->Blocks == Blocks::None && _layout.Land.Shore.At(piece.At) < 0;
        const Vector3 position{piece.At.x, floats ? WaterLevel : 0, piece.At.y};
        const Quaternion yaw = FromEuler({0, piece.Yaw, 0});
        const Vector3 scale = piece.Scale * Vector3(1, piece.Stretch, 1);

        const auto id = std::int32_t(_data.ProxyIdToProxy.size());
        _data.ProxyIdToProxy.emplace_back(IdOf(part.Prototype), position + yaw * (scale * part.Position),
                                          yaw * part.Rotation, scale * part.Scale);

        StreamingObjectLink link;
        const auto first = _data.CellIdOf(position - ReachOf(piece)), last = _data.CellIdOf(position + ReachOf(piece));
        for (int x = first.x; x <= last.x; ++x)
            for (int z = first.y; z <= last.y; ++z)
                if (auto* cell = _data.GetCellById({x, z}))
                    link = {{x, z, cell->AddProxy(id)}, true};

        if (piece.Kind->Role == PropRole::Building)
            Link(position, part.Node, link);
    }

    // Ids have no gaps: only what the map uses has one.
    std::int32_t IdOf(std::size_t prototype)
    {
        const auto id = std::ranges::find(_prototypes, prototype) - _prototypes.begin();
        if (id == std::ssize(_prototypes))
            _prototypes.push_back(prototype);
        return std::int32_t(id);
    }

    void Link(Vector3 building, std::string_view part, const StreamingObjectLink& link)
    {
        auto isOwn = [&](BuildingView* view) { return view && view->GetTransform().Position() == building; };
        auto& parts = _buildings.Buildings.at(std::ranges::find_if(_views, isOwn) - _views.begin());
        if (part == "Roof")
            parts.RoofLinks.push_back(link);
        else if (part == "Interior")
            parts.InteriorLinks.push_back(link);
        else if (part == "Door")
            parts.DoorLinks.push_back(link);
    }

    void CountCopies()
    {
        _data.PrototypeIdToCount.resize(_prototypes.size());
        std::vector<StreamingCell*> block;
        for (int centre = 0; centre < cellNum * cellNum; ++centre)
        {
            _data.ListBlock({centre / cellNum, centre % cellNum}, block);
            std::set<std::int32_t> proxies;
            for (auto* cell : block)
                proxies.insert(cell->ProxiesIds().begin(), cell->ProxiesIds().end());

            std::vector<std::int32_t> counts(_prototypes.size());
            for (auto proxy : proxies)
            {
                const auto id = _data.ProxyIdToProxy[proxy].PrototypeId();
                _data.PrototypeIdToCount[id] = std::max(_data.PrototypeIdToCount[id], ++counts[id]);
            }
        }
    }

    const Layout& _layout;
    const PropParts& _props;
    const std::vector<BuildingView*> _views = BuildingView::GetAllBuildingsWithPersistentOrder();

    SceneData _data{cellSize, cellsAroundPlayer, cellNum};
    std::vector<std::size_t> _prototypes; // by id, their places among those of all props
    StreamedBuildings _buildings;
};

}

JsonValue StreamingNode(const Layout& layout, const PropParts& props) { return Filing(layout, props).Node(); }

}
