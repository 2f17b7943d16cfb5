/*
 * Resolves a path to one drivable value, then reads and writes it as a Vector4. Find splits the
 * path into a node and the rest: without a colon the rest is looked up in a table of node members,
 * with one it names a component's class and a member inside it. The result holds either a node
 * with a table entry or a component with an offset, type and count, and Read and Write choose by
 * which of them is set.
 */
#include "engine/animation/driven_member.h"

#include "engine/assets/load_hooks.h"
#include "engine/assets/value_reader.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/scene/component_class.h"
#include "engine/scene/node_paths.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"

#include <algorithm>

namespace Lib::Engine
{

// A row of the table in FindOnNode. Single numbers are read into all four entries, and writers of
// single numbers use x alone.
struct DrivenMember::NodeMember
{
    std::string_view Name;
    Vector4 (*Read)(SceneNode& node);
    void (*Write)(SceneNode& node, Vector4 value);
};

namespace
{

constexpr auto nowhere = std::string_view::npos;

// Mixed values lie between 0 and 1, so a switch flips halfway.
bool IsOn(float value) { return value >= 0.5f; }

template <int Axis>
Vector4 ReadOffset(SceneNode& node)
{
    return Vector4(FindRect(node)->AnchoredPosition()[Axis]);
}

template <int Axis>
void WriteOffset(SceneNode& node, Vector4 value)
{
    auto position = FindRect(node)->AnchoredPosition();
    position[Axis] = value.x;
    FindRect(node)->SetAnchoredPosition(position);
}

template <int Axis>
Vector4 ReadSize(SceneNode& node)
{
    return Vector4(FindRect(node)->Size()[Axis]);
}

template <int Axis>
void WriteSize(SceneNode& node, Vector4 value)
{
    FindRect(node)->SetSize(static_cast<RectAxis>(Axis), value.x);
}

// inward from the anchor; side 0 is left or bottom
template <int Axis, int Side>
Vector4 ReadEdge(SceneNode& node)
{
    auto& rect = *FindRect(node);
    // With a position of 10, a pivot of 0.5 and a size delta of 100, the left edge is 10 - 50 =
    // -40. The right one is 10 + 50 = 60, returned as -60.
    const float edge = rect.AnchoredPosition()[Axis] + (Side - rect.Pivot()[Axis]) * rect.SizeDelta()[Axis];
    return Vector4(Side == 0 ? edge : -edge);
}

// A rectangle that stretches keeps its other edge, any other its size.
template <int Axis, int Side>
void WriteEdge(SceneNode& node, Vector4 value)
{
    auto& rect = *FindRect(node);
    auto delta = rect.SizeDelta();
    // Both inward edges add up to minus the size delta, which gives the new delta once the other
    // edge is known. That edge must be read before SetSizeDelta changes it. With position 0, pivot
    // 0.5 and delta -30 both edges are 15; writing 25 to the left gives a delta of -40 and a
    // position of 25 - 20 = 5, and the right edge is still 15.
    if (rect.AnchorMin()[Axis] != rect.AnchorMax()[Axis])
        delta[Axis] = -value.x - ReadEdge<Axis, 1 - Side>(node).x;
    rect.SetSizeDelta(delta);
    WriteOffset<Axis>(node, (Side == 0 ? value : -value) - (Side - rect.Pivot()[Axis]) * delta[Axis]);
}

Component* FindOfClass(SceneNode& node, std::string_view className)
{
    if (auto* type = FindComponentClass(className))
        for (auto& component : node.Components())
            if (component->Whole().Class->Is(*type))
                return component.get();
    return nullptr;
}

}

std::optional<DrivenMember> DrivenMember::Find(SceneNode& root, std::string_view path)
{
    const auto colon = path.find(':');
    // "Glow.rect.x" is cut at ".rect.", since its last point would leave only "x"; "Glow.active"
    // is cut at the last point.
    const auto nodeEnd = colon != nowhere ? colon : std::min(path.find(".rect."), path.rfind('.'));
    const auto nodes = FindNodes(root, path.substr(0, nodeEnd));
    // A path that fits several nodes is refused too, rather than driving an arbitrary one.
    if (nodeEnd == nowhere || nodes.size() != 1)
        return {};

    // Ever longer beginnings are tried as a class: "Lib.Glow.color" tries "Lib", then "Lib.Glow",
    // leaving "color". The first that the node has a component for decides, even if the member is
    // then not found.
    const auto rest = path.substr(nodeEnd + 1);
    if (colon == nowhere)
        return FindOnNode(*nodes.front(), rest);

    // full names of classes have points of their own
    for (auto point = rest.find('.'); point != nowhere; point = rest.find('.', point + 1))
        if (auto* component = FindOfClass(*nodes.front(), rest.substr(0, point)))
            return FindInComponent(*component, rest.substr(point + 1));
    return {};
}

std::optional<DrivenMember> DrivenMember::FindOnNode(SceneNode& scope, std::string_view name)
{
    // Static, because each DrivenMember found here keeps a pointer to its row.
    static constexpr NodeMember members[] = {
        {"active", [](SceneNode& node) { return Vector4(node.IsActive()); },
         [](SceneNode& node, Vector4 value) { node.SetActive(IsOn(value.x)); }},
        {"position", [](SceneNode& node) { return Vector4(node.GetTransform().LocalPosition(), 0); },
         [](SceneNode& node, Vector4 value) { node.GetTransform().SetLocalPosition(value); }},
        {"rotation", [](SceneNode& node) { return Vector4(node.GetTransform().LocalEuler(), 0); },
         [](SceneNode& node, Vector4 value) { node.GetTransform().SetLocalEuler(value); }},
        {"scale", [](SceneNode& node) { return Vector4(node.GetTransform().LocalScale(), 0); },
         [](SceneNode& node, Vector4 value) { node.GetTransform().SetLocalScale(value); }},
        {"rect.x", ReadOffset<0>, WriteOffset<0>},
        {"rect.y", ReadOffset<1>, WriteOffset<1>},
        {"rect.w", ReadSize<0>, WriteSize<0>},
        {"rect.h", ReadSize<1>, WriteSize<1>},
        {"rect.left", ReadEdge<0, 0>, WriteEdge<0, 0>},
        {"rect.right", ReadEdge<0, 1>, WriteEdge<0, 1>},
        {"rect.bottom", ReadEdge<1, 0>, WriteEdge<1, 0>},
        {"rect.top", ReadEdge<1, 1>, WriteEdge<1, 1>},
    };
    auto* found = std::ranges::find(members, name, &NodeMember::Name);
    // The rect functions use FindRect's result unchecked, so a node without one is turned down
    // here.
    if (found == std::end(members) || (name.starts_with("rect.") && !FindRect(scope)))
        return {};
    DrivenMember member;
    member._node = &scope;
    member._ofNode = found;
    return member;
}

std::optional<DrivenMember> DrivenMember::FindInComponent(Component& component, std::string_view path)
{
    DrivenMember member;
    member._component = &component;
    // The type stays null, which is how Read and Write know the component's own switch.
    if (path == "enabled")
        return member;

    const auto whole = component.Whole();
    auto* type = whole.Class->Type;
    for (auto name : Split(path, '.'))
    {
        const int place = type->Kind == TypeKind::Class ? FindFileMember(*type->Class, name, 0) : -1;
        if (place < 0)
            return {};
        // Offsets add up along the path: a member at 8 inside one at 32 ends at 40. A step into
        // something that is no class has already failed above.
        member._offset += type->Class->Order[place].Offset;
        type = type->Class->Order[place].Row->Type;
    }

    // vectors and colours
    if (type->Kind == TypeKind::List && !type->List->Resize)
    {
        type->List->Elements(static_cast<char*>(whole.Object) + member._offset, member._count);
        type = type->Element;
    }
    member._type = type;
    const bool isDrivable = type == TypePointer<float> || type == TypePointer<int> || type == TypePointer<bool>;
    // A Vector4 carries the values, so more than four numbers cannot be driven.
    return isDrivable && member._count <= 4 ? std::optional(member) : std::nullopt;
}

Vector4 DrivenMember::Read() const
{
    // Once the node is gone this falls through, and as such a member has no component either, the
    // result is 0.
    if (_node)
        return _ofNode->Read(*_node);
    if (!_component || !_type)
        return Vector4(_component && _component->IsEnabled());

    Vector4 value(0);
    const void* data = static_cast<char*>(_component->Whole().Object) + _offset;
    for (int i = 0; i < int(_count); ++i)
        value[i] = _type == TypePointer<float> ? static_cast<const float*>(data)[i]
                   : _type == TypePointer<int> ? float(static_cast<const int*>(data)[i])
                                               : float(static_cast<const bool*>(data)[i]);
    return value;
}

void DrivenMember::Write(Vector4 value) const
{
    if (_node)
        return _ofNode->Write(*_node, value);
    if (!_component)
        return;
    if (!_type)
        return _component->SetEnabled(IsOn(value.x));

    // The address is worked out from the live component at each write; only the offset is stored.
    const auto whole = _component->Whole();
    void* data = static_cast<char*>(whole.Object) + _offset;
    for (int i = 0; i < int(_count); ++i)
        if (_type == TypePointer<float>)
            static_cast<float*>(data)[i] = value[i];
        else if (_type == TypePointer<int>)
            static_cast<int*>(data)[i] = RoundTo<int>(value[i]);
        else
            static_cast<bool*>(data)[i] = IsOn(value[i]);
    // Runs once, after all the numbers are in, so the component never reacts to a half-written
    // vector.
    RunOwnAfterLoad(whole);
}

}
