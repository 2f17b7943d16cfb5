/*
 * Reads the primitives of one glTF mesh into a single MeshData in the game's left-handed space.
 * Bind poses come first, as their number decides whether vertices get weights and which joint
 * indices are in range. A primitive is then checked, read with corners counted from 0 and appended
 * to what is already there. Welded normals are made last, since they need the vertices of the
 * whole mesh. Input that breaks a check is thrown as a Mistake.
 */
#include "tools/art/gltf/gltf_mesh.h"

#include "engine/base/numbers.h"
#include "tools/art/gltf/gltf_file.h"

#include <glm/gtc/color_space.hpp>

#include <algorithm>
#include <numeric>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

// BoneWeights keeps a bone as a std::uint8_t, and with at most 255 joints the highest index is
// 254.
constexpr std::size_t mostBones = 255;

// A vector of almost no length cannot be normalized without dividing by zero, so it becomes
// straight up.
Vector3 Direction(Vector3 way) { return glm::length(way) > 1e-12f ? glm::normalize(way) : Vector3(0, 1, 0); }

// Numbers after the fourth are ignored, and places that the list does not reach keep their value
// from `otherwise`.
Vector4 Factor(const std::vector<double>& numbers, Vector4 otherwise)
{
    for (int i = 0; i < std::min<int>(int(numbers.size()), 4); ++i)
        otherwise[i] = Finite(numbers[i]);
    return otherwise;
}

// Sorts by falling weight, then by slot, so equal weights keep the file's order. Weights of (1, 3,
// 0, 0) put slot 1 first with 0.75 and slot 0 second with 0.25.
BoneWeights HeaviestFirst(Vector4 bones, Vector4 weights, std::size_t boneCount)
{
    weights = glm::max(weights, 0.0f);
    std::array order{0, 1, 2, 3};
    std::ranges::sort(order, {}, [&](int i) { return std::pair(-weights[i], i); });

    BoneWeights sorted;
    const float sum = weights.x + weights.y + weights.z + weights.w;
    // Stops at the first weight of 0: the joint numbers of unused slots may be out of range and
    // are not checked, and four zeros never reach the division by `sum`.
    for (int i = 0; i < 4 && weights[order[i]] > 0; ++i)
    {
        const int bone = TruncTo<int>(bones[order[i]]);
        GltfFile::RequireIndex(bone, boneCount, "joints");
        sorted.Bones[i] = std::uint8_t(bone);
        sorted.Weights[i] = weights[order[i]] / sum;
    }
    return sorted;
}

class Primitive
{
public:
    Primitive(const GltfFile& file, const tinygltf::Primitive& primitive) : _file(file), _primitive(primitive)
    {
        if (primitive.mode != TINYGLTF_MODE_TRIANGLES || !Has("POSITION"))
            throw Mistake("lists of triangles", "another kind of primitive");
        _places = file.Elements(primitive.attributes.at("POSITION"));
        // Stays in force for a primitive without a material, where glTF's own default would be
        // fully metallic. A material replaces the whole struct, this value included.
        _material.pbrMetallicRoughness.metallicFactor = 0;
        if (primitive.material >= 0)
            _material = GltfFile::At(file.materials, primitive.material, "materials");
    }

    // -1 without a texture, which GltfMesh relies on when it compares and merges the indices.
    int Texture() const { return _material.pbrMetallicRoughness.baseColorTexture.index; }

    MeshData Read(std::size_t boneCount) const
    {
        MeshData data;
        ReadSurface(data);
        ReadPaint(data);
        if (boneCount == 0)
            return data;
        // Without these attributes a vertex hangs wholly on bone 0.
        const auto bones = Attribute("JOINTS_0", Vector4(0)), weights = Attribute("WEIGHTS_0", {1, 0, 0, 0});
        for (std::size_t i = 0; i < _places.size(); ++i)
            data.Weights.push_back(HeaviestFirst(bones[i], weights[i], boneCount));
        return data;
    }

private:
    bool Has(const std::string& name) const { return _primitive.attributes.contains(name); }

    // The result has exactly one value for each vertex, so callers may index it alongside _places.
    std::vector<Vector4> Attribute(const std::string& name, Vector4 otherwise) const
    {
        auto values =
            Has(name) ? _file.Elements(_primitive.attributes.at(name)) : std::vector(_places.size(), otherwise);
        if (values.size() != _places.size())
            throw Mistake("one " + name + " for each vertex", std::to_string(values.size()));
        return values;
    }

    void ReadSurface(MeshData& data) const
    {
        for (auto place : _places)
            data.Vertices.push_back(place * GltfMirror);
        // Vertices and triangles must be in place before ComputeNormals, which has nothing else to
        // work from here.
        data.Triangles = Corners();
        if (!Has("NORMAL"))
            return data.ComputeNormals();
        for (auto normal : Attribute("NORMAL", {}))
            data.Normals.push_back(Direction(normal * GltfMirror));
    }

    std::vector<std::int32_t> Corners() const
    {
        // Without indices the vertices themselves are the corners, 0, 1, 2 and so on. With indices
        // the list starts empty and std::iota does nothing.
        std::vector<std::int32_t> corners(_primitive.indices < 0 ? _places.size() : 0);
        std::iota(corners.begin(), corners.end(), 0);
        if (_primitive.indices >= 0)
            for (auto index : _file.Elements(_primitive.indices))
                GltfFile::RequireIndex(corners.emplace_back(TruncTo<int>(index.x)), _places.size(), "vertices");
        if (corners.size() % 3 != 0)
            throw Mistake("whole triangles", std::to_string(corners.size()) + " corners");

        // the mirror has turned them inside out
        for (std::size_t i = 0; i < corners.size(); i += 3)
            std::swap(corners[i + 1], corners[i + 2]);
        return corners;
    }

