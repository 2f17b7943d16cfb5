#include "engine/animation/animation_clip.h"
#include "engine/animation/skinned_mesh_renderer.h"
#include "engine/render/png_file.h"
#include "engine/render/texture_payload.h"
#include "engine/scene/scene_node.h"
#include "tests/tools/art/model/baked_models.h"

#include <glm/gtc/quaternion.hpp>

#include <random>

using namespace Lib::Engine;

namespace
{

// A forearm, a cube of 0.5, on its bone. The file is right-handed: the right hand is at -x. "Raise" lifts it by 90
// degrees.
constexpr auto armText = "bone Body - 0 1 0\nbone Hand Body 1 1 0\npart red hard on Hand\nbox 2 1 0 .25";

constexpr auto armTables = R"({
  "asset": { "version": "2.0" }, "scene": 0, "scenes": [{ "nodes": [0, 2] }],
  "nodes": [{ "name": "Body", "translation": [0, 1, 0], "children": [1] },
            { "name": "Hand", "matrix": [1,0,0,0, 0,1,0,0, 0,0,1,0, -1,0,0,1] }, { "mesh": 0, "skin": 0 }],
  "skins": [{ "joints": [0, 1], "inverseBindMatrices": 3 }],
  "meshes": [{ "primitives": [{ "attributes": { "POSITION": 0, "JOINTS_0": 2 }, "indices": 1, "material": 0 }] }],
  "materials": [{ "name": "dye2", "emissiveFactor": [0, 1, 0], "pbrMetallicRoughness":
    { "baseColorFactor": [1, 0.214, 0, 1], "metallicFactor": 0.2, "baseColorTexture": { "index": 0 } } }],
  "textures": [{ "source": 0 }], "images": [{ "uri": "Skin.png" }],
  "animations": [{ "name": "Raise", "channels": [{ "sampler": 0, "target": { "node": 1, "path": "rotation" } },
                                                 { "sampler": 1, "target": { "node": 0, "path": "translation" } }],
    "samplers": [{ "input": 4, "output": 5, "interpolation": "LINEAR" },
                 { "input": 4, "output": 6, "interpolation": "CUBICSPLINE" }] }],
  "buffers": [{ "byteLength": 404 }], "bufferViews": [{ "buffer": 0, "byteLength": 404 }],
  "accessors": [
    { "bufferView": 0, "componentType": 5126, "count": 8, "type": "VEC3" },
    { "bufferView": 0, "byteOffset": 96, "componentType": 5121, "count": 36, "type": "SCALAR" },
    { "bufferView": 0, "byteOffset": 132, "componentType": 5121, "count": 8, "type": "VEC4" },
    { "bufferView": 0, "byteOffset": 164, "componentType": 5126, "count": 2, "type": "MAT4" },
    { "bufferView": 0, "byteOffset": 292, "componentType": 5126, "count": 2, "type": "SCALAR" },
    { "bufferView": 0, "byteOffset": 300, "componentType": 5126, "count": 2, "type": "VEC4" },
    { "bufferView": 0, "byteOffset": 332, "componentType": 5126, "count": 6, "type": "VEC3" }] })";

template <class T>
void Append(std::string& bytes, std::initializer_list<T> numbers)
{
    bytes.append(reinterpret_cast<const char*>(numbers.begin()), numbers.size() * sizeof(T));
}

std::string ArmNumbers()
{
    std::string bytes;
    for (int i = 0; i < 8; ++i)
        Append<float>(bytes,
                      {-2.25f + 0.5f * float(i & 1), 0.75f + 0.5f * float(i >> 1 & 1), 0.5f * float(i >> 2) - 0.25f});
    Append<std::uint8_t>(bytes, {0, 2, 1, 1, 2, 3, 4, 5, 6, 5, 7, 6, 0, 1, 4, 1, 5, 4, //
                                 2, 6, 3, 3, 6, 7, 0, 4, 2, 2, 4, 6, 1, 3, 5, 3, 7, 5});
    bytes.append(32, 1);
    for (float x : {0.0f, 1.0f})
        Append<float>(bytes, {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, x, -1, 0, 1});
    Append<float>(bytes, {0, 1});
    Append<float>(bytes, {0, 0, 0, 1, 0, 0, -0.70711f, 0.70711f});
    Append<float>(bytes, {0, 0, 0, 0, 1, 0, -4, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0});
    return bytes;
}

std::string ArmFile(const std::string& from = "", const std::string& to = "")
{
    std::string tables = armTables, bytes = "glTF";
    tables.replace(tables.find(from), from.size(), to).append((4 - tables.size() % 4) % 4, ' ');
    const auto numbers = ArmNumbers();
    Append<std::uint32_t>(bytes, {2, std::uint32_t(28 + tables.size() + numbers.size()), std::uint32_t(tables.size())});
    bytes += "JSON" + tables;
    Append<std::uint32_t>(bytes, {std::uint32_t(numbers.size()), 0x004e4942});
    return bytes + numbers;
}

