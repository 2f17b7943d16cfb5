#pragma once

#include "battle/foundation/components/effect_components.h"
#include "config/forward.h"
#include "engine/ecs/system_environment.h"

#include <span>

namespace Mechanic::Battle::Impl::Shared::Component
{

class IdentityFabric;

}

namespace Mechanic::Battle::Impl::Shared::Graph
{

// One running effect, as the nodes of its graph are told about it with every call. Made anew for each call from
// outside; nobody keeps one.
struct EffectContext
{
    // the system that makes the call
    ECS::ISystemEnvironment& Environment;
    Entity Effect;
    // as it was when the context was made
    Component::Effect::EffectComponent EffectComponent;
    Configs::EffectConfig& EffectConfig;
    // for entities that nodes make; none in a fake context
    Component::IdentityFabric* IdentityFabric;
    // the nodes' entities by place in EffectConfig::EcsNodes; empty in a fake context
    std::span<const Entity> NodeInstances;

    // reads the effect's component, which names the graph
    EffectContext(ECS::ISystemEnvironment& environment, Component::IdentityFabric* identityFabric, Entity effect,
                  std::span<const Entity> nodeInstances);
    EffectContext(ECS::ISystemEnvironment& environment, Component::IdentityFabric* identityFabric, Entity effect,
                  std::span<const Entity> nodeInstances, const Component::Effect::EffectComponent& effectComponent);

    // For an ability that nobody uses: values of its graph can be read, entities of its nodes don't exist.
    static EffectContext CreateFake(ECS::ISystemEnvironment& environment, const Configs::AbilityConfig& ability,
                                    float preparation);

    ECS::EntityManager& EntityManager() const { return Environment.EntityManager(); }

    // A node without an entity is an InvalidOperationError.
    Entity GetNodeInstance(int nodeId) const;
};

}
