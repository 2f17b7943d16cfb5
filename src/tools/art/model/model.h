#pragma once

#include "engine/assets/json.h"
#include "engine/render/bounds.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What model texts and glTF files are both read into. The triangles come later, when it is baked.

namespace Lib::Art
{

using Engine::Matrix4, Engine::Quaternion, Engine::Vector2, Engine::Vector3, Engine::Vector4;

// What a model's text says about a node, wherever its shapes come from.
struct NodeOutfit
{
    std::string Material; // empty: the root's
    float BlobRadius = 0;
    bool CastsShadows = true;
    std::string Blueprint; // that it is a copy of
    Engine::JsonValue::Array Components;
};

struct ModelNode
{
    std::string Name;
    int Parent = -1;
    Vector3 Position{0};
    Quaternion Rotation{1, 0, 0, 0};
    Vector3 Scale{1};
    NodeOutfit Outfit{};
};

struct ModelMesh
{
    int Node = 0;
    std::vector<int> Bones{}; // nodes, the root bone first; none for a rigid mesh
    Engine::Bounds Box{};     // at rest, in its node's space
    std::string Texture{};    // an address; empty for none
};

struct Model
{
    std::vector<ModelNode> Nodes{{}}; // the root first, parents before their children
    std::vector<ModelMesh> Meshes;

    std::optional<int> FindNode(std::string_view name) const;

    // at rest, from a node's space into the root's
    Matrix4 ToRoot(int node) const;

    // "Bone/Bone_Hips"; empty for the root
    std::string PathOf(int node) const;

    const std::string& MaterialOf(int node) const;
};

}
