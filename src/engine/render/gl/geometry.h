#pragma once

#include "engine/render/mesh_data.h"

#include <cstdint>

namespace Lib::Engine::Gl
{

// A mesh on the device.
//
// All meshes have one layout there, whatever lists they lack: a software renderer compiles a shader anew for each
// layout, and the warm-up could not know them all.
class Geometry
{
public:
    Geometry();
    Geometry(const Geometry&) = delete;
    Geometry& operator=(const Geometry&) = delete;
    ~Geometry();

    void UploadVertices(const MeshData& data);

    // first those of the sub-meshes, then those of the silhouette
    void UploadTriangles(const MeshData& data);

    bool HasColors() const { return _hasColors; }

    // with the program, state and target that are bound
    void Draw(const SubMesh& part) const;

private:
    template <class Index>
    void UploadIndices(const MeshData& data);

    static void Upload(unsigned target, const void* data, std::size_t bytes, std::int64_t& size);

    unsigned _array = 0;
    unsigned _vertices = 0;
    unsigned _indices = 0;
    std::int64_t _vertexBytes = 0;
    std::int64_t _indexBytes = 0;
    bool _hasLongIndices = false;
    bool _hasColors = false;
};

}
