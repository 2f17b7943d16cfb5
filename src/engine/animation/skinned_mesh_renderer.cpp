/*
 * Moves a mesh's vertices with its bones and hands the result to the renderer. Skin finds one
 * matrix for each bind pose, blends them for each vertex and writes the pose into a copy, so the
 * shared mesh stays at rest. AddPieces draws that copy once Skin has made it from the present
 * mesh, and the resting mesh until then.
 */
#include "engine/animation/skinned_mesh_renderer.h"

#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Lib::Engine
{

// The weights that are left out go to the others.
static Matrix4 Blended(const BoneWeights& vertex, std::span<const Matrix4> matrices, int mostWeights)
{
    // The loop ends at the first weight of 0, so a vertex needs its used weights in front, the
    // largest first if few are allowed. With 0.5, 0.3, 0.2 and two allowed, the sum 0.8 is scaled
    // by 1.25, which makes them 0.625 and 0.375.
    Matrix4 sum = matrices[vertex.Bones[0]] * vertex.Weights[0];
    float weight = vertex.Weights[0];
    for (int i = 1; i < mostWeights && vertex.Weights[i] > 0; ++i)
        sum += matrices[vertex.Bones[i]] * vertex.Weights[i], weight += vertex.Weights[i];
    return weight > 0 && weight < 0.9999f ? sum * (1 / weight) : sum;
}

Bounds SkinnedMeshRenderer::WorldBounds() const { return Bounds.Moved(Root().ToWorld()); }

bool SkinnedMeshRenderer::IsReady() { return Mesh && (Mesh->VertexCount() > 0 || Mesh->AskForPayload()); }

void SkinnedMeshRenderer::AddPieces(IRendererPieces& pieces)
{
    if (!Mesh)
        return;
    auto& toWorld = GetTransform().ToWorld();
    if (_skinnedFrom != Mesh)
        return pieces.Add(*Mesh, toWorld);

    // the bounds of every clip reach into the picture from metres beyond its edge
    if (pieces.Sees(_skinned->LocalBounds().Moved(toWorld)))
        pieces.Add(*_skinned, toWorld);
}

void SkinnedMeshRenderer::FindBoneMatrices(std::span<const Matrix4> bindPoses, std::vector<Matrix4>& matrices) const
{
    const Matrix4 toLocal = GetTransform().ToLocal();
    const std::size_t root = std::ranges::find(Bones, RootBone) - Bones.begin();
    const Matrix4 ofRoot = toLocal * Root().ToWorld() * bindPoses[root < bindPoses.size() ? root : 0];

    // Bones that are empty or missing at the list's end keep this matrix, so each index that a
    // vertex may name has one.
    matrices.assign(bindPoses.size(), ofRoot);
    for (std::size_t i = 0; i < std::min(Bones.size(), bindPoses.size()); ++i)
        if (auto* bone = Bones[i].Get())
            matrices[i] = toLocal * bone->ToWorld() * bindPoses[i];
}

Mesh& SkinnedMeshRenderer::Skin()
{
    auto& rest = Mesh->Data();
    if (rest.Weights.empty() || rest.BindPoses.empty())
        return *Mesh;
    // The exchange runs first and differs on the first call, so the copy exists before its
    // vertices are counted.
    if (std::exchange(_skinnedFrom, Mesh) != Mesh || _skinned->VertexCount() != Mesh->VertexCount())
        _skinned = std::make_unique<Engine::Mesh>(rest);

    // shared by all, so that they stay in the cache
    static std::vector<Matrix4> matrices;
    // Each call overwrites these buffers, so calls must not overlap.
    static std::vector<Vector3> vertices, normals, weldedNormals;
    FindBoneMatrices(rest.BindPoses, matrices);
    vertices.resize(rest.Vertices.size());
    normals.resize(rest.Normals.size());
    weldedNormals.resize(rest.WeldedNormals.size());

    const int mostWeights = std::min(MostWeights, 4);
    for (std::size_t i = 0; i < vertices.size(); ++i)
    {
        const Matrix4 matrix = Blended(rest.Weights[i], matrices, mostWeights);
        // Leaves out the matrix's translation, which only positions may take on.
        auto turned = [&](Vector3 way) { return matrix[0] * way.x + matrix[1] * way.y + matrix[2] * way.z; };
        vertices[i] = turned(rest.Vertices[i]) + matrix[3];
        if (!normals.empty())
            normals[i] = turned(rest.Normals[i]);
        if (!weldedNormals.empty())
            weldedNormals[i] = turned(rest.WeldedNormals[i]);
    }
    _skinned->SetPose(vertices, normals, weldedNormals);
    _skinned->SetLocalBounds(Engine::Bounds::Around(vertices));
    return *_skinned;
}

void SkinnedMeshRenderer::Describe(TypeBuilder<SkinnedMeshRenderer>& type)
{
    type.Define<Renderer>({FIELD(Mesh), FIELD(RootBone), FIELD(Bones), FIELD(Bounds)});
}

}
