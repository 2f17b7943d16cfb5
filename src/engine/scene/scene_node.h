#pragma once

#include "engine/describe/type_table.h"
#include "engine/describe/values.h"
#include "engine/scene/component.h"
#include "engine/scene/component_cast.h"
#include "engine/scene/transform.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

class SceneInstance;
struct ComponentClass;

// A named place in a tree of nodes, with components that give it its looks and behaviour.
//
// Trees stand in a scene, or in none: those are templates, and what is still being built. Nodes of a
// scene are made by MakeNode and Instantiate and ended by Destroy; a node that somebody constructs is the
// root of a tree of his own.
class SceneNode final : public Object
{
public:
    explicit SceneNode(std::string name = {});
    ~SceneNode() override;

    const std::string& Name() const override { return _name; }
    void SetName(std::string name) override { _name = std::move(name); }

    // the own flag; and that of the node and all its ancestors
    bool IsActive() const { return _isActive; }
    bool IsActiveInHierarchy() const { return _isActiveInHierarchy; }
    void SetActive(bool isActive);

    // How often it has gone off, by its own flag or one above it. Who keeps the number sees also what is on again.
    std::uint32_t TimesOff() const { return _timesOff; }

    // its last callbacks are running
    bool IsEnding() const { return _isEnding; }

    // Destroy was asked for it or one above it
    bool IsAwaitingEnd() const;

    // 0 to 31
    int Layer() const { return _layer; }
    void SetLayer(int layer);

    // a mark for tools, without effect
    bool IsHidden() const { return _isHidden; }
    void SetHidden(bool isHidden) { _isHidden = isHidden; }

    // none for roots
    Ref<SceneNode> Parent() const { return _parent; }
    SceneNode& Root();

    // none for templates and for nodes that survive all scenes
    SceneInstance* Scene() const;

    const std::vector<std::unique_ptr<SceneNode>>& Children() const { return _children; }
    int ChildCount() const { return static_cast<int>(_children.size()); }

    // an IndexError outside the list
    SceneNode& Child(int index) const;

    // Moves the node with all below it, as the new parent's last child. Without a parent it becomes a root
    // of the scene it is in. Keeps the place in the world, or else the place relative to the parent. A
    // parent below the node itself is an ArgumentError.
    void SetParent(SceneNode* parent, bool keepWorldPose);

    // the place among its siblings, for roots among those of the scene
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();

    // Takes over the root of a tree of its own as the last child.
    SceneNode& AddChild(std::unique_ptr<SceneNode> child);

    Transform& GetTransform() const { return *_transform; }

    // in order, the transform first
    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

    // With the companions that its class needs before it. A second one of a class that is allowed once is
    // logged and not added: the answer is none.
    template <class T>
    Ref<T> AddComponent()
    {
        return static_cast<T*>(AddComponent(TypeOf<T>()).Get());
    }
    Ref<Component> AddComponent(const ClassInfo& type);

    // Makes a component of a tree that is being built, without callbacks, companions and checks. A
    // transform takes the place of the one there.
    Component& PutComponent(const ClassInfo& type);

    // Searches for a class with its subclasses, or for an interface. Lists are only appended to.
    template <class T>
    Ref<T> FindComponent() const;
    template <class T>
    void FindComponents(std::vector<T*>& found) const;

    // on this node and all below it, depth first
    template <class T>
    Ref<T> FindComponentBelow(bool withInactive = false) const;
    template <class T>
    void FindComponentsBelow(std::vector<T*>& found, bool withInactive = false) const;

    // on this node or the nearest one above it, active or not
    template <class T>
    Ref<T> FindComponentAbove() const;

    // Calls the operation on every component that has it. None is an error entry.
    void SendMessage(std::string_view operation, const Value& argument = {});

    static void Describe(TypeBuilder<SceneNode>& type);

private:
    friend class Component;
    friend class LifeCycle;
    friend class SceneChange;
    friend class SceneList;
    friend class Transform;
    friend class TreeCopy;

    // Calls OnNodeChanged of its components, if one of them follows it.
    void TellFollowers();

    using Nodes = std::vector<std::unique_ptr<SceneNode>>;

    // The list that owns this node; none for the root of a template.
    Nodes* Siblings() const;
    std::unique_ptr<SceneNode> Detach();
    void Attach(std::unique_ptr<SceneNode> child); // its callbacks are up to the caller

    std::string _name;
    SceneNode* _parent = nullptr;
    SceneInstance* _scene = nullptr; // roots only
    Transform* _transform = nullptr;
    Nodes _children;
    std::vector<std::unique_ptr<Component>> _components;

    std::uint32_t _timesOff = 0;
    std::uint32_t _batch = 0; // the latest batch of callbacks that it was a part of
    std::uint8_t _layer = 0;
    bool _isActive = true;
    bool _isActiveInHierarchy = true;
    bool _isRunning = false; // active in an open scene: its behaviours live
    bool _isEnding = false;
    bool _isAwaitingEnd = false;
    bool _isFollowed = false;
    bool _isHidden = false;
};

// Makes a node: the last child of the parent, or without one a root of the active scene.
SceneNode& MakeNode(std::string name, SceneNode* parent = nullptr);

template <class T>
Ref<T> SceneNode::FindComponent() const
{
    for (auto& component : _components)
        if (auto* part = PartOf<T>(*component))
            return part;
    return {};
}

template <class T>
void SceneNode::FindComponents(std::vector<T*>& found) const
{
    for (auto& component : _components)
        if (auto* part = PartOf<T>(*component))
            found.push_back(part);
}

template <class T>
Ref<T> SceneNode::FindComponentBelow(bool withInactive) const
{
    if (!withInactive && !_isActiveInHierarchy)
        return {};
    if (auto found = FindComponent<T>())
        return found;
    for (auto& child : _children)
        if (auto found = child->FindComponentBelow<T>(withInactive))
            return found;
    return {};
}

template <class T>
void SceneNode::FindComponentsBelow(std::vector<T*>& found, bool withInactive) const
{
    if (!withInactive && !_isActiveInHierarchy)
        return;
    FindComponents(found);
    for (auto& child : _children)
        child->FindComponentsBelow(found, withInactive);
}

template <class T>
Ref<T> SceneNode::FindComponentAbove() const
{
    for (auto* node = this; node; node = node->_parent)
        if (auto found = node->FindComponent<T>())
            return found;
    return {};
}

}
