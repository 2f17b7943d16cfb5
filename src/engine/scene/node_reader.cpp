/*
 * Makes nodes from JSON together with the templates they use. Make begins with the used template,
 * then follows "set", then the members beside it, and last gathers what a template offers to its
 * user. A node's own members are read at once, while ReadLater notes those of components in the
 * tree's _parts, in the order in which they will be read, so a user's changes come after the
 * template's values. MakeUsed calls Make again for nested templates; a scene's own children go to
 * _unmade instead.
 */
#include "engine/scene/node_reader.h"

#include "engine/assets/value_reader.h"
#include "engine/base/nearest_names.h"
#include "engine/describe/type_table.h"
#include "engine/scene/component_class.h"
#include "engine/scene/layers.h"
#include "engine/scene/rect_transform.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

// One that is new fills its parent.
RectTransform& NeedRect(SceneNode& node)
{
    // A rectangle that exists is kept as it is, and the children are not visited: they got theirs
    // when it was put on or when they were adopted.
    if (auto* rect = FindRect(node))
        return *rect;
    auto& rect = static_cast<RectTransform&>(node.PutComponent(TypeOf<RectTransform>()));
    rect.FillParent();
    for (auto& child : node.Children())
        NeedRect(*child);
    return rect;
}

// The node's component of that class; a new one comes with its companions.
Component& NeedComponent(SceneNode& node, const ClassInfo& type)
{
    if (&type == &TypeOf<RectTransform>())
        return NeedRect(node);
    for (auto& component : node.Components())
        if (component->Whole().Class->Is(type))
            return *component;
    // Companions are put on first. One that cannot be made is passed over, and so is one that the
    // class itself already is.
    for (auto* companion : ComponentClassOf(type).Companions)
        if (companion->New && !type.Is(*companion))
            NeedComponent(node, *companion);
    return node.PutComponent(type);
}

// that of the class itself before those of its bases
const Field* MainMemberOf(const ClassInfo& type)
{
    for (auto field = type.Order.rbegin(); field != type.Order.rend(); ++field)
        if (field->Row->IsMain)
            return field->Row;
    return nullptr;
}

std::vector<std::string> NamesOfComponents()
{
    std::vector<std::string> names;
    for (auto* type : Types().All())
        if (type->New && type->Is(TypeOf<Component>()))
        {
            names.push_back(type->Name);
            if (type->OtherName)
                names.emplace_back(type->OtherName);
        }
    return names;
}

}

template <class T>
bool NodeReader::Read(T& value, const JsonValue& json, const FilePlace& place)
{
    ValueReader reader([&](const ContentFault& fault) { _context.Report(place, fault.Expected, fault.Found); });
    return reader.Read(&value, *TypePointer<T>, json, place);
}

// Stores the addresses of json and place, so both must live until NodeTree::ReadMembers is done;
// that is why callers pass places from Keep. An empty member means all members of the target.
void NodeReader::ReadLater(Object& target, const JsonValue& json, const FilePlace& place, SceneNode* scope,
                           std::string_view member)
{
    _tree._parts.push_back({&target, member, &json, &place, scope});
}

std::unique_ptr<SceneNode> NodeReader::MakeTemplate(const JsonValue& json, const FilePlace& place)
{
    // Passing an offer marks the root of a template: Make then accepts "params" and "slot" and
    // takes the node as its own scope. Nobody uses the template here, so the offer is dropped.
    Offer unused;
    return Make(json, place, nullptr, &unused);
}

std::unique_ptr<SceneNode> NodeReader::MakeNode(const JsonValue& json, const FilePlace& place, SceneNode* scope)
{
    return Make(json, place, scope, nullptr);
}

void NodeReader::Adopt(SceneNode& parent, std::unique_ptr<SceneNode> child)
{
    auto& added = parent.AddChild(std::move(child));
    if (FindRect(parent))
        NeedRect(added);
}

