#include "engine/scene/node_reader.h"

#include "engine/assets/value_reader.h"
#include "engine/describe/type_table.h"
#include "engine/scene/layers.h"

#include <algorithm>

namespace Lib::Engine
{

template <class T>
bool NodeReader::Read(T& value, const JsonValue& json, const FilePlace& place)
{
    ValueReader reader([&](const ContentFault& fault) { _context.Report(place, fault.Expected, fault.Found); });
    return reader.Read(&value, *TypePointer<T>, json, place);
}

void NodeReader::ReadLater(Object& target, const JsonValue& json, const FilePlace& place, SceneNode* scope,
                           std::string_view member)
{
    _tree._parts.push_back({&target, member, &json, &place, scope});
}

std::unique_ptr<SceneNode> NodeReader::MakeTemplate(const JsonValue& json, const FilePlace& place)
{
    return MakeNode(json, place, nullptr, true);
}

std::unique_ptr<SceneNode> NodeReader::MakeNode(const JsonValue& json, const FilePlace& place, SceneNode* scope,
                                                bool isTemplate)
{
    if (!json.AsObject())
    {
        _context.Report(place, "a node", json.ShortText());
        return nullptr;
    }
    std::unique_ptr<SceneNode> node;
    if (auto* used = json.Find("use"))
        node = MakeUsed(*used, Keep({place, "use"}));
    if (!node)
        node = std::make_unique<SceneNode>();
    ReadNode(*node, json, place, isTemplate ? node.get() : scope);
    return node;
}

std::unique_ptr<SceneNode> NodeReader::MakeUsed(const JsonValue& json, const FilePlace& place)
{
    auto* address = json.AsText();
    auto* used = address ? _context.FindTemplate(*address) : nullptr;
    if (!used)
    {
        _context.Report(place, "a template", json.ShortText());
        return nullptr;
    }
    if (std::ranges::find(_used, *address) != _used.end())
    {
        _context.Report(place, "a template that does not use itself", json.ShortText());
        return nullptr;
    }
    _used.push_back(*address);
    auto node = MakeTemplate(*used, place);
    _used.pop_back();
    if (node)
        node->SetName(address->substr(address->rfind('/') + 1));
    return node;
}

void NodeReader::ReadNode(SceneNode& node, const JsonValue& json, const FilePlace& place, SceneNode* scope)
{
    // they are for the used template, not for what stands beside them
    if (auto* overrides = json.Find("set"))
        ReadOverrides(node, *overrides, Keep({place, "set"}), scope);

    auto& members = *json.AsObject();
    for (auto& [name, value] : members)
    {
        const FilePlace memberPlace(place, name);
        if (std::ranges::count(members, name, &JsonMember::Name) > 1)
        {
            if (&value == json.Find(name))
                _context.Report(memberPlace, "this member once", "it twice");
        }
        else if (name == "components")
            ReadComponents(node, value, Keep(memberPlace), scope);
        else if (name == "children")
            ReadChildren(node, value, Keep(memberPlace), scope);
        else if (name != "use" && name != "set" && !ReadOwnMember(node, name, value, memberPlace))
            _context.Report(memberPlace, "a member of nodes", JsonValue(name).ShortText());
    }
}

bool NodeReader::ReadOwnMember(SceneNode& node, std::string_view name, const JsonValue& json, const FilePlace& place)
{
    auto& transform = node.GetTransform();
    if (name == "name")
    {
        std::string text;
        if (Read(text, json, place))
            node.SetName(std::move(text));
    }
    else if (name == "layer")
    {
        auto number = json.AsText() ? LayerNumber(*json.AsText()) : -1;
        if (number >= 0)
            node.SetLayer(number);
        else
            _context.Report(place, "the name of a layer", json.ShortText());
    }
    else if (name == "active")
    {
        bool isActive = true;
        if (Read(isActive, json, place))
            node.SetActive(isActive);
    }
    else if (name == "rotation" && json.AsArray() && json.AsArray()->size() == 4)
    {
        Quaternion rotation;
        if (Read(rotation, json, place))
            transform.SetLocalRotation(rotation);
    }
    else if (name == "position" || name == "rotation" || name == "scale")
    {
        Vector3 value;
        if (!Read(value, json, place))
            return true;
        if (name == "position")
            transform.SetLocalPosition(value);
        else if (name == "rotation")
            transform.SetLocalEuler(value);
        else
            transform.SetLocalScale(value);
    }
    else
    {
        return false;
    }
    return true;
}

void NodeReader::ReadComponents(SceneNode& node, const JsonValue& json, const FilePlace& place, SceneNode* scope)
{
    auto* components = json.AsArray();
    if (!components)
    {
        _context.Report(place, "a list of components", json.ShortText());
        return;
    }
    for (std::size_t i = 0; i < components->size(); ++i)
    {
        auto& component = (*components)[i];
        auto& componentPlace = Keep({place, i});
        auto* named = component.Find("$type");
        auto* type = named && named->AsText() ? Types().Find(*named->AsText()) : nullptr;
        if (!type || !type->New || !type->Is(TypeOf<Component>()))
        {
            _context.Report(named ? FilePlace(componentPlace, "$type") : componentPlace,
                            named ? "a class of components" : "an object with \"$type\"",
                            named                  ? named->ShortText()
                            : component.AsObject() ? "none"
                                                   : component.ShortText());
            continue;
        }
        // the transform that a used template brought is changed, not replaced
        auto& transform = node.GetTransform();
        auto& made = transform.Whole().Class->Is(*type) ? transform : node.PutComponent(*type);
        ReadLater(made, component, componentPlace, scope);
    }
}

void NodeReader::ReadChildren(SceneNode& node, const JsonValue& json, const FilePlace& place, SceneNode* scope)
{
    auto* children = json.AsArray();
    if (!children)
    {
        _context.Report(place, "a list of nodes", json.ShortText());
        return;
    }
    if (_tree._settings && _used.empty())
    {
        _tree._unmade.push_back({children, &place, &node});
        return;
    }
    for (std::size_t i = 0; i < children->size(); ++i)
        if (auto child = MakeNode((*children)[i], Keep({place, i}), scope))
            node.AddChild(std::move(child));
}

void NodeReader::ReadOverrides(SceneNode& node, const JsonValue& json, const FilePlace& place, SceneNode* scope)
{
    auto* overrides = json.AsObject();
    if (!overrides)
    {
        _context.Report(place, "an object", json.ShortText());
        return;
    }
    for (auto& member : *overrides)
        ReadOverride(node, member, Keep({place, member.Name}), scope);
}

// "Glow/Ring:Image.color", ":Image.color" for the node itself, "Glow.active" for what nodes have.
void NodeReader::ReadOverride(SceneNode& node, const JsonMember& member, const FilePlace& place, SceneNode* scope)
{
    const std::string_view key = member.Name;
    const auto colon = key.find(':');
    const auto nodeEnd = std::min(colon, key.rfind('.'));
    auto* target = static_cast<SceneNode*>(_tree.FindNode(&node, key.substr(0, nodeEnd)));
    if (nodeEnd == std::string_view::npos || !target)
    {
        _context.Report(place, "the path of a node and its member", JsonValue(key).ShortText());
        return;
    }
    if (colon == std::string_view::npos)
    {
        if (!ReadOwnMember(*target, key.substr(nodeEnd + 1), member.Value, place))
            _context.Report(place, "a member of nodes", JsonValue(key.substr(nodeEnd + 1)).ShortText());
        return;
    }

    // full names of classes have points of their own
    const auto rest = key.substr(colon + 1);
    for (auto point = rest.find('.'); point != std::string_view::npos; point = rest.find('.', point + 1))
        if (auto* type = Types().Find(rest.substr(0, point)))
            if (auto* component = _tree.FindComponent(*target, *type, 0))
            {
                ReadLater(*component, member.Value, place, scope, rest.substr(point + 1));
                return;
            }
    _context.Report(place, "a component of " + target->Name() + " and its member", JsonValue(rest).ShortText());
}

}
