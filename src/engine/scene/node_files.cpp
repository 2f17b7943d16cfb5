/*
 * Turns the JSON of a template or a scene into nodes and finds objects in the tree by path. Make
 * builds a template at once, but for a scene it queues the roots. ReadMembers makes the queued
 * nodes, applies the layout of rectangles and then reads the noted members, which by then can
 * refer to any node. When time is up it returns false and goes on from _unmade and _nextPart at
 * the next call. The JSON must live until it returns true, as both lists point into it. TakeScene
 * gives the roots and settings away, so it comes last.
 */
#include "engine/scene/node_files.h"

#include "engine/base/nearest_names.h"
#include "engine/base/text.h"
#include "engine/describe/type_table.h"
#include "engine/scene/node_paths.h"
#include "engine/scene/node_reader.h"
#include "engine/scene/scenes.h"

#include <algorithm>

namespace Lib::Engine
{

std::unique_ptr<INodeTree> NodeTreeReader::Make(const JsonValue& json, const FilePlace& place, ITreeContext& context)
{
    const bool isScene = place.File().ends_with(".scene");
    auto tree = std::make_unique<NodeTree>(place.File());
    // Null means that Make has already reported the fault.
    return tree->Make(json, isScene, context) ? std::move(tree) : nullptr;
}

bool NodeTree::Make(const JsonValue& json, bool isScene, ITreeContext& context)
{
    NodeReader reader(*this, context);
    auto& place = reader.Keep(FilePlace(_file));
    if (!isScene)
    {
        if (auto root = reader.MakeTemplate(json, place))
            _roots.push_back(std::move(root));
        return !_roots.empty();
    }

    auto* members = json.AsObject();
    if (!members)
    {
        context.Report(place, "a scene", json.ShortText());
        return false;
    }
    _settings = std::make_unique<SceneSettings>();
    for (auto& [name, value] : *members)
    {
        auto& memberPlace = reader.Keep({place, name});
        if (name == "settings")
        {
            reader.ReadLater(*_settings, value, memberPlace, nullptr);
        }
        else if (name == "roots" && value.AsArray())
        {
            // Without a parent the nodes of this list become roots when ReadMembers makes them.
            _unmade.push_back({value.AsArray(), &memberPlace, nullptr});
        }
        else
        {
            context.Report(memberPlace, "settings, or roots with a list of nodes", JsonValue(name).ShortText());
        }
    }
    return true;
}

Object* NodeTree::Main()
{
    if (_settings)
        return _settings.get();
    return _roots.empty() ? nullptr : _roots.front().get();
}

bool NodeTree::ReadMembers(ITreeContext& context, const std::function<bool()>& isTimeUp)
{
    NodeReader reader(*this, context);
    // MakeNode may append lists of children to _unmade while siblings is in use; push_back on a
    // deque leaves such references valid. The tree grows level by level: after roots A and B come
    // the children of A, then those of B.
    for (; !_unmade.empty(); _unmade.pop_front())
        for (auto& siblings = _unmade.front(); siblings.Next < siblings.Nodes->size();)
        {
            if (isTimeUp())
                return false;
            // Counted before the node is made, so one that fails is not tried again.
            const auto i = siblings.Next++;
            auto node = reader.MakeNode((*siblings.Nodes)[i], reader.Keep({*siblings.Place, i}), nullptr);
            if (node && siblings.Parent)
                NodeReader::Adopt(*siblings.Parent, std::move(node));
            else if (node)
                _roots.push_back(std::move(node));
        }

    // The layout waits until parents and children exist. The exchange empties _rects, so a call
    // that resumes among the parts does not apply it again.
    for (auto& [node, rect] : std::exchange(_rects, {}))
        rect.ApplyLayoutTo(*node);

    while (_nextPart < _parts.size())
    {
        if (isTimeUp())
            return false;
        auto& part = _parts[_nextPart++];
        auto* target = part.Target.Get();
        if (!target)
            continue;
        if (part.Member.empty())
            context.ReadMembers(*target, *part.Json, *part.Place, part.Scope);
        else
            context.ReadMember(*target, part.Member, *part.Json, *part.Place, part.Scope);
    }
    _parts = {};
    _places = {};
    _placeNames = {};
    return true;
}

std::vector<SceneNode*> NodeTree::FindAll(Object* scope, std::string_view path) const
{
    return scope ? FindNodes(*static_cast<SceneNode*>(scope), path) : FindNodes(_roots, path);
}

Object* NodeTree::FindNode(Object* scope, std::string_view path)
{
    auto found = FindAll(scope, path);
    // Several matches count as none. An empty path is the scope itself, but names nothing without
    // a scope.
    return found.size() == 1 && (scope || !path.empty()) ? found.front() : nullptr;
}

static void CollectNames(const std::vector<std::unique_ptr<SceneNode>>& nodes, std::vector<std::string>& names)
{
    for (auto& node : nodes)
    {
        names.push_back(node->Name());
        CollectNames(node->Children(), names);
    }
}

std::string NodeTree::ExplainPath(Object* scope, std::string_view path)
{
    auto* from = static_cast<SceneNode*>(scope);
    const auto found = FindAll(scope, path);
    if (found.size() > 1)
        return ", which is both " + PathOf(*found[0], from) + " and " + PathOf(*found[1], from);
    if (found.size() == 1)
        return {};

    std::vector<std::string> names;
    CollectNames(from ? from->Children() : _roots, names);
    for (auto step : Split(path, '/'))
        if (std::ranges::count(names, step) == 0)
            return NearestHint(step, names);
    return {};
}

Object* NodeTree::FindComponent(Object& node, const ClassInfo& type, std::size_t index)
{
    // The index counts down on matches alone: with 1, the first match leaves 0 and the second is
    // returned.
    for (auto& component : static_cast<SceneNode&>(node).Components())
        if (component->Whole().Class->Is(type) && index-- == 0)
            return component.get();
    return nullptr;
}

static std::string IndexText(std::ptrdiff_t before) { return before ? "[" + std::to_string(before) + "]" : ""; }

// Builds the path from its end: ":Image", then "Label:Image", then "Buy/Label:Image". An index
// counts the earlier neighbours that match, as FindComponent does, and is left out when it is 0,
// so the second "Row" becomes "Row[1]".
bool NodeTree::FindPath(const Object& object, std::string& path)
{
    path.clear();
    auto* node = dynamic_cast<const SceneNode*>(&object);
    if (auto* component = dynamic_cast<const Component*>(&object))
    {
        auto& type = *component->Whole().Class;
        node = &component->Node();
        auto& neighbours = node->Components();
        auto own = std::ranges::find(neighbours, component, &std::unique_ptr<Component>::get);
        auto same = [&](auto& other) { return other->Whole().Class->Is(type); };
        path = ":" + NameInFiles(type) + IndexText(std::count_if(neighbours.begin(), own, same));
    }
    for (; node; node = node->Parent().Get())
    {
        auto* parent = node->Parent().Get();
        // Paths in a template start at its root, so the root's name is left out and its own path
        // is empty. Another node without a parent is not of this tree.
        if (!parent && !_settings)
            return node == _roots.front().get();

        auto& siblings = parent ? parent->Children() : _roots;
        auto own = std::ranges::find(siblings, node, &std::unique_ptr<SceneNode>::get);
        if (own == siblings.end())
            return false;
        auto same = [&](auto& other) { return other->Name() == node->Name(); };
        auto step = node->Name() + IndexText(std::count_if(siblings.begin(), own, same));
        path = step + (path.empty() || path.front() == ':' ? "" : "/") + path;
    }
    // An object that is neither node nor component skips the loop and gets an empty path; in a
    // scene, whose main object is its settings, that counts as found.
    return _settings != nullptr;
}

static void Visit(const SceneNode& node, const std::function<void(Object&)>& visit)
{
    for (auto& component : node.Components())
        visit(*component);
    for (auto& child : node.Children())
        Visit(*child, visit);
}

void NodeTree::VisitComponents(const std::function<void(Object&)>& visit)
{
    for (auto& root : _roots)
        Visit(*root, visit);
}

std::shared_ptr<SceneInstance> NodeTree::TakeScene(std::string address, SceneMode mode)
{
    return MakeScene(std::move(address), mode, std::move(_roots), std::move(_settings));
}

}
