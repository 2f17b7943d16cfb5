#include "tools/level/scene_text.h"

#include "engine/assets/value_reader.h"
#include "engine/base/format.h"
#include "engine_support/scene/layer_holder.h"
#include "tools/level/json_writing.h"
#include "tools/level/map_reading.h"

#include <algorithm>

namespace App::Level
{

using namespace Lib::Engine;

namespace
{

using List = JsonValue::Array;
using Members = JsonValue::Object;

Members Typed(std::string_view type, Members members = {})
{
    members.insert(members.begin(), {"$type", type});
    return members;
}

Members Node(std::string_view name, Vector2 at, float yaw, List components)
{
    Members node{{"name", name}, {"position", List{at.x, 0, at.y}}};
    if (yaw != 0)
        node.push_back({"rotation", List{0, yaw, 0}});
    if (!components.empty())
        node.push_back({"components", std::move(components)});
    return node;
}

Members Group(std::string_view name, List children) { return {{"name", name}, {"children", std::move(children)}}; }

Members ColliderNode(std::string_view name, std::string_view layer, const Outline& outline, List components)
{
    components.push_back(
        Typed("SceneCollider3D", outline.IsCircle() ? Members{{"Form", "Sphere"}, {"Radius", outline.Radius()}}
                                                    : Members{{"Size", List{outline.Size().x, 1, outline.Size().y}}}));
    auto node = Node(name, outline.Centre(), outline.Yaw(), std::move(components));
    node.push_back({"layer", layer});
    return node;
}

List Obstacles(const Layout& layout)
{
    List nodes;
    auto add = [&](std::string_view name, std::string_view layer, const Outline& outline) {
        nodes.push_back(ColliderNode(name, layer, outline, {Typed("ZarvikCollider")}));
    };
    for (auto& box : layout.Water)
        add("Water", LayerHolder::SHOT_THROUGH_STATIC_OBSTACLES_LAYER_NAME, box);
    for (auto& piece : layout.Pieces)
        for (auto& collider : piece.Colliders())
            add(piece.Kind->Name,
                piece.Kind->Blocks == Blocks::All ? LayerHolder::STATIC_OBSTACLES_LAYER_NAME
                                                  : LayerHolder::SEE_THROUGH_STATIC_OBSTACLES_LAYER_NAME,
                collider);
    return nodes;
}

List Bushes(const Layout& layout)
{
    List nodes;
    for (auto& bush : layout.Bushes)
        nodes.push_back(ColliderNode("Bush", LayerHolder::BUSHES_LAYER_NAME, bush, {}));
    return nodes;
}

Members Building(const Piece& building, const std::string& name)
{
    Piece own = building;
    own.At = {0, 0};
    own.Yaw = 0;
    auto reference = [&](std::string_view child) { return Format("@Buildings/{0}/{1}", name, child); };

    List children{ColliderNode("Floor", LayerHolder::BUILDINGS_INSIDES_LAYER_NAME, own.Floor(), {})};
    List roofs;
    auto lookouts = own.Porches();
    lookouts.insert(lookouts.begin(), own.Floor());
    for (auto& lookout : lookouts)
    {
        const auto child = Format("Lookout{0}", roofs.size());
        children.push_back(
            ColliderNode(child, LayerHolder::BUILDINGS_ROOF_LAYER_NAME, lookout, {Typed("RoofCollider")}));
        roofs.push_back(reference(child));
    }

    auto node =
        Node(name, building.At, building.Yaw,
             {Typed("BuildingView", {{"RoofColliders", roofs}, {"InsidesColliders", List{reference("Floor")}}})});
    node.push_back({"children", std::move(children)});
    return node;
}

List Buildings(const Layout& layout)
{
    List nodes;
    for (auto& piece : layout.Pieces)
        if (piece.Kind->Role == PropRole::Building)
            nodes.push_back(Building(piece, Format("{0} {1}", piece.Kind->Name, nodes.size() + 1)));
    return nodes;
}

Members StartNode(const Start& start)
{
    const auto name = start.Place.empty() ? "" : "{{place." + start.Place + "}}";
    return Node("Start", start.At, 0,
                {Typed("PlayerStartPositionBehaviour",
                       {{"_type", JsonOf(start.Ring)}, {"_radius", start.Radius}, {"_name", name}})});
}

Members MarkerNode(const Marker& marker)
{
    const auto name = marker.Table.substr(marker.Table.rfind('/') + 1);
    auto behaviour = Typed(*JsonOf(marker.Kind).AsText() + "SpawnPointBehaviour",
                           {{"spawnPointTable", SpawnTableAddress(marker.Table)}, {"SpawnBySystem", marker.BySystem}});
    if (marker.Kind != MarkerKind::Loot)
        return Node(name, marker.At, marker.Yaw, {behaviour});

    behaviour.push_back({"Category", std::int64_t{marker.Category}});
    return Node(name, marker.At, marker.Yaw, {behaviour, Typed("WorldPositionBehaviour")});
}

// What is wrong with it the reader of scenes reports.
JsonValue OwnNode(const MapText& map, JsonValue node)
{
    auto* place = node.Find("place");
    if (!place)
        return node;
    const Vector2 origin = map.OriginOf(*place->AsText());

    Vector3 position{0, 0, 0};
    bool isRead = true;
    if (auto* written = node.Find("position"))
        ValueReader([&](auto&) { isRead = false; }).Read(&position, *TypePointer<Vector3>, *written, FilePlace(""));
    if (!isRead)
        return node;

    auto& members = *node.AsObject();
    std::erase_if(members, [](auto& member) { return member.Name == "place" || member.Name == "position"; });
    members.push_back({"position", JsonOf(position + Vector3(origin.x, 0, origin.y))});
    return node;
}

}

JsonValue::Array GroundRoots(const Layout& layout)
{
    return {Node("PlayableArea", layout.Text.Centre, 0, {Typed("PlayableArea", {{"_size", JsonOf(layout.Text.Size)}})}),
            Group(ObstaclesRoot, Obstacles(layout)), Group(TwinsRoot, {}), Group("Bushes", Bushes(layout)),
            Group("Buildings", Buildings(layout))};
}

JsonValue::Array PlayRoots(const Layout& layout)
{
    List places, starts, markers;
    for (auto& place : layout.Text.Places)
        places.push_back(Node(place.Name, place.At, 0, {}));
    for (auto& start : layout.Starts)
        starts.push_back(StartNode(start));
    for (auto& marker : layout.Markers)
        markers.push_back(MarkerNode(marker));

    List roots{Group("Places", std::move(places)), Group("Starts", std::move(starts)),
               Group("Markers", std::move(markers))};
    for (auto& node : layout.Text.Nodes)
        roots.push_back(OwnNode(layout.Text, node));
    return roots;
}

}
