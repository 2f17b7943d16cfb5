#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/components/inventory_components.h"
#include "config/abilities/ability_tag.h"
#include "config/abilities/ability_type.h"
#include "config/forward.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"

#include <unordered_map>
#include <vector>

// What each bot owns, and what of it his ability mode allows now.
namespace Mechanic::Battle::Impl::Server::Bots::Execution
{

struct BotAbility
{
    const Shared::Configs::AbilityConfig* Ability;
    Shared::Configs::AbilityType AbilityType;
    bool Allowed = false;
};

struct BotAbilities
{
    static constexpr std::size_t WEAPON_BOT_ABILITIES_LIST_ID = 3;

    // the skills; then, unless the gameplay is slower, weapon and maneuver
    std::vector<BotAbility> Abilities;

    // how near he must come to use all that is ready
    float CurrentMinAbilityRadius = 0;
};

struct BotConsumable
{
    Shared::Component::Inventory::ConsumableSlot Slot{};
    bool Allowed = false;

    // none for an empty slot
    const Shared::Configs::AbilityConfig* Ability() const;
    bool HasTag(Shared::Configs::AbilityTag tag) const;
};

struct BotConsumables
{
    std::vector<BotConsumable> Consumables;
};

}

namespace Mechanic::Battle::Impl::Shared::System
{

class BotWorldStateSystem;
class CooldownSystem;

class BotAbilitiesSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs);

    // empty for a bot that it hasn't met yet
    const Server::Bots::Execution::BotAbilities& GetBotAbilities(Entity bot) { return _botAbilities[bot]; }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    using BotAbilities = Server::Bots::Execution::BotAbilities;

    void List(Entity bot, BotAbilities& abilities);
    void Allow(Entity bot, BotAbilities& abilities);
    float FindMinAbilityRadius(Entity bot, const BotAbilities& abilities);

    CooldownSystem* _cooldownSystem = nullptr;
    BotWorldStateSystem* _botWorldStateSystem = nullptr;
    float _interestRadius = 0;
    ECS::Query _bots;
    std::unordered_map<Entity, BotAbilities> _botAbilities; // never walked
};

class BotConsumablesSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs);

    const Server::Bots::Execution::BotConsumables& GetBotConsumables(Entity bot) { return _botConsumables[bot]; }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _botGroup;
    std::unordered_map<Entity, Server::Bots::Execution::BotConsumables> _botConsumables; // never walked
};

}
