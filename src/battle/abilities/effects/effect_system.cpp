/*
 * Starts and ends effects according to the components on their entities. Starting spawns an entity
 * for each node in EcsNodes and then invokes the start nodes; cleanup, graph changes and
 * interrupted concentration all end in StopEffect. The node entities of each effect lie in a map
 * whose entries are taken out whole when the effect stops and reused from the next update on, so
 * contexts made before can still read them.
 */
#include "battle/abilities/effects/effect_system.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/effects/i_ecs_node.h"
#include "battle/abilities/nodes/flow/concentration_node.h"
#include "battle/abilities/nodes/flow/effect_node.h"
#include "battle/foundation/lifetime/reference_counter.h"
#include "core/logging/debug_logger.h"
#include "engine/base/checked.h"
#include "engine/base/format.h"
#include "engine/ecs/command_buffer.h"
#include "engine/loop/guard.h"

#include <algorithm>
#include <iterator>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Effect::EffectComponent;
using Component::Effect::EffectReferenceComponent;
using Component::RefCounting::ReferenceCounter;
using Component::RefCounting::SmartReference;
using Configs::EffectConfig;
using Graph::EffectContext;

void EffectSystem::OnCreate()
{
    _uninitializedEffects = MakeQuery().All<EffectComponent, ECS::Disabled>().None<EffectActiveComponent>();
    // EffectComponent stays behind when an effect's entity is destroyed, while
    // EffectActiveComponent goes. That tells an ended effect from a running one, and the missing
    // Disabled tells it from a new one.
    _destroyedEffects = MakeQuery().All<EffectComponent>().None<ECS::Disabled, EffectActiveComponent>();
    _onGraphChanges = {this, &EffectSystem::HandleEffectChanged};
}

void EffectSystem::OnUpdate()
{
    // nobody is inside a node now
    std::ranges::move(_stopped, std::back_inserter(_spare));
    // Moving leaves empty handles in the list, which would otherwise go to the spare ones next
    // time.
    _stopped.clear();

    _uninitializedEffects.ForEach([&](Entity effect, EffectComponent& component) { Initialize(effect, component); });
    _destroyedEffects.ForEach([&](Entity effect, EffectComponent&) { Cleanup(effect); });
}

void EffectSystem::Initialize(Entity effect, EffectComponent& component)
{
    auto& commands = PostUpdateCommands();
    commands.Add<EffectActiveComponent>(effect);
    // keeps an aim that is counted; others may vanish before the effect ends
    bool isCounted = EntityManager().Has<ReferenceCounter>(component.Aim);
    EntityManager().Add(effect, SmartReference{isCounted ? component.Aim : Entity::Null});
    component.Effect = effect;
    commands.Add(effect, EffectReferenceComponent{effect});
    commands.Add<ReferenceCounter>(effect);
    // Deferred like EffectActiveComponent. Enabled at once but not yet marked active, the effect
    // would match the query for ended ones in this same update.
    commands.Remove<ECS::Disabled>(effect);

    // Declared outside the try block so that the log can name the graph; it stays null if the
    // graph itself couldn't be had.
    EffectConfig* config = nullptr;
    try
    {
        config = &Lib::Engine::Deref(component.EffectConfig.Resource());
        SpawnAndStart(effect, *config);
    }
    catch (...)
    {
        Lib::Engine::Logging::DebugLogger::LogError("EffectSystem",
                                                    Lib::Engine::DescribeError(std::current_exception()), config);
        // the next update ends the nodes that were made
        commands.DestroyEntity(effect);
    }
}

void EffectSystem::SpawnAndStart(Entity effect, EffectConfig& config)
{
    if (!config.IsEnabled())
        throw Lib::Engine::InvalidOperationError("The graph could not be linked, so no effect can run it.");
    Watch(config);

    auto& instances = AddInstances(effect);
    // Overwrites what a reused vector holds from its past effect, so that asking for a node not
    // yet spawned throws. The size is final before the context takes its span, as growing could
    // move the memory.
    instances.assign(config.EcsNodes.size(), Entity::Null);
    EffectContext context(*this, &_identityFabric, effect, instances);
    for (std::size_t i = 0; i < instances.size(); ++i)
        instances[i] = config.EcsNodes[i]->Spawn(context);

    // Runs after all nodes were spawned, since the calls that begin here may lead to any of them.
    for (auto& [guid, node] : config.Nodes)
        if (auto* start = dynamic_cast<Graph::EffectNode*>(node.get()))
            start->OnStart.Invoke(context);
}