std::unique_ptr<SceneNode> NodeReader::Make(const JsonValue& json, const FilePlace& place, SceneNode* scope,
                                            Offer* offer)
{
    auto* members = json.AsObject();
    if (!members)
    {
        _context.Report(place, "a node", json.ShortText());
        return nullptr;
    }
    Offer used;
    auto* address = json.Find("use");
    auto node = address ? MakeUsed(*address, place, used) : nullptr;
    // When the template fails, a plain node takes its place, so the other members are still read
    // and their faults reported.
    if (!node)
        node = std::make_unique<SceneNode>();
    if (offer)
        scope = node.get();

    // they are for the used template, not for what stands beside them
    if (auto* overrides = json.Find("set"))
        ReadOverrides(*node, *overrides, Keep({place, "set"}), scope);

    for (auto& member : *members)
    {
        auto& name = member.Name;
        // A repeated member is not read here, and only the one that Find returns reports it, which
        // gives a single fault.
        if (std::ranges::count(*members, name, &JsonMember::Name) > 1)
        {
            if (&member.Value == json.Find(name))
                _context.Report({place, name}, "this member once", "it twice");
        }
        else if (name == "params" || name == "slot")
        {
            if (!offer)
                _context.Report({place, name}, "it in the root of a template", "it in another node");
        }
        else if (name != "use" && name != "set")
        {
            ReadMember(*node, member, place, scope, used);
        }
    }

    // Starts from what the used template offers, so a template built on another passes on its
    // parameters and slot unless it replaces them. This comes last because the paths may lead to
    // nodes that were just made.
    if (offer)
    {
        *offer = std::move(used);
        if (auto* parameters = json.Find("params"))
            ReadParameters(*node, *parameters, {place, "params"}, *offer);
        if (auto* slot = json.Find("slot"))
            ReadSlot(*node, *slot, {place, "slot"}, *offer);
    }
    return node;
}

std::unique_ptr<SceneNode> NodeReader::MakeUsed(const JsonValue& json, const FilePlace& nodePlace, Offer& offer)
{
    const FilePlace place(nodePlace, "use");
    auto* address = json.AsText();
    auto* used = address ? _context.FindTemplate(*address) : nullptr;
    if (!used)
    {
        _context.Report(place, "a template", json.ShortText() + (address ? _context.ExplainAddress(*address) : ""));
        return nullptr;
    }
    // _used does not hold the file being read. If Star uses Glow and Glow uses Star, reading
    // Star's file goes into Glow, then into Star, and stops when Glow comes up again.
    if (std::ranges::find(_used, *address) != _used.end())
    {
        _context.Report(place, "a template that does not use itself", json.ShortText());
        return nullptr;
    }

    // a fault in there names both places
    auto& inTemplate = Keep({nodePlace, _tree._placeNames.emplace_back("use > " + *address + ".blueprint:")});
    _used.push_back(*address);
    auto node = Make(*used, inTemplate, nullptr, &offer);
    _used.pop_back();
    // The last part of the address is the name until the user gives another: "Preloaded/UI/Star"
    // becomes "Star". Without a slash, npos + 1 is 0 and the whole address is taken.
    if (node)
        node->SetName(address->substr(address->rfind('/') + 1));
    return node;
}

void NodeReader::ReadMember(SceneNode& node, const JsonMember& member, const FilePlace& nodePlace, SceneNode* scope,
                            const Offer& used)
{
    auto& [name, json] = member;
    if (ReadOwnMember(node, name, json, {nodePlace, name}))
        return;

    auto& place = Keep({nodePlace, name});
    if (name == "components")
        return ReadComponents(node, json, place, scope);
    if (name == "children")
        return ReadChildren(used.Slot ? *used.Slot : node, json, place, scope);
    // Looked up before the classes, so a parameter hides a class of the same name, but it cannot
    // hide a member of nodes. One value may go to several settings.
    if (auto parameter = used.Parameters.find(name); parameter != used.Parameters.end())
    {
        for (auto& setting : parameter->second)
            Apply(setting, json, place, scope);
        return;
    }
    if (auto* type = FindComponentClass(name))
        return ReadShortComponent(node, *type, json, place, scope);
    ReportUnknownMember(name, place, used);
}

