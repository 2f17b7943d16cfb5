#include "tools/art/model/model_writer.h"

#include "engine/assets/payload_files.h"
#include "engine/render/mesh_payload.h"
#include "tools/art/model/silhouette.h"

#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include <algorithm>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

// Limbs stretch, and a body falls over or jumps.
constexpr float roomForClips = 1.3f;

JsonValue::Array ToJson(Vector3 vector) { return {vector.x, vector.y, vector.z}; }

std::string MeshAddress(const std::string& address, const Model& model, const ModelMesh& mesh)
{
    return address + "_" + model.Nodes[mesh.Node].Name + "Mesh";
}

// A mesh with a texture has a material of its own.
std::string MaterialAddress(const std::string& address, const Model& model, const ModelMesh& mesh)
{
    return mesh.Texture.empty() ? model.MaterialOf(mesh.Node) : MeshAddress(address, model, mesh) + "Material";
}

// round the root bone, however that is turned
JsonValue BoundsInAnyPose(const Model& model, const ModelMesh& mesh)
{
    const auto box = mesh.Box.Moved(glm::inverse(model.ToRoot(mesh.Bones.front())) * model.ToRoot(mesh.Node));
    const float reach = glm::length(glm::abs(box.Center) + box.Extents) * roomForClips;
    return JsonValue::Object{{"Extents", ToJson(Vector3(reach))}};
}

class BlueprintWriter
{
public:
    BlueprintWriter(const Model& model, std::string address, std::string suffix)
        : _model(model),
          _address(std::move(address)),
          _suffix(std::move(suffix))
    {}

    JsonValue Write(int index) const
    {
        auto& node = _model.Nodes[index];
        JsonValue::Object json;
        if (!node.Outfit.Blueprint.empty())
            json.push_back({"use", WithSuffix(node.Outfit.Blueprint)});
        json.push_back({"name", index > 0 ? node.Name : _address.substr(_address.rfind('/') + 1)});
        if (node.Position != Vector3(0))
            json.push_back({"position", ToJson(node.Position)});
        if (auto turn = node.Rotation; turn != Quaternion(1, 0, 0, 0))
            json.push_back({"rotation", JsonValue::Array{turn.x, turn.y, turn.z, turn.w}});
        if (node.Scale != Vector3(1))
            json.push_back({"scale", ToJson(node.Scale)});
        if (auto components = Components(index); !components.empty())
            json.push_back({"components", std::move(components)});
        if (auto children = Children(index); !children.empty())
            json.push_back({"children", std::move(children)});
        return json;
    }

private:
    JsonValue::Array Components(int node) const
    {
        JsonValue::Array components;
        for (auto& mesh : _model.Meshes)
            if (mesh.Node == node)
                components.push_back(Renderer(mesh));
        for (auto& component : _model.Nodes[node].Outfit.Components)
            components.push_back(ParseJson(WithSuffix(WriteJson(component, JsonLayout::Compact))));
        return components;
    }

    JsonValue::Array Children(int parent) const
    {
        JsonValue::Array children;
        for (int node = parent + 1; node < std::ssize(_model.Nodes); ++node)
            if (_model.Nodes[node].Parent == parent)
                children.push_back(Write(node));
        return children;
    }

    JsonValue Renderer(const ModelMesh& mesh) const
    {
        auto& outfit = _model.Nodes[mesh.Node].Outfit;
        JsonValue::Object json{{"$type", mesh.Bones.empty() ? "MeshRenderer" : "SkinnedMeshRenderer"},
                               {"Mesh", MeshAddress(_address, _model, mesh)},
                               {"Materials", JsonValue::Array{MaterialAddress(_address, _model, mesh)}},
                               {"CastsShadows", outfit.CastsShadows},
                               {"BlobRadius", outfit.BlobRadius}};
        if (mesh.Bones.empty())
            return json;

        JsonValue::Array bones;
        for (int bone : mesh.Bones)
            bones.push_back("@" + _model.PathOf(bone));
        json.push_back({"RootBone", bones.front()});
        json.push_back({"Bones", std::move(bones)});
        json.push_back({"Bounds", BoundsInAnyPose(_model, mesh)});
        return json;
    }

    std::string WithSuffix(std::string text) const
    {
        constexpr std::string_view mark = "$SUFFIX";
        for (auto at = text.find(mark); at != std::string::npos; at = text.find(mark, at + _suffix.size()))
            text.replace(at, mark.size(), _suffix);
        return text;
    }

    const Model& _model;
    std::string _address;
    std::string _suffix;
};

}

void GiveModel(SourceFile& source, const Model& model, const std::string& suffix)
{
    const auto address = source.Address() + suffix;
    source.Give(address, ContentKind::Blueprint, BlueprintWriter(model, address, suffix).Write(0));
    for (auto& mesh : model.Meshes)
    {
        const auto meshAddress = MeshAddress(address, model, mesh);
        source.Give(meshAddress, ContentKind::Asset,
                    JsonValue::Object{{"$type", "Mesh"}, {"Payload", PayloadPath(meshAddress)}});
        if (!mesh.Texture.empty())
            source.Give(MaterialAddress(address, model, mesh), ContentKind::Asset,
                        JsonValue::Object{{"use", model.MaterialOf(mesh.Node)},
                                          {"Keywords", JsonValue::Array{"TEXTURED"}},
                                          {"Textures", JsonValue::Object{{"_MainTex", mesh.Texture}}}});
    }
}

void WriteMeshes(Bake& bake, const Model& model, const std::string& address, std::vector<MeshData> meshes)
{
    for (std::size_t i = 0; i < meshes.size(); ++i)
    {
        meshes[i].Silhouette = SilhouetteOf(meshes[i]);
        bake.WritePayload(PayloadPath(MeshAddress(address, model, model.Meshes[i])), EncodeMesh(meshes[i]));
    }
}

}
