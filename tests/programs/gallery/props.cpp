/*
 * Looks blueprints up in the prop table and puts a prop on a stage with its colliders outlined on
 * the ground. IsProp and ShowProp share the lookup, in which null means that the file is no prop.
 * ShowProp gathers the outlines of all colliders in one mesh and hangs it on the same node as the
 * prop, so that both turn together.
 */
#include "tests/programs/gallery/props.h"

#include "engine/render/mesh_renderer.h"
#include "engine/scene/copying.h"
#include "tests/programs/gallery/stage.h"
#include "tools/level/map_reading.h"
#include "tools/level/piece.h"

#include <algorithm>

namespace Gallery
{

using namespace App::Level;

namespace
{

constexpr float lineWidth = 0.05f;
constexpr float lineHeight = 0.03f;
constexpr Color32 danger{255, 41, 31, 255};

const PropKind* KindOfProp(const ContentFile& file)
{
    // Read at the first call and kept until the program ends, so the pointers into its Props stay
    // valid.
    static const auto table = [] {
        MapFaults faults{std::string(PropTableFile)};
        return ReadPropTable(DiskFolder("content"), faults);
    }();
    auto kind = std::ranges::find(table.Props, file.Address, &PropKind::Blueprint);
    return kind != table.Props.end() ? &*kind : nullptr;
}

void AddLineRound(const Outline& outline, MeshData& lines)
{
    // Counts from the vertices already there, since several outlines go into one mesh.
    const int corners = outline.IsCircle() ? 32 : 4, first = int(lines.Vertices.size());
    for (int i = 0; i < corners; ++i)
    {
        // A box has its corners at 45, 135, 225 and 315 degrees, one in each quadrant, so
        // glm::sign makes (±1, ±1) of them before the size and the yaw are applied.
        const Vector2 way = Turned({0, 1}, 45 + 360.0f * float(i) / float(corners));
        for (float out : {0.0f, lineWidth})
        {
            const Vector2 at =
                outline.Centre() + (outline.IsCircle()
                                        ? way * (outline.Radius() + out)
                                        : Turned(glm::sign(way) * (outline.Size() / 2.0f + out), outline.Yaw()));
            lines.Vertices.push_back({at.x, lineHeight, at.y});
            lines.Colors.push_back(danger);
        }
        // Corner i owns the inner vertex 2i and the outer 2i + 1. The modulo closes the ring: of 4
        // corners, the last joins 6 and 7 to 0 and 1.
        for (int corner : {0, 1, 3, 0, 3, 2})
            lines.Triangles.push_back(first + (2 * i + corner) % (2 * corners));
    }
}

}

bool IsProp(const ContentFile& file) { return file.Kind == ContentKind::Blueprint && KindOfProp(file); }

Exhibit ShowProp(const ShownFile& file, const Options& options)
{
    MeshData lines;
    for (auto& outline : Piece{.Kind = KindOfProp(file.File), .Entry = ""}.Colliders())
        AddLineRound(outline, lines);
    auto mesh = std::make_shared<Mesh>(lines);
    auto material = std::make_shared<Material>(Shader::Find("Unlit"));

    auto exhibit = ShowOnStage(options.Stage, options.Tier, [&](SceneNode& place) {
        auto& ground = MakeNode("Footprint", &place);
        ground.GetTransform().SetLocalEuler({0, options.Stage == View::Top ? 0 : 180, 0});
        Instantiate(LoadNow<SceneNode>(file.AddressToLoad), &ground);
        auto renderer = ground.AddComponent<MeshRenderer>();
        renderer->Mesh = mesh.get();
        renderer->SetSharedMaterial(material.get());
    });
    // The renderer got bare pointers, so the exhibit must own both or they would die with this
    // function.
    exhibit.Made = {mesh, material};
    return exhibit;
}

}
