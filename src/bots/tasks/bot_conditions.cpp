// What a bot's tasks may ask. The blackboard is up to ten ticks old: a condition on what has vanished is false.

#include "battle/abilities/casting/casting_system.h"
#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "bots/perception/bot_blackboard.h"
#include "bots/perception/bot_team.h"
#include "bots/tasks/bot_steps.h"
#include "config/abilities/ability_config.h"
#include "config/bots/bot_preferences.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Server::Bots
{

using namespace Shared::Component;
using namespace Shared::Configs;
using Condition = ACondition<BotContext>;

// Compares an entity with the current targets in the world state. For Both, each of the two must
// be that entity; one match is not enough. The asker's name serves only the log.
static bool AreTargets(const BotContext& context, BotTargetingMode mode, Entity entity, std::string_view asker)
{
    auto& state = *context.WorldState;
    switch (mode)
    {
    case BotTargetingMode::Movement:
        return state.CurrentMovementTarget == entity;
    case BotTargetingMode::Abilities:
        return state.CurrentAbilitiesTarget == entity;
    case BotTargetingMode::Both:
        return state.CurrentMovementTarget == entity && state.CurrentAbilitiesTarget == entity;
    }
    // Reached only with a mode that the switch doesn't list. The error is logged and the answer is
    // then true, whatever the targets are.
    Lib::Engine::Logging::DebugLogger::LogError(asker, Lib::Engine::Format("Incorrect targeting mode {0}!", mode));
    return true;
}

// Read from the blackboard, so the leader may be gone by now. Conditions that go on to look at his
// components therefore ask Exists first.
static Entity LeaderOf(const BotContext& context) { return context.Blackboard->GetEntityByType(BotTargetType::Leader); }

struct ConditionAlreadyTargeting final : Condition
{
    BotTargetType _targetType{};
    BotTargetingMode _targetingMode{};
    bool _returnTrueIfTargetNull = false;

    bool IsTrue(const BotContext& context) const override
    {
        auto target = context.Blackboard->GetEntityByType(_targetType);
        // Content decides what a missing target means. Without this test an Entity::Null from the
        // blackboard would equal a current target that is unset, and nothing at all would count as
        // already targeted.
        if (!context.EntityManager->Exists(target))
            return _returnTrueIfTargetNull;
        return AreTargets(context, _targetingMode, target, "ConditionAlreadyTargeting");
    }

    static void Describe(TypeBuilder<ConditionAlreadyTargeting>& type)
    {
        type.Define<Condition>({FIELD(_targetType), FIELD(_targetingMode), FIELD(_returnTrueIfTargetNull)});
    }
};

// Asks whether the bot has no target yet. With Both, a bot that has only one of the two gives
// false.
struct ConditionCurrentTargetIsNull final : Condition
{
    BotTargetingMode _targetingMode{};

    bool IsTrue(const BotContext& context) const override
    {
        return AreTargets(context, _targetingMode, Entity::Null, "ConditionCurrentTargetIsNull");
    }

    static void Describe(TypeBuilder<ConditionCurrentTargetIsNull>& type)
    {
        type.Define<Condition>({FIELD(_targetingMode)});
    }
};

struct ConditionBattleTimePercentPassedBiggerThan final : Condition
{
    float _percent = 0.5f; // from 0 to 1

    bool IsTrue(const BotContext& context) const override
    {
        // Strictly more: with 0.5, a battle exactly half over is still false.
        return context.Blackboard->TimePercentPassedFromBattleStart > _percent;
    }

    static void Describe(TypeBuilder<ConditionBattleTimePercentPassedBiggerThan>& type)
    {
        type.Define<Condition>({FIELD(_percent)});
    }
};

struct ConditionCanUseAbility final : Condition
{
    AB<AbilityConfig> _ability;
    AbilityType _type{};

    bool IsTrue(const BotContext& context) const override
    {
        auto& entities = *context.EntityManager;
        // The casting system is asked last, and only for a bot that is neither casting nor
        // concentrating.
        return !entities.Has<Casting::CastingComponent>(context.Bot) &&
               !entities.Has<Motion::Status::ConcentrationStatus>(context.Bot) &&
               SystemOf<Shared::System::CastingSystem>(context).CanCast(context.Bot, _ability.Config(), _type);
    }

    static void Describe(TypeBuilder<ConditionCanUseAbility>& type)
    {
        type.Define<Condition>({FIELD(_ability), FIELD(_type)});
    }
};

struct ConditionUsingAbility final : Condition
{
    AB<AbilityConfig> _ability;
    AbilityType _type{}; // nothing reads it
    AB<EffectConfig> _effect;

    bool IsTrue(const BotContext& context) const override { return IsUsing(context, _ability, _effect); }

    static void Describe(TypeBuilder<ConditionUsingAbility>& type)
    {
        type.Define<Condition>({FIELD(_ability), FIELD(_type), FIELD(_effect)});
    }
};

// Looks at the nearest player and the nearest mob that the blackboard remembers; one of them
// within the distance is enough.
struct ConditionDistanceToClosestEnemyIsLess final : Condition
{
    float _distance = 10;
    bool _considerOnlyPreyingMobs = false;

    bool IsTrue(const BotContext& context) const override
    {
        auto isNear = [&](auto& enemy) {
            // The distance is the remembered one, but the enemy must still exist now. Without
            // that, one who has vanished would keep the condition true until the blackboard is
            // next filled. An empty record is never near.
            return enemy && enemy->DistanceToBot < _distance && context.EntityManager->Exists(enemy->Actor);
        };
        auto& seen = *context.Blackboard;
        // Players count in either case: the flag only narrows which mobs do.
        return isNear(seen.NearestPlayer) ||
               isNear(_considerOnlyPreyingMobs ? seen.NearestPreyingMob : seen.NearestMob);
    }

    static void Describe(TypeBuilder<ConditionDistanceToClosestEnemyIsLess>& type)
    {
        type.Define<Condition>({FIELD(_distance), FIELD(_considerOnlyPreyingMobs)});
    }
};

struct ConditionDistanceToDeathZoneIsLess final : Condition
{
    float _distance = 20;

    bool IsTrue(const BotContext& context) const override
    {
        // The remembered distance, not one measured now, so it can lag behind a moving bot by as
        // many ticks as the blackboard is old.
        return context.Blackboard->DistanceToDeathZone < _distance;
    }

    static void Describe(TypeBuilder<ConditionDistanceToDeathZoneIsLess>& type)
    {
        type.Define<Condition>({FIELD(_distance)});
    }
};

struct ConditionDistanceToEntityIsLess final : Condition
{
    BotTargetType _entityType{};
    float _distance = 10;

    bool IsTrue(const BotContext& context) const override
    {
        auto& seen = *context.Blackboard;
        // This lookup tells whether the entity still has a place at all, even when the position
        // itself is then taken from the record.
        auto* place = FindPlace(context, seen.GetEntityByType(_entityType));
        auto* record = seen.GetActorWithDataByType(_entityType);
        // A recorded position is preferred, since it comes from the blackboard like BotPosition
        // and the two fit together. For an entity without a record its present place is used.
        return place && glm::distance(record ? record->Position : *place, seen.BotPosition) < _distance;
    }

    static void Describe(TypeBuilder<ConditionDistanceToEntityIsLess>& type)
    {
        type.Define<Condition>({FIELD(_entityType), FIELD(_distance)});
    }
};

struct ConditionHealthPercentIsLess final : Condition
{
    // Another scale than in ConditionBattleTimePercentPassedBiggerThan, where 0.5 means half; here
    // half is 50.
    float _percent = 0; // from 0 to 100

    bool IsTrue(const BotContext& context) const override
    {
        auto& entities = *context.EntityManager;
        // Both sides are multiplied out, so nothing is divided and a maximum of 0 does no harm.
        // With 30 health of 120 and a limit of 30, 3000 is less than 3600 and the answer is true;
        // with 36 health the sides are equal and it is false. The bot must have both components.
        return 100.f * float(entities.Get<Stats::Health>(context.Bot).Value) <
               _percent * float(entities.Get<Stats::HealthMax>(context.Bot).Value);
    }

    static void Describe(TypeBuilder<ConditionHealthPercentIsLess>& type) { type.Define<Condition>({FIELD(_percent)}); }
};

// False also for an order without a circle and for one whose target has vanished, so false doesn't
// prove that the bot still has a way to go.
struct ConditionInsideOrderRadius final : Condition
{
    bool IsTrue(const BotContext& context) const override
    {
        return context.Blackboard->CurrentOrder.IsInside(*context.EntityManager, context.Blackboard->BotPosition);
    }

    static void Describe(TypeBuilder<ConditionInsideOrderRadius>& type) { type.Define<Condition>({}); }
};

// in the present circle and in the next
struct ConditionInsideSafeZone final : Condition
{
    bool IsTrue(const BotContext& context) const override
    {
        auto& zone = context.Blackboard->DeathZone;
        auto place = context.Blackboard->BotPosition;
        // The edge is outside here, unlike in an order's circle. A bot 30 from both centres, with
        // radii of 50 and 20, is in the present circle but not in the next, so the answer is
        // false.
        return glm::distance(place, zone.CurrentPosition) < zone.CurrentRadius &&
               glm::distance(place, zone.NextPosition) < zone.NextRadius;
    }

    static void Describe(TypeBuilder<ConditionInsideSafeZone>& type) { type.Define<Condition>({}); }
};

// True when the blackboard knows an item of this type that still has a place, that the order
// allows and that no human in the team has a better claim to.
struct ConditionItemIsNear final : Condition
{
    BotItemType _itemType{};
    bool _onlyIfItemInsideOrderConstrains = false;

    bool IsTrue(const BotContext& context) const override
    {
        auto item = FindItem(*context.Blackboard);
        auto* place = FindPlace(context, item);
        if (!place)
            return false;

        auto& order = context.Blackboard->CurrentOrder;
        // An order without a circle sets no limit. One with a circle whose target has vanished has
        // no centre, so IsInside is false and the item is refused.
        if (_onlyIfItemInsideOrderConstrains && order.HasTargetRadius() &&
            !order.IsInside(*context.EntityManager, *place))
            return false;

        return CanTakeItemWhileInTeamWithHuman(context, item, *place);
    }

    static void Describe(TypeBuilder<ConditionItemIsNear>& type)
    {
        type.Define<Condition>({FIELD(_itemType), FIELD(_onlyIfItemInsideOrderConstrains)});
    }

private:
    Entity FindItem(const BotBlackboard& seen) const
    {
        switch (_itemType)
        {
        case BotItemType::NearestBetterWeapon:
            return seen.NearestBetterWeapon;
        case BotItemType::NearestBetterEquipment:
            return seen.NearestBetterEquipment;
        case BotItemType::NearestHealConsumable:
            return seen.NearestHealConsumable;
        case BotItemType::NearestMovementConsumable:
            return seen.NearestMovementConsumable;
        case BotItemType::NearestOtherConsumable:
            return seen.NearestOtherConsumable;
        }
        // A type that the switch doesn't list counts as no item.
        return Entity::Null;
    }

    // Gear is left to a human who needs it, unless the bot is much nearer.
    static bool CanTakeItemWhileInTeamWithHuman(const BotContext& context, Entity item, Vector2 place)
    {
        auto& entities = *context.EntityManager;
        auto* team = context.Blackboard->Team;
        auto* loot = entities.Find<Shared::Component::Loot::LootComponent>(item);
        // Stays null for loot that can't be worn and for an item that is no loot. These are free
        // to take, as is everything for a bot without a team.
        auto* gear = loot ? dynamic_cast<AWearableItemConfig*>(loot->ConfigId.Resource()->ItemConfig) : nullptr;
        if (!team || !gear)
            return true;

        auto& preferences = *entities.Get<Server::Component::BotPresetComponent>(context.Bot).Preferences.Resource();
        // The bot's distance is weighed by the factor before it is compared with a human's. With a
        // factor of 2 and a bot 4 away the claim is 8: a human 10 away loses the item to the bot,
        // while one 8 away keeps it, since a tie goes to the human.
        float claim = glm::distance(place, context.Blackboard->BotPosition) *
                      preferences.PickUpBetterEquipmentThanHumanIfItCloserByFactor;
        // One human with a better claim is enough to refuse. Those who are not alive or have no
        // equipment component don't compete.
        return std::ranges::none_of(team->Humans, [&](Entity human) {
            auto* items = entities.Find<Shared::Component::Inventory::EquippedItems>(human);
            if (!items || !entities.Has<Stats::TagAlive>(human))
                return false;
            auto* worn = items->GetItemBySlot(gear->ItemSlot()).ItemConfig.Resource();
            // An empty slot counts as grade 0. The human needs the gear only if it is of a higher
            // grade than what he wears in that slot: with grade 2 on him, another piece of grade 2
            // is left to the bot however near he stands.
            return (worn ? worn->Grade : 0) < gear->Grade && claim >= glm::distance(place, *FindPlace(context, human));
        });
    }
};

struct ConditionIsLeader final : Condition
{
    bool IsTrue(const BotContext& context) const override { return LeaderOf(context) == context.Bot; }

    static void Describe(TypeBuilder<ConditionIsLeader>& type) { type.Define<Condition>({}); }
};

struct ConditionTeamHasLeader final : Condition
{
    // A leader whom the blackboard still remembers but who no longer exists doesn't count.
    bool IsTrue(const BotContext& context) const override { return context.EntityManager->Exists(LeaderOf(context)); }

    static void Describe(TypeBuilder<ConditionTeamHasLeader>& type) { type.Define<Condition>({}); }
};

struct ConditionLeaderExitedAstral final : Condition
{
    bool IsTrue(const BotContext& context) const override
    {
        auto leader = LeaderOf(context);
        // Exists has to be asked too: a leader who has vanished has no InAstralWorld either, and
        // would otherwise pass for one who has come out.
        return context.EntityManager->Exists(leader) && !context.EntityManager->Has<Stats::InAstralWorld>(leader);
    }

    static void Describe(TypeBuilder<ConditionLeaderExitedAstral>& type) { type.Define<Condition>({}); }
};

struct ConditionLeaderIsHuman final : Condition
{
    bool IsTrue(const BotContext& context) const override
    {
        auto leader = LeaderOf(context);
        // A human is known only by the lack of a BotIdComponent. A vanished leader lacks it as
        // well, hence the test before it.
        return context.EntityManager->Exists(leader) &&
               !context.EntityManager->Has<Server::Component::BotIdComponent>(leader);
    }

    static void Describe(TypeBuilder<ConditionLeaderIsHuman>& type) { type.Define<Condition>({}); }
};

struct ConditionTimeToExitAstralWorld final : Condition
{
    bool IsTrue(const BotContext& context) const override
    {
        // Becomes true once the moment of exit lies in the past; at that very moment it is still
        // false.
        return TimeOfAstralExit(context) < Lib::Engine::Clock::Now();
    }

    static void Describe(TypeBuilder<ConditionTimeToExitAstralWorld>& type) { type.Define<Condition>({}); }
};

// Each condition above has its line here, sorted by name. A new one has to be added too before
// content can use it.
void RegisterBotConditions(Lib::Engine::TypeTable& types)
{
    types.Add<ConditionAlreadyTargeting>();
    types.Add<ConditionBattleTimePercentPassedBiggerThan>();
    types.Add<ConditionCanUseAbility>();
    types.Add<ConditionCurrentTargetIsNull>();
    types.Add<ConditionDistanceToClosestEnemyIsLess>();
    types.Add<ConditionDistanceToDeathZoneIsLess>();
    types.Add<ConditionDistanceToEntityIsLess>();
    types.Add<ConditionHealthPercentIsLess>();
    types.Add<ConditionInsideOrderRadius>();
    types.Add<ConditionInsideSafeZone>();
    types.Add<ConditionIsLeader>();
    types.Add<ConditionItemIsNear>();
    types.Add<ConditionLeaderExitedAstral>();
    types.Add<ConditionLeaderIsHuman>();
    types.Add<ConditionTeamHasLeader>();
    types.Add<ConditionTimeToExitAstralWorld>();
    types.Add<ConditionUsingAbility>();
}

}
