#pragma once

#include "battle/abilities/casting/cooldown_system.h"
#include "battle/abilities/contacts/death_trigger_system.h"
#include "battle/abilities/effects/add_effect_systems.h"
#include "battle/abilities/nodes/motion/motion_system.h"
#include "battle/foundation/components/motion_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/factory/create_effect.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/lifetime/ref_counting_systems.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/world/run_order.h"
#include "config/abilities/ability_config.h"
#include "engine/ecs/world.h"
#include "engine/loop/clock.h"
#include "tests/support/effect_trace.h"

#include <functional>
#include <string>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

// A battle world in which effects run, with somebody who makes them. It writes down which outputs of watched graphs are
// invoked.
class EffectBattle
{
public:
    // more systems, if any
    using AddSystems = std::function<void(ECS::World& world, Component::IdentityFabric& identities)>;

    explicit EffectBattle(const AddSystems& addSystems = {})
    {
        Lib::Engine::Clock::SetFixedStep(0.066);
        // the first entity of a world stands for none
        World.EntityManager().CreateEntity();
        Caster = CreateActor();

        World.SetRunOrder(BattleRunOrder());
        World.AddSystem<Events::Impl::Server::EventComponentSystem>();
        AddEffectSystems(World, _identities);
        World.AddSystem<System::DeathTriggerSystem>();
        Lib::Struct::ComponentRegistry<Component::Motion::IMotion>::ForEach(
            [this]<class T>() { World.AddSystem<System::MotionSystem<T>>(); });
        World.AddSystem<System::CooldownSystem>();
        World.AddSystem<System::RefCounting::ResetReferenceCount>();
        World.AddSystem<System::RefCounting::IncrementReferencesSystem>();
        World.AddSystem<System::RefCounting::DestroyUnusedReferences>();
        if (addSystems)
            addSystems(World, _identities);
        World.SortSystems();
    }

    Entity CreateActor()
    {
        using namespace Component;
        auto types = ECS::Archetype::Of<Space::TransformComponent, Identity, ColliderRadius>();
        auto actor = World.EntityManager().CreateEntity(types);
        World.EntityManager().Set(actor, _identities.AllocateIdentity());
        ++_actorCount;
        return actor;
    }

    void Watch(const Configs::EffectConfig& graph, const std::string& prefix = "") { _trace.Watch(graph, prefix); }

    // by the ability, if given
    Entity Start(const Configs::EffectConfig& graph, Entity aim = Entity::Null,
                 const Configs::AbilityConfig* ability = nullptr)
    {
        auto identity = World.EntityManager().Get<Component::Identity>(Caster);
        return CreateEffect(World.EntityManager(), _identities,
                            {.EffectConfig = ResourceId<Configs::EffectConfig>::GetId(&graph),
                             .Aim = aim,
                             .Caster = Caster,
                             .RootAbility = ResourceId<Configs::AbilityConfig>::GetId(ability),
                             .Subject = identity.CreateSubject(Caster)});
    }

    // What is invoked meanwhile: " start.OnStart delay.OnStart".
    std::string Tick()
    {
        Invoked.clear();
        World.SetTime({World.Time().Elapsed + 0.066, 0.066f});
        World.UpdateSimulation();
        return Invoked;
    }

    // besides the actors
    int EntityCount() { return World.EntityManager().EntityCount() - 1 - _actorCount; }

    ECS::World World{"battle"};
    Entity Caster;
    std::string Invoked;

private:
    Component::IdentityFabric _identities{0};
    int _actorCount = 0;
    EffectTrace _trace{[this](const std::string& output) { Invoked += " " + output; }};
};

}
