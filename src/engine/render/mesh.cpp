#include "engine/render/mesh.h"

#include "engine/base/error.h"
#include "engine/describe/type_builder.h"
#include "engine/render/gl/context.h"
#include "engine/render/gl/geometry.h"
#include "engine/render/mesh_payload.h"

#include <algorithm>

namespace Lib::Engine
{

Mesh::Mesh() = default;
Mesh::Mesh(const MeshData& data) { SetData(data); }
Mesh::~Mesh() = default;

void Mesh::SetData(const MeshData& data)
{
    data.Check();
    _data.MakeRoomFor(data);
    _data = data;
    NoteNewData();
}

void Mesh::NoteNewData()
{
    _vertexCount = static_cast<int>(_data.Vertices.size());
    _subMeshes.reserve(_data.SubMeshes.capacity());
    _subMeshes = _data.SubMeshes;
    if (_subMeshes.empty() && !_data.Triangles.empty())
        _subMeshes.push_back({0, static_cast<int>(_data.Triangles.size())});
    _silhouette.reset();
    if (!_data.Silhouette.empty())
        _silhouette = {static_cast<int>(_data.Triangles.size()), static_cast<int>(_data.Silhouette.size())};
    _bounds = Bounds::Around(_data.Vertices);
    _hasNewVertices = _hasNewTriangles = true;
}

void Mesh::SetPose(std::span<const Vector3> vertices, std::span<const Vector3> normals,
                   std::span<const Vector3> weldedNormals)
{
    if (vertices.size() != _data.Vertices.size() || normals.size() != _data.Normals.size() ||
        weldedNormals.size() != _data.WeldedNormals.size())
        throw ArgumentError("A pose has other lengths than its mesh.");
    std::ranges::copy(vertices, _data.Vertices.begin());
    std::ranges::copy(normals, _data.Normals.begin());
    std::ranges::copy(weldedNormals, _data.WeldedNormals.begin());
    _hasNewVertices |= !vertices.empty();
}

void Mesh::DropReadableCopy()
{
    OnDevice();
    _data = {};
    _hasNewVertices = _hasNewTriangles = false;
}

const Gl::Geometry* Mesh::OnDevice()
{
    if (_subMeshes.empty())
        BringPayload(true);
    if (_subMeshes.empty() || !Gl::IsOpen())
        return nullptr;

    if (!_geometry && _hasNewTriangles)
        _geometry = std::make_unique<Gl::Geometry>();
    if (std::exchange(_hasNewVertices, false))
        _geometry->UploadVertices(_data);
    if (std::exchange(_hasNewTriangles, false))
        _geometry->UploadTriangles(_data);
    return _geometry.get();
}

BakedAsset::Decoder Mesh::PayloadDecoder() const
{
    return [](std::string bytes) { return DecodeMesh(bytes); };
}

void Mesh::TakePayload(std::any decoded)
{
    _data = std::any_cast<MeshData>(std::move(decoded));
    NoteNewData();
    OnDevice();
}

void Mesh::DropPayload()
{
    _data = {};
    NoteNewData();
    _geometry.reset();
}

void Mesh::MakeAuthoredShape()
{
    if (_shape)
        SetData(MakeShape(*_shape));
}

void Mesh::Describe(TypeBuilder<Mesh>& type)
{
    type.Define<BakedAsset>({FIELD(_shape, .Json = "Shape")});
    type.AfterLoad<&Mesh::MakeAuthoredShape>();
}

}
