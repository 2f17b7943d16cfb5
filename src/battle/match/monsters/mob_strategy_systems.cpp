/*
 * Picks a card for each living monster that is in the attack state and has a prey, and casts its
 * ability along the way to that prey. The base class holds the query and the cast, and each
 * strategy adds only its choice of card. A cast either begins at once or is held, and then its end
 * is reported later by TagAbilityExecuted; the strategy that takes cards in turn needs both
 * signals to know when to move on.
 */
#include "battle/match/monsters/mob_strategy_systems.h"

#include "battle/abilities/casting/casting_system.h"
#include "battle/actors/monster_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/monsters/prey.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Actor;
using Lib::Engine::Deref;
using Server::Bots::Execution::AbilityExecuteData;
using Server::Bots::Execution::TagAbilityExecuted;

static const Configs::Actor::MonsterConfig& ConfigOf(const auto& strategy)
{
    return Deref(strategy._monsterConfig.Resource());
}

static const Configs::AbilityConfig& AbilityOf(const auto& card)
{
    return Deref(Deref(card.Config()).Ability.Config());
}

void AMobStrategySystem::OnCreate()
{
    _castingSystem = &Deref(World().FindSystem<CastingSystem>());
    _attackers = MakeQuery()
                     .All<Component::Stats::TagAlive, Component::Space::TransformComponent,
                          Component::Mob::StateBrainAttackOfAim, Component::Mob::Prey>()
                     .All({_strategy})
                     .None<AbilityExecuteData>();
}

bool AMobStrategySystem::Cast(Entity mob, const Configs::AbilityConfig& ability)
{
    auto toPrey = WayToPrey(EntityManager(), mob);
    // Held casting needs both this system's preparation flag and an ability that allows it.
    // Otherwise the cast is tried at once, and the answer tells whether it began.
    if (!_isInAttackPreparation || !ability.InteractiveCasting)
        return _castingSystem->TryMobCast(mob, ability, toPrey);

    // When the press is accepted, the added data takes the monster out of _attackers. The answer
    // is false even then, so a caller that counts casts doesn't count this one before it is
    // finished.
    if (_castingSystem->InteractiveMobCastUpdate(mob, ability, toPrey,
                                                 Inventory::Model::AbilityActionEventEnum::Pressed))
        EntityManager().Add(mob, AbilityExecuteData{ability.CastingDuration});
    return false;
}

MobOneSkillStrategySystem::MobOneSkillStrategySystem(bool isInAttackPreparation)
    : AMobStrategySystem(ECS::ComponentTypeOf<MobOneSkillStrategyComponent>(), isInAttackPreparation)
{}

void MobOneSkillStrategySystem::OnUpdate()
{
    _attackers.ForEach([&](Entity mob, MobOneSkillStrategyComponent& strategy) {
        Cast(mob, AbilityOf(ConfigOf(strategy).MobOneSkillStrategy.SkillCard));
    });
}

MobMeleeRangedStrategySystem::MobMeleeRangedStrategySystem(bool isInAttackPreparation)
    : AMobStrategySystem(ECS::ComponentTypeOf<MobMeleeRangedStrategyComponent>(), isInAttackPreparation)
{}

void MobMeleeRangedStrategySystem::OnUpdate()
{
    _attackers.ForEach([&](Entity mob, MobMeleeRangedStrategyComponent& strategy) {
        auto& cards = ConfigOf(strategy).MobMeleeRangedStrategy;
        auto& melee = AbilityOf(cards.SkillCardMelee);
        // With an aim radius of 3, a prey at 2.9 gets the melee card and one at exactly 3 the
        // ranged card. A prey without a place has a zero way and so counts as near.
        bool isNear = glm::length(WayToPrey(EntityManager(), mob)) < melee.AutoAimRadius();
        Cast(mob, isNear ? melee : AbilityOf(cards.SkillCardRanged));
    });
}

MobCircleSkillStrategySystem::MobCircleSkillStrategySystem(bool isInAttackPreparation)
    : AMobStrategySystem(ECS::ComponentTypeOf<MobCircleSkillStrategyComponent>(), isInAttackPreparation)
{}

void MobCircleSkillStrategySystem::OnCreate()
{
    AMobStrategySystem::OnCreate();
    _castResultGroup = MakeQuery().All<TagAbilityExecuted, MobCircleSkillStrategyComponent>();
}

void MobCircleSkillStrategySystem::OnUpdate()
{
    // Finished held casts are counted before the attackers are served, so the next card can be
    // tried in the same tick. The tag is removed so that one cast moves the index on only once.
    _castResultGroup.ForEach([&](Entity mob) {
        ++_circleStrategyIndex[mob];
        PostUpdateCommands().Remove<TagAbilityExecuted>(mob);
    });

    _attackers.ForEach([&](Entity mob, MobCircleSkillStrategyComponent& strategy) {
        auto& cards = ConfigOf(strategy).MobCircleSkillStrategy.SkillCards;
        // A monster seen for the first time starts at index 0.
        auto& index = _circleStrategyIndex[mob];
        // The index only grows and is wrapped here: with 3 cards, index 4 means card 1. The check
        // for an empty list prevents a remainder by zero. A failed cast leaves the index alone, so
        // the same card is tried again in the next tick.
        if (!cards.empty() && Cast(mob, AbilityOf(cards[index % cards.size()])))
            ++index;
    });
}

}
