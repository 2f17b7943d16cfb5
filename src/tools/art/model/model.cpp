#include "tools/art/model/model.h"

#include "engine/scene/rotation.h"

namespace Lib::Art
{

std::optional<int> Model::FindNode(std::string_view name) const
{
    for (int node = 1; node < std::ssize(Nodes); ++node)
        if (Nodes[node].Name == name)
            return node;
    return std::nullopt;
}

Matrix4 Model::ToRoot(int node) const
{
    Matrix4 matrix(1);
    for (; node > 0; node = Nodes[node].Parent)
        matrix = Engine::PoseMatrix(Nodes[node].Position, Nodes[node].Rotation, Nodes[node].Scale) * matrix;
    return matrix;
}

std::string Model::PathOf(int node) const
{
    std::string path;
    for (; node > 0; node = Nodes[node].Parent)
        path = Nodes[node].Name + (path.empty() ? "" : "/") + path;
    return path;
}

const std::string& Model::MaterialOf(int node) const
{
    static const std::string usual = "Materials/Actor";
    for (int holder : {node, 0})
        if (!Nodes[holder].Outfit.Material.empty())
            return Nodes[holder].Outfit.Material;
    return usual;
}

}
