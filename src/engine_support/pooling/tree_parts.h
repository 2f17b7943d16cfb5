#pragma once

#include "engine/loop/guard.h"
#include "engine/scene/scene_node.h"

#include <deque>
#include <vector>

namespace Lib::Engine::Pooling
{

// The components of one type in a tree, inactive ones too, the root's first, then depth first. Its memory is used
// again by the next list, so that filling it allocates nothing.
template <class T>
class TreeParts
{
public:
    explicit TreeParts(SceneNode& root) : _root(root), _parts(Borrow()) { Gather(root); }

    ~TreeParts()
    {
        _parts.clear();
        --_depth;
    }

    TreeParts(const TreeParts&) = delete;
    TreeParts& operator=(const TreeParts&) = delete;

    // Calls may do anything to the tree: what they destroy or take out of it is not called any more. An error ends its
    // own call only.
    template <class Call>
    void ForEach(const Call& call) const
    {
        for (std::size_t i = 0; i < _parts.size(); ++i)
            if (auto* component = _parts[i].Owner.Get(); component && IsInTree(*component))
                Guard(component, [&] { call(*_parts[i].Part); });
    }

    // For calls that take the tree apart: only what they destroy is left out.
    template <class Call>
    void ForEachAlive(const Call& call) const
    {
        for (std::size_t i = 0; i < _parts.size(); ++i)
            if (auto* component = _parts[i].Owner.Get())
                Guard(component, [&] { call(*_parts[i].Part); });
    }

private:
    struct Entry
    {
        Ref<Component> Owner;
        T* Part;
    };

    static std::vector<Entry>& Borrow()
    {
        if (_depth == _lists.size())
            _lists.emplace_back();
        return _lists[_depth++];
    }

    void Gather(SceneNode& node)
    {
        // the first component is the transform, never one of them
        auto& components = node.Components();
        for (std::size_t i = 1; i < components.size(); ++i)
            if (auto* part = PartOf<T>(*components[i]))
                _parts.push_back({components[i].get(), part});
        for (auto& child : node.Children())
            Gather(*child);
    }

    bool IsInTree(const Component& component) const
    {
        auto* node = &component.Node();
        while (node && node != &_root)
            node = node->Parent().Get();
        return node != nullptr;
    }

    static inline std::deque<std::vector<Entry>> _lists;
    static inline std::size_t _depth = 0;

    SceneNode& _root;
    std::vector<Entry>& _parts;
};

}
