#include "tools/level/prop_models.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/payload_files.h"
#include "engine/base/format.h"
#include "engine/render/mesh_payload.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/scene_node.h"
#include "tools/level/piece.h"

#include <algorithm>
#include <ranges>

namespace App::Level
{

using namespace Lib::Engine;

namespace
{

constexpr float knees[] = {0.15f, 0.3f, 0.45f}; // heights at which a model is cut
constexpr float footprintSlack = 0.2f;
constexpr float heightSlack = 0.1f; // as a share, and in units for what is lower than 1
constexpr float reachSlack = 0.05f;
constexpr float eaves = 0.6f;
constexpr float furnitureDepth = 0.55f; // of what stands at a wall and is higher than a knee

// three corners each
using Triangles = std::vector<Vector3>;

Vector2 OnGround(Vector3 point) { return {point.x, point.z}; }

// Where edges cross a height.
void AddCut(const Triangles& triangles, float height, std::vector<Vector2>& points)
{
    for (std::size_t i = 0; i < triangles.size(); ++i)
        if (const Vector3 from = triangles[i], to = triangles[i - i % 3 + (i + 1) % 3];
            from.y <= height && to.y > height)
            points.push_back(OnGround(glm::mix(from, to, (height - from.y) / (to.y - from.y))));
}

float Most(const auto& things, const auto& measure)
{
    float most = 0;
    for (auto& thing : things)
        most = std::max<float>(most, measure(thing));
    return most;
}

// How far an outline round the origin reaches along a way.
float Extent(const Outline& outline, Vector2 way)
{
    if (outline.IsCircle())
        return outline.Radius();
    return glm::dot(outline.Centre(), way) + glm::dot(glm::abs(Turned(way, -outline.Yaw())), outline.Size() / 2.f);
}

class PropModel
{
public:
    PropModel(const PropKind& kind, std::vector<std::string>& faults)
        : _piece{.Kind = &kind, .Entry = ""},
          _faults(faults)
    {}

    void Check(AssetStore& store)
    {
        auto* root = store.Load<SceneNode>(_piece.Kind->Blueprint());
        if (!root)
            return Report("a model", "none");
        if (!Read(*root))
            return;

        const bool isBuilding = _piece.Kind->Role == PropRole::Building;
        const std::vector<std::string> wanted{"Door", "Interior", "Roof", "Walls"};
        if (isBuilding ? !std::ranges::equal(std::views::keys(_meshes), wanted) : _meshes.size() != 1)
            return Report(isBuilding ? "the meshes Walls, Roof, Interior and Door" : "one mesh",
                          Format("{0} others", _meshes.size()));
        CheckHeight();
        CheckFootprint(isBuilding ? _meshes["Walls"] : _all);
        isBuilding ? CheckBuilding() : CheckReach();
    }

private:
    // False for one that wasn't baked: that has its own fault.
    bool Read(const SceneNode& root)
    try
    {
        std::vector<MeshRenderer*> renderers;
        root.FindComponentsBelow(renderers, true);
        for (auto* renderer : renderers)
        {
            const auto data = DecodeMesh(ReadPayload(renderer->Mesh ? renderer->Mesh->Payload : ""));
            auto& triangles = _meshes[renderer->Node().Name()];
            for (auto corner : data.Triangles)
                _all.push_back(triangles.emplace_back(renderer->GetTransform().PointToWorld(data.Vertices[corner])));
        }
        return true;
    }
    catch (const FileNotFoundError&)
    {
        return false;
    }

    void CheckHeight()
    {
        const float wanted = _piece.Kind->Height, height = Most(_all, [](Vector3 point) { return point.y; });
        if (std::abs(height - wanted) > heightSlack * std::max(wanted, 1.f))
            Report(Format("the height {0}", wanted), Format("{0:0.##}", height));
    }

    void CheckReach()
    {
        const float reach = Most(_all, [](Vector3 point) { return glm::length(OnGround(point)); });
        if (reach > _piece.Kind->Reach + reachSlack)
            Report(Format("a reach of at most {0}", _piece.Kind->Reach), Format("{0:0.##}", reach));
    }

    void CheckFootprint(const Triangles& triangles)
    {
        const auto outlines =
            _piece.Kind->Role == PropRole::Bush ? std::vector{_piece.Footprint()} : _piece.Colliders();
        std::vector<Vector2> cut;
        for (float knee : knees)
            AddCut(triangles, knee, cut);

        // the corners of a box may be round
        for (float yaw = 0; yaw < 360 && !outlines.empty(); yaw += outlines.front().IsCircle() ? 30 : 90)
        {
            const Vector2 way = Turned({0, 1}, yaw);
            const float wanted = Most(outlines, [&](auto& outline) { return Extent(outline, way); });
            const float drawn = Most(cut, [&](Vector2 point) { return glm::dot(point, way); });
            if (std::abs(drawn - wanted) > footprintSlack)
                return Report(Format("that it reaches {0:0.##} at knee height, towards {1} degrees", wanted, yaw),
                              Format("{0:0.##}", drawn));
        }
    }

    void CheckBuilding()
    {
        const Vector2 half = _piece.Kind->Box / 2.f;
        const float jut =
            Most(_all, [&](Vector3 at) { return std::max(std::abs(at.x) - half.x, std::abs(at.z) - half.y); });
        if (jut > eaves + footprintSlack)
            Report(Format("a roof that juts out by {0}", eaves), Format("{0:0.##}", jut));

        for (auto [name, slack] :
             {std::pair("Walls", footprintSlack), {"Door", footprintSlack}, {"Interior", furnitureDepth}})
        {
            std::vector<Vector2> cut;
            AddCut(_meshes[name], std::end(knees)[-1], cut);
            const float gap = Most(cut, [walls = _piece.Colliders()](Vector2 point) {
                return SmallestGap(Outline::Circle(point, 0), walls, 100);
            });
            if (gap > slack)
                Report("a free way inside and through the doors", Format("{0}, {1:0.##} from a wall", name, gap));
        }
    }

    void Report(std::string expected, std::string found)
    {
        _faults.push_back(ContentFault{_piece.Kind->Blueprint(), "", std::move(expected), std::move(found)}.Text());
    }

    Piece _piece;
    std::vector<std::string>& _faults;
    std::map<std::string, Triangles> _meshes; // by node
    Triangles _all;
};

}

std::vector<std::string> CheckPropModels(const PropTable& table, AssetStore& store, const IContentFolder& build)
{
    std::vector<std::string> faults;
    auto before = SetPayloadFolder({std::shared_ptr<void>(), &build});
    for (auto& kind : table.Props)
        PropModel(kind, faults).Check(store);
    SetPayloadFolder(std::move(before));
    return faults;
}

}
