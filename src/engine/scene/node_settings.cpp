// What a template's user changes inside it: "set", and the template's "params" and "slot".

#include "engine/scene/component_class.h"
#include "engine/scene/node_reader.h"

#include <span>

namespace Lib::Engine
{

constexpr std::string_view inRect = "rect.";
constexpr auto nowhere = std::string_view::npos;

void NodeReader::ReadOverrides(SceneNode& node, const JsonValue& json, const FilePlace& place, SceneNode* scope)
{
    auto* overrides = json.AsObject();
    if (!overrides)
        return _context.Report(place, "an object", json.ShortText());
    // Keys are followed one by one, so a component that "Glow:Image" has just put on can be named
    // by a later "Glow:Image.color".
    for (auto& [key, value] : *overrides)
    {
        auto& keyPlace = Keep({place, key});
        if (auto setting = FindSetting(node, key, keyPlace))
            Apply(*setting, value, keyPlace, scope);
    }
}

// The paths are followed at once: what users add later cannot make them unclear.
void NodeReader::ReadParameters(SceneNode& root, const JsonValue& json, const FilePlace& place, Offer& offer)
{
    auto* parameters = json.AsObject();
    if (!parameters)
        return _context.Report(place, "an object", json.ShortText());
    for (auto& [name, keys] : *parameters)
    {
        const FilePlace parameterPlace(place, name);
        // Replaces a parameter of the same name taken over from a used template. The settings keep
        // views of the key's text, so the template's JSON must outlive them.
        auto& settings = offer.Parameters[name] = {};
        // A single path is treated as a list of one.
        for (auto& key : keys.AsArray() ? std::span(*keys.AsArray()) : std::span(&keys, 1))
        {
            if (!key.AsText())
                _context.Report(parameterPlace, "a path or a list of paths", key.ShortText());
            else if (auto setting = FindSetting(root, *key.AsText(), parameterPlace))
                settings.push_back(*setting);
        }
    }
}

void NodeReader::ReadSlot(SceneNode& root, const JsonValue& json, const FilePlace& place, Offer& offer)
{
    auto* path = json.AsText();
    // An empty path gives the root itself. When nothing is found, a slot taken over from a used
    // template stays.
    if (auto* slot = path ? _tree.FindNode(&root, *path) : nullptr)
        offer.Slot = static_cast<SceneNode*>(slot);
    else
        _context.Report(place, "the path of a node", json.ShortText() + (path ? _tree.ExplainPath(&root, *path) : ""));
}

// "Glow/Ring:Image.color", ":Image.color" for the node itself, "Glow:Image" for what "Image" says beside a node,
// "Glow.active" and "Glow.rect.w" for what nodes have.
std::optional<NodeReader::Setting> NodeReader::FindSetting(SceneNode& node, std::string_view key,
                                                           const FilePlace& place)
{
    const auto colon = key.find(':');
    // npos is the largest value, so min prefers a position that exists. In "Glow.rect.w" they are
    // 4 and 9, which gives the path "Glow" and the rest "rect.w"; in "Glow.active" only the last
    // point, at 4, is found.
    const auto pathEnd = colon != nowhere ? colon : std::min(key.find(".rect."), key.rfind('.'));
    if (pathEnd == nowhere)
    {
        _context.Report(place, "the path of a node and its member", JsonValue(key).ShortText());
        return {};
    }
    const auto path = key.substr(0, pathEnd), rest = key.substr(pathEnd + 1);
    auto* target = static_cast<SceneNode*>(_tree.FindNode(&node, path));
    if (!target)
    {
        _context.Report(place, "the path of a node", JsonValue(path).ShortText() + _tree.ExplainPath(&node, path));
        return {};
    }
    // The member's name is not checked here; Apply reports one that nodes do not have.
    if (colon == nowhere)
        return Setting{target, nullptr, rest};

    // full names of classes have points of their own
    for (auto point = rest.find('.'); point != nowhere; point = rest.find('.', point + 1))
        if (auto* type = FindComponentClass(rest.substr(0, point)); type && _tree.FindComponent(*target, *type, 0))
            return Setting{target, type, rest.substr(point + 1)};
    // A class alone need not be on the node yet, since Apply can put it there. A class with a
    // member must have been found on the node above.
    if (auto* type = FindComponentClass(rest))
        return Setting{target, type, {}};
    _context.Report(place, "a component of " + target->Name() + " and its member", JsonValue(rest).ShortText());
    return {};
}

void NodeReader::Apply(const Setting& setting, const JsonValue& json, const FilePlace& place, SceneNode* scope)
{
    auto& [node, type, member] = setting;
    // A class without a member is the short form, which may make the component. With a member,
    // FindSetting has already seen the component on the node, so it is looked up without a check
    // and must not be removed in between. "rect.w" is wrapped into an object with the member "w",
    // so ReadRect can treat it like a "rect" with one entry.
    if (type && member.empty())
        ReadShortComponent(*node, *type, json, place, scope);
    else if (type)
        ReadLater(*_tree.FindComponent(*node, *type, 0), json, place, scope, member);
    else if (member.starts_with(inRect))
        ReadRect(*node, JsonValue::Object{{std::string(member.substr(inRect.size())), json}}, place);
    else if (!ReadOwnMember(*node, member, json, place))
        _context.Report(place, "a member of nodes", JsonValue(member).ShortText());
}

}
