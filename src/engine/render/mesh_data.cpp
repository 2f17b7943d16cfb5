#include "engine/render/mesh_data.h"

#include "engine/base/error.h"
#include "engine/base/format.h"

#include <glm/geometric.hpp>

namespace Lib::Engine
{

void MeshData::Clear()
{
    VisitLists(*this, [](auto& list) { list.clear(); });
}

void MeshData::MakeRoomFor(const MeshData& data)
{
    std::array<std::size_t, 13> sizes{};
    auto* next = sizes.data();
    VisitLists(data, [&](auto& list) { *next++ = list.size(); });
    next = sizes.data();
    VisitLists(*this, [&](auto& list) {
        if (const auto size = *next++; size > list.capacity())
            list.reserve(std::max(size, 2 * list.capacity()));
    });
}

void MeshData::Check() const
{
    const auto count = Vertices.size();
    for (auto length : {Normals.size(), WeldedNormals.size(), Colors.size(), SecondColors.size(), Coordinates[0].size(),
                        Coordinates[1].size(), Coordinates[2].size(), Weights.size()})
        if (length != 0 && length != count)
            throw ArgumentError(Format("A mesh of {0} vertices has a list of {1}.", count, length));

    for (auto* triangles : {&Triangles, &Silhouette})
    {
        if (triangles->size() % 3 != 0)
            throw ArgumentError(Format("{0} indices are no whole triangles.", triangles->size()));
        for (auto index : *triangles)
            if (static_cast<std::size_t>(index) >= count)
                throw ArgumentError(Format("A mesh of {0} vertices has the index {1}.", count, index));
    }

    for (auto& part : SubMeshes)
        if (part.First < 0 || part.Count < 0 || part.Count > std::ssize(Triangles) - part.First)
            throw ArgumentError("A sub-mesh reaches beyond the triangles.");

    for (auto& weights : Weights)
        for (auto bone : weights.Bones)
            if (bone >= BindPoses.size())
                throw ArgumentError(Format("A mesh of {0} bones names the bone {1}.", BindPoses.size(), int{bone}));
}

void MeshData::ComputeNormals()
{
    Normals.assign(Vertices.size(), Vector3(0));
    Check();
    for (std::size_t i = 0; i < Triangles.size(); i += 3)
    {
        auto& a = Vertices[Triangles[i]];
        const auto normal = glm::cross(Vertices[Triangles[i + 1]] - a, Vertices[Triangles[i + 2]] - a);
        for (std::size_t corner = 0; corner < 3; ++corner)
            Normals[Triangles[i + corner]] += normal;
    }
    for (auto& normal : Normals)
        normal = glm::length(normal) > 0 ? glm::normalize(normal) : Vector3(0, 1, 0);
}

}
