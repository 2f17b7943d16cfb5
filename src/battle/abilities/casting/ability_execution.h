#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/identity/identity.h"
#include "config/abilities/ability_type.h"
#include "config/forward.h"

#include <cstdint>
#include <string_view>

namespace Lib::Engine::ECS
{

class EntityManager;
class World;

}

namespace Mechanic::Battle::Events::Impl::Server
{

class EventComponentSystem;

}

namespace Mechanic::Battle::Impl::Server
{

class IBattlePassAbilityCastHandler;
class IBattleStatisticsEmitter;
class IConsumersHolder;
class IStatisticsDataProvider;

}

namespace Mechanic::Battle::Impl::Shared::Component
{

class IdentityFabric;

}

namespace Mechanic::Battle::Impl::Shared::System
{

class CooldownSystem;

// What happens on the server when a cast is complete: the caster pays with a charge, or with a consumable, and the
// ability's effect starts. Clients, the battle pass and telemetry learn of it.
//
// All of it happens at once, for everybody who comes later in the tick.
class AbilityExecution
{
public:
    // they outlive the battle
    struct Services
    {
        Server::IBattleStatisticsEmitter& Statistics;
        Server::IStatisticsDataProvider& StatisticsData;
        Server::IConsumersHolder& Consumers;
        Component::IdentityFabric& Identities;
        Server::IBattlePassAbilityCastHandler& BattlePass;
    };

    // in a world that has a CooldownSystem and an EventComponentSystem
    AbilityExecution(ECS::World& world, const Services& services, bool isInAttackPreparation);

    // Without a free charge nothing happens, and the log tells.
    void ExecuteAbility(Entity caster, Component::Identity identity, const Configs::AbilityConfig& ability,
                        Configs::AbilityType type, bool isManualAimOrDirection, std::int32_t abilitySlotNum);

    // Takes one consumable that gives the ability: from the slot if it holds one, else from the first that does.
    void HandleConsumableUsed(const Configs::AbilityConfig& ability, Entity entity, std::int32_t consumableSlotNum);

    // The other weapon comes to hand.
    void SwitchWeapon(Entity player);

    // Whom an ability is meant for; null for nobody.
    Entity GetAimedEntity(Entity caster, bool isAbilityUseThroughColliders) const;

private:
    bool EmitEffect(Component::Subject subject, const Configs::AbilityConfig& ability, Entity aim);
    // how much of its casting time a held cast has had
    float GetPreparation(Entity caster, const Configs::AbilityConfig& ability) const;
    // empty for what is no skill card
    std::string_view GetAbilitySourceId(Entity caster, const Configs::AbilityConfig& ability) const;
    void EmitAbilityExecutionStatisticsEvent(Entity caster, Entity target, const Configs::AbilityConfig& ability,
                                             Configs::AbilityType type, bool isManualAim, std::int32_t abilitySlotNum);

    ECS::World& _world;
    ECS::EntityManager& _entities;
    CooldownSystem& _cooldowns;
    Events::Impl::Server::EventComponentSystem& _events;
    const Services _services;
    const bool _isInAttackPreparation;
};

}
