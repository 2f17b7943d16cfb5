#pragma once

#include "engine/assets/baked_asset.h"
#include "engine/render/bounds.h"
#include "engine/render/mesh_data.h"
#include "engine/render/mesh_shapes.h"

#include <memory>
#include <optional>
#include <span>

namespace Lib::Engine
{

namespace Gl
{
class Geometry;
}

// Triangles to draw. They go to the device when they are first drawn after a change.
class Mesh : public BakedAsset
{
public:
    Mesh();
    explicit Mesh(const MeshData& data);
    ~Mesh() override;

    // Copies the data and computes the bounds. Refilling allocates nothing while the data doesn't grow. What fails
    // MeshData::Check is an ArgumentError, and the old contents stay.
    void SetData(const MeshData& data);

    // Moves the vertices and keeps all else, the bounds too. Each list is as long as the one that it replaces.
    void SetPose(std::span<const Vector3> vertices, std::span<const Vector3> normals,
                 std::span<const Vector3> weldedNormals);

    // empty after DropReadableCopy
    const MeshData& Data() const { return _data; }

    // From now on only the device has the data.
    void DropReadableCopy();

    int VertexCount() const { return _vertexCount; }
    std::span<const SubMesh> SubMeshes() const { return _subMeshes; }

    // What the passes draw that show only an outline; none when they draw the sub-meshes.
    const std::optional<SubMesh>& Silhouette() const { return _silhouette; }

    const Bounds& LocalBounds() const { return _bounds; }
    void SetLocalBounds(const Bounds& bounds) { _bounds = bounds; }

    // For the renderer, with all changes uploaded. Waits for its payload; none without triangles.
    const Gl::Geometry* OnDevice();

    static void Describe(TypeBuilder<Mesh>& type);

private:
    Decoder PayloadDecoder() const override;
    void TakePayload(std::any decoded) override;
    void DropPayload() override;

    void MakeAuthoredShape();
    void NoteNewData();

    std::optional<MeshShape> _shape;

    MeshData _data;
    int _vertexCount = 0;
    std::vector<SubMesh> _subMeshes;
    std::optional<SubMesh> _silhouette; // its triangles follow all others
    Bounds _bounds;

    std::unique_ptr<Gl::Geometry> _geometry;
    bool _hasNewVertices = false;
    bool _hasNewTriangles = false;
};

}
