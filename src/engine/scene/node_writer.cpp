/*
 * Turns a tree of scene nodes into JSON values, leaving out what equals its usual value.
 * NodeTree::Write picks the outer shape and hands each root to WriteNode, which goes down through
 * the children by calling itself. The members of components and settings come from the callback
 * that the caller passes along, so this code decides only on names, order and omissions.
 */
#include "engine/assets/value_writer.h"
#include "engine/describe/type_table.h"
#include "engine/scene/layers.h"
#include "engine/scene/node_files.h"
#include "engine/scene/rect_transform.h"

namespace Lib::Engine
{

namespace
{

template <class T>
void WriteUnlessDefault(JsonValue::Object& members, const char* name, const T& value, const T& usual)
{
    if (value != usual)
        members.push_back({name, ValueWriter(Defaults::Write).Write(&value, *TypePointer<T>)});
}

// A component other than a plain transform is listed even with no members, as its type alone still
// says that the node has it.
JsonValue::Array WriteComponents(const SceneNode& node, const INodeTree::MemberWriter& write)
{
    JsonValue::Array components;
    for (auto& component : node.Components())
    {
        auto& type = *component->Whole().Class;
        auto members = write(*component);
        // every node has a plain transform
        if (members.empty() && &type == &TypeOf<Transform>())
            continue;
        // Put in front, so that the type comes before the members it explains.
        members.insert(members.begin(), {"$type", NameInFiles(type)});
        components.push_back(std::move(members));
    }
    return components;
}

JsonValue::Object WriteNode(const SceneNode& node, bool isTemplate, const INodeTree::MemberWriter& write)
{
    JsonValue::Object members;
    // a template bears the name of its file
    if (!isTemplate)
        members.push_back({"name", node.Name()});
    if (node.Layer() != 0)
        members.push_back({"layer", LayerName(node.Layer())});
    if (!node.IsActive())
        members.push_back({"active", false});

    auto& transform = node.GetTransform();
    // a rectangle's follows from its members
    if (!AsRect(transform))
        WriteUnlessDefault(members, "position", transform.LocalPosition(), Vector3(0, 0, 0));
    // not as angles, which would not give back the very same rotation
    WriteUnlessDefault(members, "rotation", transform.LocalRotation(), Quaternion(1, 0, 0, 0));
    WriteUnlessDefault(members, "scale", transform.LocalScale(), Vector3(1, 1, 1));

    if (auto components = WriteComponents(node, write); !components.empty())
        members.push_back({"components", std::move(components)});
    // Only the outermost node can be a template's, so children are written with their names.
    JsonValue::Array children;
    for (auto& child : node.Children())
        children.push_back(WriteNode(*child, false, write));
    if (!children.empty())
        members.push_back({"children", std::move(children)});
    return members;
}

}

JsonValue NodeTree::Write(const MemberWriter& members)
{
    // Without settings the tree is a template: its first root is the whole file, so there must be
    // one. With settings it is a scene, whose list of roots is written even when empty.
    if (!_settings)
        return WriteNode(*_roots.front(), true, members);
    JsonValue::Array roots;
    for (auto& root : _roots)
        roots.push_back(WriteNode(*root, false, members));
    return JsonValue::Object{{"settings", members(*_settings)}, {"roots", std::move(roots)}};
}

}