class GltfFiles : public BakedModels
{
protected:
    std::string BuildArm(std::string file)
    {
        return Build({{"Text.model", armText},
                      {"Arms/File.model", "file Arm.glb"},
                      {"Arms/Arm.glb", std::move(file)},
                      {"Arms/Skin.png", WritePng({1, 1, {10, 20, 30, 255}})}});
    }

    Bounds Posed(const std::string& address, Quaternion turn)
    {
        auto skin = Loaded<SceneNode>(address).FindComponent<SkinnedMeshRenderer>();
        skin->Bones.at(1)->SetLocalRotation(turn);
        auto mesh = MeshOf(address + "_Mesh");
        for (std::size_t i = 0; i < mesh.Vertices.size(); ++i)
        {
            const int bone = mesh.Weights[i].Bones[0];
            mesh.Vertices[i] = skin->Bones[bone]->ToWorld() * mesh.BindPoses[bone] * Vector4(mesh.Vertices[i], 1);
        }
        return Bounds::Around(mesh.Vertices);
    }
};

TEST_F(GltfFiles, PoseLikeTheSameModelAsAText)
{
    ASSERT_EQ(BuildArm(ArmFile()), "");
    const auto& tracks = Loaded<AnimationClip>("Arms/File/Raise").Tracks;
    for (auto [seconds, hand] : {std::pair(0.0f, Vector3(2, 1, 0)), {1.0f, Vector3(1, 2, 0)}})
    {
        const Vector4 turn = tracks.at(0).At(seconds);
        const auto ofFile = Posed("Arms/File", {turn.w, turn.x, turn.y, turn.z});
        const auto ofText = Posed("Text", FromEuler({0, 0, 90 * seconds}));
        EXPECT_LT(glm::distance(ofFile.Center, hand), 0.01f);
        EXPECT_LT(glm::distance(ofFile.Min(), ofText.Min()) + glm::distance(ofFile.Max(), ofText.Max()), 0.02f);
    }
    EXPECT_NEAR(VolumeOf(MeshOf("Arms/File_Mesh")), 0.125f, 1e-4f);
    EXPECT_LT(glm::distance(tracks.at(1).At(0.5f), Vector4(0.5f, 0, 0, 0)), 1e-4f) << "a slope of 4 to the right";
}

TEST_F(GltfFiles, MaterialsBecomePaints)
{
    ASSERT_EQ(BuildArm(ArmFile()), "");
    const auto mesh = MeshOf("Arms/File_Mesh");
    EXPECT_NEAR(mesh.Colors[0].G, 64, 1);
    EXPECT_EQ(mesh.Colors[0].A, 255);
    EXPECT_EQ(mesh.SecondColors[0], (Color32{0, 255, 0, 51}));

    auto material = Loaded<SceneNode>("Arms/File").FindComponent<Renderer>()->SharedMaterial();
    const auto texture = material->GetTexture(ShaderPropertyId("_MainTex"));
    EXPECT_EQ(ReadTexturePayload(ReadPayload(texture->Payload), 1, 1)[0], (Color32{10, 20, 30, 255}));
}

TEST_F(GltfFiles, WhatCannotBeReadIsAFaultOfTheLine)
{
    const struct
    {
        const char *From, *To, *Fault;
    } cases[] = {
        {R"("scene": 0)", R"("extensionsRequired": ["X_packing"])", "no required extension, found X_packing"},
        {R"("POSITION": 0)", R"("POSITION": 9)", "one of its 7 accessors, found the index 9"},
        {R"("count": 8)", R"("count": 7)", "one of its 7 vertices, found the index 7"},
        {R"("count": 6)", R"("count": 7)", "an accessor inside its view"},
        {R"("joints": [0, 1])", R"("joints": [0])", "one of its 1 joints"},
        {R"("children": [1])", R"("children": [0])", "a tree of nodes"},
        {"Skin.png", "../../Skin.png", "a file of the content"},
        {"Skin.png", "/etc/hostname", "a file of the content"},
    };
    for (auto& c : cases)
        EXPECT_PRED_FORMAT2(testing::IsSubstring, std::string("File.model: line 1: expected ") + c.Fault,
                            BuildArm(ArmFile(c.From, c.To)));
}

TEST_F(GltfFiles, CutAndGarbledOnesDoNoHarm)
{
    auto build = [&](std::string file) {
        return Build({{"A.model", "file A.glb"}, {"A.glb", file}, {"Skin.png", WritePng({1, 1, {0, 0, 0, 255}})}});
    };
    const auto whole = ArmFile();
    for (std::size_t length = 0; length < whole.size(); length += 23)
        EXPECT_NE(build(whole.substr(0, length)), "") << length;

    // other digits leave the tables readable, and so reach much further than other bytes
    std::mt19937 random(1);
    for (int round = 0; round < 250; ++round)
    {
        auto garbled = whole;
        auto at = round % 2 ? random() % whole.size() : whole.find_first_of("0123456789", random() % whole.size());
        garbled[std::min(at, whole.size() - 1)] = char(round % 2 ? random() : '0' + random() % 10);
        build(garbled);
    }
}

}