void NodeReader::ReportUnknownMember(std::string_view name, const FilePlace& place, const Offer& used)
{
    auto known = NamesOfComponents();
    known.insert(known.end(), {"use", "set", "params", "slot", "name", "layer", "active", "position", "rotation",
                               "scale", "rect", "components", "children"});
    for (auto& [parameter, settings] : used.Parameters)
        known.emplace_back(parameter);
    _context.Report(place, "a member of nodes, a parameter or a class of components", QuotedWithNearest(name, known));
}

// True means that the name is known, even if its value was faulty and has been reported; false
// lets the caller try other meanings.
bool NodeReader::ReadOwnMember(SceneNode& node, std::string_view name, const JsonValue& json, const FilePlace& place)
{
    auto& transform = node.GetTransform();
    if (name == "name")
    {
        std::string text;
        if (Read(text, json, place))
            node.SetName(std::move(text));
    }
    else if (name == "rect")
    {
        ReadRect(node, json, place);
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
        // A rotation gets here unless it is a list of four, so [0, 90, 0] is read as angles.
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

void NodeReader::ReadRect(SceneNode& node, const JsonValue& json, const FilePlace& place)
{
    // The entry stays with the node, so a later "rect.w" is read into the same authored rectangle
    // as the template's "rect".
    auto& authored = _tree._rects[&node];
    authored.Read(json, place, std::bind_front(&ITreeContext::Report, &_context));
    authored.ApplyTo(NeedRect(node));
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
        auto* type = named && named->AsText() ? FindComponentClass(*named->AsText()) : nullptr;
        if (!named)
        {
            _context.Report(componentPlace, "an object with \"$type\"",
                            component.AsObject() ? "none" : component.ShortText());
            continue;
        }
        if (!type || !type->New)
        {
            _context.Report({componentPlace, "$type"}, "a class of components",
                            named->AsText() ? QuotedWithNearest(*named->AsText(), NamesOfComponents())
                                            : named->ShortText());
            continue;
        }
        // the transform that a used template brought is changed, not replaced
        auto& transform = node.GetTransform();
        // Apart from the transform, a listed component is added even if the node has one of its
        // class; the short form would change that one instead.
        auto& made = transform.Whole().Class->Is(*type) ? transform : node.PutComponent(*type);
        ReadLater(made, component, componentPlace, scope);
    }
    // PutComponent gives a rectangle to this node alone, so children that are already there get
    // theirs here.
    if (FindRect(node))
        for (auto& child : node.Children())
            NeedRect(*child);
}

void NodeReader::ReadShortComponent(SceneNode& node, const ClassInfo& type, const JsonValue& json,
                                    const FilePlace& place, SceneNode* scope)
{
    // A class that cannot be made will still do if the node has a component derived from it.
    if (!type.New && !_tree.FindComponent(node, type, 0))
        return _context.Report(place, "a class that can be made, or such a component on the node", type.Name);
    // An object is read as the component's members, other values go to the main member. A main
    // member that is itself written as an object therefore needs its name.
    auto* main = json.AsObject() ? nullptr : MainMemberOf(type);
    ReadLater(NeedComponent(node, type), json, place, scope, main ? main->FileName() : "");
}

void NodeReader::ReadChildren(SceneNode& node, const JsonValue& json, const FilePlace& place, SceneNode* scope)
{
    auto* children = json.AsArray();
    if (!children)
    {
        _context.Report(place, "a list of nodes", json.ShortText());
        return;
    }
    // A scene's own children wait, so that ReadMembers can pause between nodes. Inside a template
    // they are made at once, because "set", "params" and "slot" look for them right afterwards.
    if (_tree._settings && _used.empty())
    {
        _tree._unmade.push_back({children, &place, &node});
        return;
    }
    for (std::size_t i = 0; i < children->size(); ++i)
        if (auto child = MakeNode((*children)[i], Keep({place, i}), scope))
            Adopt(node, std::move(child));
}

}
