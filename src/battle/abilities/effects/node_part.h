#pragma once

#include "battle/abilities/effects/effect_context.h"
#include "engine/describe/forward.h"
#include "engine/ecs/archetype.h"

#include <concepts>
#include <ranges>
#include <span>

namespace Mechanic::Battle::Impl::Shared::Graph
{

class ACompositeEcsNode;
class NodePart;

// The part that is a T; of several the last one. None if there is none.
template <std::derived_from<NodePart> T>
T* FindPart(std::span<NodePart* const> parts)
{
    for (auto* part : parts | std::views::reverse)
        if (auto* found = dynamic_cast<T*>(part))
            return found;
    return nullptr;
}

// A piece that composite nodes are made of: it gives their entities some components and writes them. Its ports belong
// to the node. Like nodes, parts are data that all effects share.
class NodePart
{
public:
    virtual ~NodePart() = default;

    void OnEnable(ACompositeEcsNode& node) { _node = &node; }

    // when the effect starts
    virtual void Spawn(const EffectContext& context, Entity entity) { Init(context, entity); }
    // whenever the node is started
    virtual void Activate(const EffectContext& context, Entity entity) { Init(context, entity); }

    virtual void Init(const EffectContext& context, Entity entity) = 0;
    virtual ECS::Archetype GetComponentTypes() = 0;

    // another part of the same node, or none
    template <class T>
    T* TryGetNodePart() const
    {
        return FindPart<T>(Siblings());
    }

    static void Describe(Lib::Engine::TypeBuilder<NodePart>& type);

protected:
    // none while it has no composite node
    ACompositeEcsNode* _node = nullptr;

private:
    std::span<NodePart* const> Siblings() const;
};

}
