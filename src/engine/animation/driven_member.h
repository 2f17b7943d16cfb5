#pragma once

#include "engine/assets/ref.h"
#include "engine/base/vectors.h"

#include <optional>
#include <string_view>

namespace Lib::Engine
{

class Component;
class SceneNode;

// A number, vector, colour or switch, found by a path as in a blueprint's "set": "Glow:Image.color", "Glow.active",
// "Glow.rect.x", ":Image.amount" for the root itself. A component notices a write as it does one by a file.
class DrivenMember
{
public:
    // none when the path leads nowhere, or to something of another kind
    static std::optional<DrivenMember> Find(SceneNode& root, std::string_view path);

    // After the end of its node or component these read 0 and write nothing.
    Vector4 Read() const;
    void Write(Vector4 value) const;

private:
    struct NodeMember;

    static std::optional<DrivenMember> FindOnNode(SceneNode& node, std::string_view name);
    static std::optional<DrivenMember> FindInComponent(Component& component, std::string_view path);

    Ref<SceneNode> _node;
    const NodeMember* _ofNode = nullptr;

    Ref<Component> _component;
    std::uint32_t _offset = 0;       // from the whole component
    const TypeInfo* _type = nullptr; // of each number; none for the component's own switch
    std::size_t _count = 1;
};

}