    // The file's colours are linear light, ours as the screen shows them.
    void ReadPaint(MeshData& data) const
    {
        auto& pbr = _material.pbrMetallicRoughness;
        const Vector4 base = Factor(pbr.baseColorFactor, Vector4(1)),
                      light = Factor(_material.emissiveFactor, Vector4(0));
        for (auto color : Attribute("COLOR_0", Vector4(1)))
        {
            // Factor and vertex colour are multiplied while still linear. The result is halved, so
            // full white is stored as 0.5. Alpha holds the strongest channel of the emission, not
            // opacity: (0, 0.2, 0.7) gives 0.7.
            const Vector3 half = glm::convertLinearToSRGB(Vector3(base * color)) / 2.0f;
            data.Colors.push_back(Color32::From({half.r, half.g, half.b, std::max({light.r, light.g, light.b})}));
        }

        // The name must match exactly; a material with another name leaves all three dye channels
        // at 0.
        auto isNamed = [&](const char* name) { return float(_material.name == name); };
        const Color finish{isNamed("dye1"), isNamed("dye2"), isNamed("dye3"), Finite(pbr.metallicFactor)};
        data.SecondColors.assign(_places.size(), Color32::From(finish));

        // The texture says which set of coordinates it uses. glTF counts y from the top of the
        // image, so 0.25 becomes 0.75.
        for (auto place : Attribute("TEXCOORD_" + std::to_string(pbr.baseColorTexture.texCoord), Vector4(0)))
            data.Coordinates[0].emplace_back(place.x, 1 - place.y);
        // Tells textured vertices (1) from plain ones (0), as one mesh may hold both.
        data.Coordinates[1].assign(_places.size(), Vector2(Texture() >= 0));
    }

    const GltfFile& _file;
    const tinygltf::Primitive& _primitive;
    tinygltf::Material _material;
    std::vector<Vector4> _places;
};

void Append(MeshData& whole, const MeshData& more)
{
    // Corners go first, because the shift is the number of vertices before the new ones arrive:
    // after 24 vertices, corner 2 becomes 26.
    for (auto corner : more.Triangles)
        whole.Triangles.push_back(corner + std::int32_t(whole.Vertices.size()));
    auto append = [](auto& to, auto& from) { to.insert(to.end(), from.begin(), from.end()); };
    append(whole.Vertices, more.Vertices);
    append(whole.Normals, more.Normals);
    append(whole.Colors, more.Colors);
    append(whole.SecondColors, more.SecondColors);
    append(whole.Coordinates[0], more.Coordinates[0]);
    append(whole.Coordinates[1], more.Coordinates[1]);
    append(whole.Weights, more.Weights);
}

// Vertices at exactly the same place share the direction of their summed normals, so three faces
// at a box corner all get the diagonal. The keys compare -0 and 0 as equal, which matters as the
// mirror turns 0 into -0. Opposite normals cancel out and give straight up.
void Weld(MeshData& data)
{
    auto keyOf = [&](std::size_t i) { return std::array{data.Vertices[i].x, data.Vertices[i].y, data.Vertices[i].z}; };
    std::map<std::array<float, 3>, Vector3> sums;
    for (std::size_t i = 0; i < data.Vertices.size(); ++i)
        sums.try_emplace(keyOf(i), 0.0f).first->second += data.Normals[i];
    for (std::size_t i = 0; i < data.Vertices.size(); ++i)
        data.WeldedNormals.push_back(Direction(sums[keyOf(i)]));
}

std::vector<Matrix4> BindPosesOf(const GltfFile& file, const tinygltf::Skin& skin)
{
    if (skin.joints.empty() || skin.joints.size() > mostBones)
        throw Mistake("1 to " + std::to_string(mostBones) + " joints", std::to_string(skin.joints.size()));
    std::vector poses(skin.joints.size(), Matrix4(1));
    if (skin.inverseBindMatrices < 0)
        return poses;

    const auto columns = file.Elements(skin.inverseBindMatrices);
    // Four columns make one matrix. The mirror is applied on both sides: the first factor flips
    // the x row, the second the x column, so their shared entry flips twice and keeps its sign.
    for (int i = 0; i < std::ssize(poses) * 4; ++i)
        poses[i / 4][i % 4] = GltfFile::At(columns, i, "columns of bind poses") * GltfMirror * GltfMirror[i % 4];
    return poses;
}

}

GltfMesh::GltfMesh(const GltfFile& file, int mesh, int skin)
{
    if (skin >= 0)
        Data.BindPoses = BindPosesOf(file, GltfFile::At(file.skins, skin, "skins"));
    for (auto& entry : GltfFile::At(file.meshes, mesh, "meshes").primitives)
    {
        const Primitive primitive(file, entry);
        // Primitives without a texture may stand beside textured ones; two different indices may
        // not. That is why std::max below is enough to merge them.
        if (Texture >= 0 && primitive.Texture() >= 0 && Texture != primitive.Texture())
            throw Mistake("one base colour texture in a mesh", "several");
        Texture = std::max(Texture, primitive.Texture());
        Append(Data, primitive.Read(Data.BindPoses.size()));
    }
    if (Texture < 0)
        Data.Coordinates = {};
    Weld(Data);
}

}