std::vector<Entity>& EffectSystem::AddInstances(Entity effect)
{
    if (_spare.empty())
        return _effectToNodeInstances[effect];
    // A spare entry brings its allocated memory along. Its key can be changed only while it is
    // outside the map.
    auto instances = std::move(_spare.back());
    _spare.pop_back();
    instances.key() = effect;
    // Inserting may rehash the map, but its vectors stay where they are, and so do the spans of
    // other effects.
    return _effectToNodeInstances.insert(std::move(instances)).position->second;
}

void EffectSystem::Cleanup(Entity effect)
{
    if (_effectToNodeInstances.contains(effect))
        StopEffect(CreateEffectContext(*this, effect));
    else
        // it ended before it began: nothing is left but this
        EntityManager().Remove<EffectComponent>(effect);
}

void EffectSystem::StopEffect(const EffectContext& context)
{
    // Taken out before any node is torn down: if a TearDown leads back here for the same effect,
    // nothing is found and no node is ended twice.
    auto stopped = _effectToNodeInstances.extract(context.Effect);
    if (stopped.empty())
        return;
    std::span<const Entity> instances = stopped.mapped();
    // Moves only the handle; the vector's memory, to which the spans point, stays in place.
    _stopped.push_back(std::move(stopped));

    auto& entities = EntityManager();
    // Goes by the instances, not by the graph's nodes, as a changed graph may have a different
    // number of them. Nodes whose entity is gone are passed over.
    for (std::size_t i = 0; i < instances.size(); ++i)
        if (entities.Exists(instances[i]))
            Lib::Engine::Guard(&context.EffectConfig,
                               [&] { Lib::Engine::At(context.EffectConfig.EcsNodes, i)->TearDown(context); });
    // A second loop, so that during its TearDown a node can still reach the entities of the
    // others.
    for (auto entity : instances)
        entities.DestroyEntity(entity);

    entities.DestroyEntity(context.Effect);
    // Destroying the entity doesn't take this component away. Left in place, it would bring the
    // effect to Cleanup in the next update.
    entities.Remove<EffectComponent>(context.Effect);
}

void EffectSystem::InterruptConcentration(const EffectContext& context)
{
    if (!_effectToNodeInstances.contains(context.Effect))
        return;

    auto endsEffect = false;
    for (auto* ecsNode : context.EffectConfig.EcsNodes)
        if (auto* node = dynamic_cast<Graph::ConcentrationNode*>(ecsNode))
        {
            // One node is enough to end the effect: if the first has DoNotDestroyEffectOnInterrupt
            // set and the second doesn't, the result is true.
            endsEffect |= !node->DoNotDestroyEffectOnInterrupt;
            Lib::Engine::Guard(&context.EffectConfig, [&] {
                // first of all, as what hears of the end may interrupt the node
                node->TearDown(context);
                node->OnAnyDestroy.Invoke(context);
                node->OnInterruptDestroy.Invoke(context);
            });
        }
    // The nodes invoked above may have stopped the effect already; this call then does nothing.
    if (endsEffect)
        StopEffect(context);
}

EffectContext EffectSystem::CreateEffectContext(ECS::ISystemEnvironment& environment, Entity effect)
{
    return {environment, &_identityFabric, effect, GetNodeInstances(effect)};
}

std::span<const Entity> EffectSystem::GetNodeInstances(Entity effect) const
{
    auto found = _effectToNodeInstances.find(effect);
    if (found == _effectToNodeInstances.end())
        throw Lib::Engine::InvalidOperationError(Lib::Engine::Format("The effect {0} doesn't run.", effect));
    return found->second;
}

void EffectSystem::Watch(EffectConfig& config)
{
    // One subscription serves all effects of a graph, and is held until OnDestroy.
    if (!config.OnGraphChanges.Contains(_onGraphChanges))
        _watched.push_back(config.OnGraphChanges.Add(_onGraphChanges));
}

void EffectSystem::HandleEffectChanged(const Lib::NodeGraph::GraphChanges& changes)
{
    // Disabled ones count too: an effect has its node entities from its start on, but is enabled
    // only after that update.
    ECS::Query effects = EntityManager().MakeQuery().All<EffectComponent>().IncludeDisabled();
    for (auto effect : effects.Entities())
        if (_effectToNodeInstances.contains(effect))
            if (auto context = CreateEffectContext(*this, effect); &context.EffectConfig == changes.Graph)
                StopEffect(context);
}

void EffectSystem::OnDestroy()
{
    // Comes first, so that no graph change arrives once the entries are gone.
    for (auto& subscription : _watched)
        subscription.Dispose();
    _effectToNodeInstances.clear();
    _stopped.clear();
    _spare.clear();
}

}
