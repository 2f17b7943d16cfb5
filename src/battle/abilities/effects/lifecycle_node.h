#pragma once

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/i_ecs_node.h"
#include "engine/ecs/archetype.h"

#include <optional>

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Lets the entity of a node run, from this tick on.
void RequestActivation(ECS::EntityManager& entities, Entity node);

// A node that runs for a while: an edge starts it, and it ends by itself or is interrupted.
//
// In every effect it has an entity, which is disabled while the node doesn't run. All state of a run lies there.
class ALifecycleNode : public NodeConfig, public IEcsNode, public ILifecycleNode
{
public:
    ActionInputPort Start;
    InterruptInputPort Interrupt;
    ActionOutputPort OnStart;
    ActionOutputPort OnGracefulDestroy;
    ActionOutputPort OnInterruptDestroy;
    ActionOutputPort OnAnyDestroy;

    void OnEnable() override;

    ActionInputPort& GetStartInput() override { return Start; }
    void FinishNode(const EffectContext& context) override;
    // nothing for a node that doesn't run
    void InterruptNode(const EffectContext& context) override;

    Entity Spawn(const EffectContext& context) override;
    void TearDown(const EffectContext&) override {}

    // what the node's entity is made with
    const ECS::Archetype& GetComponents();

    static void Describe(Lib::Engine::TypeBuilder<ALifecycleNode>& type);

protected:
    // Fills the components of a new entity.
    virtual void Spawn(const EffectContext& context, Entity entity) = 0;
    // One that can't is neither started nor ended: none of its outputs is invoked.
    virtual bool CanStart(const EffectContext&) const { return true; }
    // Fills them anew for the run that begins.
    virtual void Activate(const EffectContext& context) = 0;
    // those that this class of nodes adds
    virtual ECS::Archetype GetComponentTypes() = 0;

private:
    std::optional<ECS::Archetype> _cachedComponentTypes;
};

}
