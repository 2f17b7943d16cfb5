/*
 * Builds the context with which nodes are called, and finds a node's entity by its id. A context
 * for a running effect reads the component from the effect's entity, while a fake one gets a
 * component made up from an ability. Either way the component is copied, but the environment, the
 * graph and the node instances are only borrowed and have to outlive the context.
 */
#include "battle/abilities/effects/effect_context.h"

#include "battle/abilities/effects/effect_config.h"
#include "config/abilities/ability_config.h"
#include "engine/base/checked.h"
#include "engine/base/format.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

EffectContext::EffectContext(ECS::ISystemEnvironment& environment, Component::IdentityFabric* identityFabric,
                             Entity effect, std::span<const Entity> nodeInstances)
    : EffectContext(environment, identityFabric, effect, nodeInstances,
                    environment.EntityManager().Get<Component::Effect::EffectComponent>(effect))
{}

EffectContext::EffectContext(ECS::ISystemEnvironment& environment, Component::IdentityFabric* identityFabric,
                             Entity effect, std::span<const Entity> nodeInstances,
                             const Component::Effect::EffectComponent& effectComponent)
    : Environment(environment),
      Effect(effect),
      EffectComponent(effectComponent),
      EffectConfig(Lib::Engine::Deref(effectComponent.EffectConfig.Resource())),
      IdentityFabric(identityFabric),
      NodeInstances(nodeInstances)
{}

EffectContext EffectContext::CreateFake(ECS::ISystemEnvironment& environment, const Configs::AbilityConfig& ability,
                                        float preparation)
{
    Component::Effect::EffectComponent effect({.EffectConfig = ability.Effect.Id(),
                                               .RootAbility = ResourceId<Configs::AbilityConfig>::GetId(&ability),
                                               .Preparation = preparation});
    // The local component may end here, as the context has its own copy. With the empty span,
    // GetNodeInstance throws for any id.
    return {environment, nullptr, Entity::Null, {}, effect};
}

Entity EffectContext::GetNodeInstance(int nodeId) const
{
    // An unknown id and a node without an entity so far end in the same error. EffectSystem fills
    // the instances from the front while it starts an effect: of three nodes, the one with id 1
    // finds the entity of 0 in its Spawn, but asking for 1 or 2 throws.
    auto isKnown = nodeId >= 0 && static_cast<std::size_t>(nodeId) < NodeInstances.size();
    auto entity = isKnown ? NodeInstances[static_cast<std::size_t>(nodeId)] : Entity::Null;
    if (entity == Entity::Null)
        throw Lib::Engine::InvalidOperationError(
            Lib::Engine::Format("Node {0} has no entity in an effect of {1}.", nodeId, EffectConfig.Name()));
    return entity;
}

}
