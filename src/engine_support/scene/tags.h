#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/ref.h"
#include "engine/scene/scene_behaviour.h"

#include <typeinfo>
#include <vector>

namespace Lib::Engine
{

// A tag is the asset itself: two are equal only when they are the same one.
class TagObject : public Asset
{
public:
    static void Describe(TypeBuilder<TagObject>& type);
};

// Tags its node.
class TagBehaviour : public SceneBehaviour
{
public:
    bool HasTag(const TagObject& tag) const;

    static void Describe(TypeBuilder<TagBehaviour>& type);

private:
    std::vector<Ref<TagObject>> _tags;
};

// The part of FindByTagObjectRef that doesn't depend on the type.
class TagObjectRef
{
public:
    static void Describe(TypeBuilder<TagObjectRef>& type);

protected:
    // the first active node with the tag
    Ref<SceneNode> FindTagged() const;

    static void LogNoTag(const std::type_info& type);

    Ref<TagObject> _tag;
};

// Finds the component T of a tagged node at first need. A search without result counts too, until Clear().
template <class T>
class FindByTagObjectRef : public TagObjectRef
{
public:
    Ref<T> Value()
    {
        if (_isResolved)
            return _resolvedRef;
        if (!_tag)
        {
            LogNoTag(typeid(FindByTagObjectRef));
            return {};
        }

        auto node = FindTagged();
        _resolvedRef = node ? node->template FindComponent<T>() : nullptr;
        _isResolved = true;
        return _resolvedRef;
    }

    void Clear()
    {
        _isResolved = false;
        _resolvedRef = nullptr;
    }

    static void Describe(TypeBuilder<FindByTagObjectRef>& type) { type.template Define<TagObjectRef>({}); }

private:
    bool _isResolved = false;
    Ref<T> _resolvedRef;
};

}
