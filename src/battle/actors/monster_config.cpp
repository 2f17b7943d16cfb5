/*
 * Turns the config of a monster into the components of its entity. GetSpecificActorComponentTypes
 * picks the set by the config, and InitSpecificActorComponents fills it under the same conditions,
 * so the two have to change together. Aggression, capture, strategy and the state of the brain are
 * not in that set and are added while filling. SkillStrategy decides which of the three card
 * records is asked in HasSkillCards and which component AddStrategy adds.
 */
#include "battle/actors/monster_config.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/trigger_components.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/loot/loot_drop_components.h"
#include "battle/stats/stat_bonus.h"
#include "battle/stats/stat_table.h"
#include "config/abilities/card_config.h"
#include "config/loot/loot_drop_table.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/entity_manager.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

using namespace Component;
using Lib::Engine::TypeBuilder;

bool MonsterConfig::HasSkillCards() const
{
    switch (SkillStrategy)
    {
    case Strategy::MobOneSkillStrategy:
        return bool(MobOneSkillStrategy.SkillCard);
    case Strategy::MobCircleSkillStrategy:
        // all_of is true for an empty list, so that case is asked first. One gap is enough to
        // fail: two cards and an empty entry give false.
        return !MobCircleSkillStrategy.SkillCards.empty() &&
               std::ranges::all_of(MobCircleSkillStrategy.SkillCards, [](auto& card) { return bool(card); });
    case Strategy::MobMeleeRangedStrategy:
        // Both cards are needed, since each covers only one of the distances.
        return MobMeleeRangedStrategy.SkillCardMelee && MobMeleeRangedStrategy.SkillCardRanged;
    }
    // Reached only by a number outside the enum. Here that means no cards, while AddStrategy
    // throws for it.
    return false;
}

Configs::LootDropTable* MonsterConfig::GetLootDropTable() const { return LootDropTable.Config(); }

ECS::Archetype MonsterConfig::GetSpecificActorComponentTypes() const
{
    auto types =
        ECS::Archetype::Of<Mob::TagMonster, Trigger::TagCollisionTriggerTarget, Component::Stats::Health,
                           Aiming::AbilityAimingRadius, Component::Stats::Level, Component::Stats::Experience,
                           Movement::LookDirection, Movement::DesiredLookDirection, Movement::ActionPermissions,
                           Component::Stats::CanSeeInsideBuildings, Component::Stats::LocatedInsideBuildings,
                           Component::Stats::SeenByHumanPlayers, Component::Stats::LastActingOnMe, Mob::AttackRadius,
                           Server::Component::Loot::LootContainer, Server::Component::Loot::OnDeathEffect,
                           Component::Stats::StatBonus, Component::Stats::InRealWorld, Teams::TeamId>();
    // InitSpecificActorComponents goes through the same table, so a new stat in it gets its
    // component here and its base value there.
    for (auto& stat : Component::Stats::StatTable())
        types.Add(stat.Component());

    // until its capture it is dormant: brains and attackers pass it by
    if (!CaptureParams.IsCapturable)
        types.Add(ECS::Archetype::Of<Component::Stats::TagAlive>());

    // without them not even a push moves it
    if (!IsStatic)
        types.Add(ECS::Archetype::Of<Movement::DesiredVelocity, Movement::ExternalVelocity, Movement::ActualVelocity,
                                     Component::Stats::Chasing>());
    return types;
}

void MonsterConfig::InitSpecificActorComponents(ECS::EntityManager& entities, Entity monster) const
{
    // Get needs the component to be there already, which the loop over this table in
    // GetSpecificActorComponentTypes sees to.
    for (auto& stat : Component::Stats::StatTable())
        stat.SetBase(entities.Get(monster, stat.Component()), Stats);
    // Starts at the cap of the config: with a HealthCap of 500 it has 500.
    entities.Set(monster, Component::Stats::Health{Stats.HealthCap});
    entities.Set(monster, Component::Stats::Level{Level});
    entities.Set(monster, Component::Stats::Experience{Experience});
    entities.Set(monster, Mob::AttackRadius{AttackRadius});
    entities.Set(monster, Teams::TeamId{-1});
    entities.Set(monster, Server::Component::Loot::LootContainer{LootDropTable.Id()});
    // The config has a pointer to the effect, the component only the id got from it.
    entities.Set(monster, Server::Component::Loot::OnDeathEffect{ResourceId<EffectConfig>::GetId(OnDeathEffectConfig)});

    // The same test as in the archetype, as a static monster has no Chasing to set. The spawn
    // point is read back from the entity, so InitPresence must have set the TransformComponent
    // before.
    if (!IsStatic)
        entities.Set(monster, Component::Stats::Chasing{.MaxChasingRemotenessRadius = MaxChasingRemotenessRadius,
                                                        .ChasingCoolDown = ChasingCoolDown,
                                                        .SpawnPointPosition =
                                                            entities.Get<Space::TransformComponent>(monster).Position,
                                                        .StopChasingRadius = StopChasingRadius});
    // Not in the archetype, hence Add. A monster that isn't aggressive has no AggressionRadius at
    // all, and its two radii in the config are not used here.
    if (IsAggressive)
        entities.Add(monster, Component::Stats::AggressionRadius{AggressionRadius, AggressionCastRadius});
    // The counterpart of the TagAlive that the archetype leaves out: a monster starts with either
    // that tag or this component.
    if (CaptureParams.IsCapturable)
        entities.Add(monster, Mob::CaptureTargetComponent{.CaptureRadius = CaptureParams.CaptureRadius,
                                                          .CaptureTime = CaptureParams.CaptureTime,
                                                          .HoldRadius = CaptureParams.HoldRadius});
    // May throw, so it has to stay ahead of the brain state below.
    AddStrategy(entities, monster);

    // last, as it outlives the entity: nothing may fail behind it
    entities.Add<Mob::StateBrainSeekingOfAim>(monster);
}

