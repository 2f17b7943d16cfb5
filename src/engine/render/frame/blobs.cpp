#include "engine/render/frame/blobs.h"

#include "engine/render/draw_now.h"
#include "engine/render/frame/engine_material.h"
#include "engine/render/frame/profiling.h"
#include "engine/scene/transform.h"

namespace Lib::Engine
{

namespace
{

// just above the ground, which is level where anybody stands
constexpr float Height = 0.03f;

// The disc fades out so softly that it seems to end at two thirds of its square.
constexpr float SquareByRadius = 1.5f;

// Without a shadow map the blob alone must set a figure on the ground.
constexpr Color BesideShadows{0, 0.02f, 0.06f, 0.45f};
constexpr Color InPlaceOfShadows{0, 0.02f, 0.06f, 0.9f};

void AddBlob(MeshData& blobs, const Vector3& above, float radius)
{
    const auto first = static_cast<std::int32_t>(blobs.Vertices.size());
    for (Vector2 corner : {Vector2(-1, -1), Vector2(1, -1), Vector2(-1, 1), Vector2(1, 1)})
    {
        const auto offset = corner * radius * SquareByRadius;
        blobs.Vertices.push_back({above.x + offset.x, Height, above.z + offset.y});
        blobs.Coordinates[0].push_back(corner);
    }
    for (int corner : {0, 2, 1, 2, 3, 1})
        blobs.Triangles.push_back(first + corner);
}

}

void DrawBlobs(const CameraView& view)
{
    static MeshData blobs;
    blobs.Clear();
    for (auto& reference : view.Seen)
        if (auto* renderer = reference.Get(); renderer && renderer->IsOn() && renderer->BlobRadius > 0)
            AddBlob(blobs, renderer->GetTransform().Position(), renderer->BlobRadius);
    if (blobs.Vertices.empty())
        return;

    static Mesh mesh;
    static EngineMaterial material("Hidden/Blob");
    const Profiling::Scope row("Blobs");
    mesh.SetData(blobs);
    material.Get().SetMainColor(view.Shadows ? BesideShadows : InPlaceOfShadows);
    DrawNow::Draw({mesh, material.Get()});
}

}
