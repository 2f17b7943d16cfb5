#pragma once

#include "battle/abilities/effects/effect_context.h"
#include "battle/foundation/world/system_groups.h"
#include "engine/base/event_list.h"

#include <span>
#include <unordered_map>
#include <vector>

namespace Lib::NodeGraph
{

struct GraphChanges;

}

namespace Mechanic::Battle::Impl::Shared::System
{

// Runs effects: makes the entities of a graph's nodes, starts the graph, and ends everything with the effect.
//
// - Whoever wants an effect makes its entity (CreateEffect). This system starts it in its next update.
// - An effect lives as long as an enabled entity refers to it, so at most as long as one of its nodes runs.
// - Its nodes are called by many systems. Each makes a context for its call.
class EffectSystem final : public ECS::System, public Lib::Engine::Receiver
{
public:
    // on effects that have been started
    struct EffectActiveComponent
    {};

    static void Declare(ECS::SystemSchedule& runs) { runs.In<EffectSystemGroup>(); }

    explicit EffectSystem(Component::IdentityFabric& identityFabric) : _identityFabric(identityFabric) {}

    // Deferred changes of the nodes that get the context are made after the update of `environment`. An effect that
    // doesn't run is an InvalidOperationError.
    Graph::EffectContext CreateEffectContext(ECS::ISystemEnvironment& environment, Entity effect);

    // By place in EffectConfig::EcsNodes. Stays readable after the effect's end, until the running update is over.
    std::span<const Entity> GetNodeInstances(Entity effect) const;

    // Ends the effect at once, with all entities of its nodes. Nothing happens to one that has ended.
    void StopEffect(const Graph::EffectContext& context);

    // Ends all concentration that the effect demands, and with it the effect, unless none of it wants that.
    void InterruptConcentration(const Graph::EffectContext& context);

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    using NodeInstances = std::unordered_map<Entity, std::vector<Entity>>;

    void Initialize(Entity effect, Component::Effect::EffectComponent& component);
    void SpawnAndStart(Entity effect, Configs::EffectConfig& config);
    std::vector<Entity>& AddInstances(Entity effect);
    void Cleanup(Entity effect);
    void Watch(Configs::EffectConfig& config);
    void HandleEffectChanged(const Lib::NodeGraph::GraphChanges& changes);

    ECS::Query _uninitializedEffects;
    ECS::Query _destroyedEffects;
    NodeInstances _effectToNodeInstances;
    // of effects that were stopped while others may still have called their nodes
    std::vector<NodeInstances::node_type> _stopped;
    // those of past effects, kept for their memory
    std::vector<NodeInstances::node_type> _spare;
    Lib::Engine::Delegate<void(const Lib::NodeGraph::GraphChanges&)> _onGraphChanges;
    std::vector<Lib::Engine::Subscription> _watched;
    Component::IdentityFabric& _identityFabric;
};

}