void MonsterConfig::AddStrategy(ECS::EntityManager& entities, Entity monster) const
{
    // The component takes the id of the config and not the cards. Its type alone tells the
    // strategies apart.
    auto id = ResourceId<MonsterConfig>::GetId(this);
    switch (SkillStrategy)
    {
    case Strategy::MobOneSkillStrategy:
        entities.Add(monster, Component::Actor::MobOneSkillStrategyComponent{id});
        return;
    case Strategy::MobCircleSkillStrategy:
        entities.Add(monster, Component::Actor::MobCircleSkillStrategyComponent{id});
        return;
    case Strategy::MobMeleeRangedStrategy:
        entities.Add(monster, Component::Actor::MobMeleeRangedStrategyComponent{id});
        return;
    }
    // Each known strategy has returned by now. A 3 in the config ends here, with the name of the
    // config and the 3 in the message; what was set on the entity before stays on it.
    throw Lib::Engine::OutOfRangeError(
        Lib::Engine::Format("{0} has the unknown strategy {1}.", Name(), static_cast<std::int32_t>(SkillStrategy)));
}

void Describe(Lib::Engine::EnumBuilder<MonsterConfig::Strategy>& values)
{
    // A new strategy needs its entry here and a case in both HasSkillCards and AddStrategy.
    // Without the latter, filling the entity ends in the error above.
    values.Define({VALUE(MobOneSkillStrategy), VALUE(MobCircleSkillStrategy), VALUE(MobMeleeRangedStrategy)});
}

void MobOneSkillStrategy::Describe(TypeBuilder<MobOneSkillStrategy>& type) { type.Define({FIELD(SkillCard)}); }
void MobCircleSkillStrategy::Describe(TypeBuilder<MobCircleSkillStrategy>& type) { type.Define({FIELD(SkillCards)}); }
void MobMeleeRangedStrategy::Describe(TypeBuilder<MobMeleeRangedStrategy>& type)
{
    type.Define({FIELD(SkillCardMelee), FIELD(SkillCardRanged)});
}

void MobCaptureParams::Describe(TypeBuilder<MobCaptureParams>& type)
{
    type.Define({
        FIELD(IsCapturable),
        FIELD(CaptureRadius),
        FIELD(HoldRadius),
        FIELD(CaptureTime),
    });
}

void MonsterConfig::Describe(TypeBuilder<MonsterConfig>& type)
{
    // All three card records are described whatever the strategy is, so a config may hold cards in
    // a record that SkillStrategy doesn't select.
    type.Define<ASummonActorConfig>({
        FIELD(IsAggressive),
        FIELD(AggressionRadius),
        FIELD(AggressionCastRadius, .Tooltip = "Radius of circle to cast when checking for unobstructed line of sight. "
                                               "Set 0 to use RayCast which is faster."),
        FIELD(AttackRadius),
        FIELD(IsStatic, .Tooltip = "Static monsters can attack but never move, even by external forces."),
        FIELD(ChasingCoolDown),
        FIELD(Experience),
        FIELD(Stats),
        FIELD(Level),
        FIELD(MaxChasingRemotenessRadius),
        FIELD(StopChasingRadius),
        FIELD(SkillStrategy, .Json = "_strategy"),
        FIELD(MobOneSkillStrategy),
        FIELD(MobCircleSkillStrategy),
        FIELD(MobMeleeRangedStrategy),
        FIELD(LootDropTable),
        FIELD(OnDeathEffectConfig),
        FIELD(LocalizationId, .Json = "_localizationId"),
        FIELD(CaptureParams, .Json = "_captureParams"),
    });
}

}
