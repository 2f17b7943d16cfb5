#pragma once

#include "battle/abilities/effects/lifecycle_node.h"
#include "battle/abilities/effects/node_part.h"

#include <vector>

namespace Mechanic::Battle::Impl::Shared::Graph
{

// A node made of parts. Those are its members, in the order in which its class describes them:
//
//     class WaitNode final : public ACompositeEcsNode
//     {
//     public:
//         LifecyclePart Lifecycle;
//         static void Describe(TypeBuilder<WaitNode>& type);
//     };
class ACompositeEcsNode : public ALifecycleNode
{
public:
    void OnEnable() override;

    const std::vector<NodePart*>& ReadonlyNodeParts();

    // None if there is none; of several the last one.
    template <class T>
    T* TryGetNodePart()
    {
        return FindPart<T>(ReadonlyNodeParts());
    }

    // The node has one, else it is an InvalidOperationError.
    template <class T>
    T& GetNodePart()
    {
        if (auto* part = TryGetNodePart<T>())
            return *part;
        ThrowNoPart(typeid(T));
    }

    static void Describe(Lib::Engine::TypeBuilder<ACompositeEcsNode>& type);

protected:
    ACompositeEcsNode() = default;

    using ALifecycleNode::Spawn;
    void Spawn(const EffectContext& context, Entity entity) override;
    void Activate(const EffectContext& context) override;
    ECS::Archetype GetComponentTypes() override;

private:
    void ResetPartsCache();
    [[noreturn]] void ThrowNoPart(const std::type_info& part) const;

    std::vector<NodePart*> _partsCache;
};

}
