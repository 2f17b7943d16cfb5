/*
 * Keeps trees of nodes and the components on them. A node is owned by the list it stands in, its
 * parent's children or its scene's roots, while the root of a template stands in none. Moves take
 * the owning pointer out of one list and put it into another, tell the transforms, and call
 * LifeCycle::Settle last, when the tree is whole again. PutComponent only builds; AddComponent
 * puts checks, companions and callbacks around it.
 */
#include "engine/scene/scene_node.h"

#include "engine/base/checked.h"
#include "engine/base/engine_log.h"
#include "engine/base/release_later.h"
#include "engine/describe/members.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/guard.h"
#include "engine/scene/component_class.h"
#include "engine/scene/life_cycle.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_instance.h"
#include "engine/scene/scene_list.h"

#include <algorithm>

namespace Lib::Engine
{

SceneNode::SceneNode(std::string name) : _name(std::move(name)) { PutComponent(TypeOf<Transform>()); }

SceneNode::~SceneNode() = default;

void SceneNode::SetActive(bool isActive)
{
    if (_isActive == isActive)
        return;
    _isActive = isActive;
    RectTransform::TellChildrenChanged(_parent);
    LifeCycle::Settle(*this);
}

void SceneNode::SetLayer(int layer)
{
    // Checked before the narrowing to eight bits, where 256 would turn into 0.
    if (layer < 0 || layer > 31)
        throw OutOfRangeError("Layers go from 0 to 31, not " + std::to_string(layer) + ".", "layer");
    _layer = static_cast<std::uint8_t>(layer);
    TellFollowers();
}

// Only the node that Destroy was called for carries the mark, so the question goes up: with A
// marked, a grandchild asks its parent, and that one asks A.
bool SceneNode::IsAwaitingEnd() const { return _isAwaitingEnd || (_parent && _parent->IsAwaitingEnd()); }

void SceneNode::TellFollowers()
{
    if (_isFollowed)
        for (auto& component : _components)
            component->OnNodeChanged();
}

SceneNode& SceneNode::Root()
{
    auto* node = this;
    while (node->_parent)
        node = node->_parent;
    return *node;
}

SceneInstance* SceneNode::Scene() const
{
    auto* scene = const_cast<SceneNode*>(this)->Root()._scene;
    return scene != &SceneList::Kept() ? scene : nullptr;
}

SceneNode& SceneNode::Child(int index) const { return *At(_children, index); }

SceneNode::Nodes* SceneNode::Siblings() const
{
    if (_parent)
        return &_parent->_children;
    return _scene ? &_scene->_roots : nullptr;
}

// Needs a node that stands in a list. _parent and _scene keep their old values, so whoever takes
// the pointer sets them, as Attach and SceneList::Put do.
std::unique_ptr<SceneNode> SceneNode::Detach()
{
    auto& siblings = *Siblings();
    auto place = siblings.begin() + SiblingIndex();
    auto self = std::move(*place);
    siblings.erase(place);
    RectTransform::TellChildrenChanged(_parent);
    return self;
}

void SceneNode::Attach(std::unique_ptr<SceneNode> child)
{
    child->_parent = this;
    // SceneChange::RemoveRoots reads this field to see that a root has left its scene.
    child->_scene = nullptr;
    child->_transform->Moved();
    auto* rect = FindRect(*child);
    _children.push_back(std::move(child));
    RectTransform::TellChildrenChanged(this);
    if (rect)
        rect->Refresh();
}

SceneNode& SceneNode::AddChild(std::unique_ptr<SceneNode> child)
{
    auto& node = *child;
    Attach(std::move(child));
    LifeCycle::Settle(node);
    return node;
}

void SceneNode::SetParent(SceneNode* parent, bool keepWorldPose)
{
    if (parent == _parent)
        return;
    for (auto* node = parent; node; node = node->_parent)
        if (node == this)
            throw ArgumentError(Text() + " cannot stand below itself.", "parent");
    // Taken from the field and not from Scene(), which hides the kept scene: a child of a kept
    // node then becomes a kept root.
    auto* scene = Root()._scene;
    // A template's root has no list to leave, and its child without a new parent would be a second
    // root. Moving that child below another node is allowed.
    if (!Siblings() || (!parent && !scene))
        throw InvalidOperationError(Text() + " is part of a template, which has one root.");

    Matrix4 toWorld;
    Quaternion rotation;
    // Read before the move, while the old ancestors still count.
    if (keepWorldPose)
    {
        toWorld = _transform->ToWorld();
        rotation = _transform->Rotation();
    }
    auto self = Detach();
    if (parent)
    {
        parent->Attach(std::move(self));
    }
    else
    {
        _parent = nullptr;
        _scene = scene;
        _transform->Moved();
        scene->_roots.push_back(std::move(self));
        if (auto* rect = FindRect(*this))
            rect->Refresh();
    }
    if (keepWorldPose)
        _transform->KeepInWorld(toWorld, rotation);
    LifeCycle::Settle(*this);
}

int SceneNode::SiblingIndex() const
{
    auto* siblings = Siblings();
    if (!siblings)
        return 0;
    return static_cast<int>(std::ranges::find(*siblings, this, &std::unique_ptr<SceneNode>::get) - siblings->begin());
}

void SceneNode::SetSiblingIndex(int index)
{
    auto* siblings = Siblings();
    auto count = siblings ? static_cast<int>(siblings->size()) : 1;
    if (index < 0 || index >= count)
        ThrowIndexError(index, static_cast<std::size_t>(count));
    if (!siblings)
        return;
    auto from = siblings->begin() + SiblingIndex();
    auto to = siblings->begin() + index;
    if (from == to)
        return;
    // In A B C D, moving A to 2 rotates the first three to B C A D; moving D to 1 rotates the last
    // three to A D B C.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    RectTransform::TellChildrenChanged(_parent);
}

void SceneNode::SetAsLastSibling()
{
    if (auto* siblings = Siblings())
        SetSiblingIndex(static_cast<int>(siblings->size()) - 1);
}

Component& SceneNode::PutComponent(const ClassInfo& type)
{
    auto& summary = ComponentClassOf(type);
    auto made = summary.Make();
    auto& component = *made;
    component._node = this;
    component._class = &summary;
    auto* transform = summary.IsTransform ? static_cast<Transform*>(&component) : nullptr;
    if (!transform)
    {
        _components.push_back(std::move(made));
        return component;
    }

    if (_components.empty())
    {
        _components.push_back(std::move(made));
    }
    else
    {
        // The place is copied while _transform still means the old component, which then goes to
        // ReleaseLater instead of being deleted here.
        transform->CopyPlace(*_transform);
        _transform->Expire();
        ReleaseLater(std::exchange(_components.front(), std::move(made)));
    }
    _transform = transform;
    if (auto* rect = AsRect(*transform))
    {
        rect->Refresh();
        RectTransform::TellChildrenChanged(_parent);
    }
    return component;
}

Ref<Component> SceneNode::AddComponent(const ClassInfo& type)
{
    auto& summary = ComponentClassOf(type);
    auto has = [&](const ClassInfo& wanted) {
        return std::ranges::any_of(_components, [&](auto& other) { return other->_class->Class->Is(wanted); });
    };
    // A transform is checked by the very class asked for, so a node with a plain one can still get
    // a rect transform in its place.
    auto* only = summary.IsTransform ? &type : summary.OnePerNode;
    if (only && has(*only))
    {
        EngineLog::Error(this, "{0} has a {1} already, a second one is not added.", Text(), only->Name);
        return {};
    }

    std::vector<Component*> added;
    // Companions go in depth first: if A needs B and B needs C, the order is C, B, A. Each is
    // checked against the live list, so one that two classes share is made once.
    auto add = [&](auto& self, const ComponentClass& wanted) -> void {
        for (auto* companion : wanted.Companions)
            if (!has(*companion))
                self(self, ComponentClassOf(*companion));
        added.push_back(&PutComponent(*wanted.Class));
    };
    add(add, summary);
    // The class asked for was put last. The reference is taken before the callbacks, so it reads
    // as none if one of them ends the component at once.
    Ref<Component> component = added.back();
    LifeCycle::Added(added);
    return component;
}

void SceneNode::SendMessage(std::string_view operation, const Value& argument)
{
    // Operations may add or remove components, so the calls go over references taken beforehand:
    // one that is gone by its turn is skipped, a new one is not called.
    std::vector<Ref<Component>> receivers;
    for (auto& component : _components)
        receivers.push_back(component.get());

    bool isKnown = false;
    for (auto& receiver : receivers)
    {
        auto* component = receiver.Get();
        if (!component)
            continue;
        if (auto found = FindOperation(component->Whole(), operation))
        {
            isKnown = true;
            Guard(component, [&] { found->Call(argument); });
        }
    }
    if (!isKnown)
        EngineLog::Error(this, "No component of {0} has the operation {1}.", Text(), operation);
}

void SceneNode::Describe(TypeBuilder<SceneNode>& type)
{
    type.Define<Object>({
        PROPERTY(Name),
        PROPERTY(IsActiveInHierarchy),
        PROPERTY(Layer),
    });
    type.Operations({OPERATION(SetActive)});
}

}
