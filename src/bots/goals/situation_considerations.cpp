// The questions that goals may put about a bot's situation. Only the content knows them, by their names.

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/space/transform_component.h"
#include "bots/goals/considerations.h"
#include "bots/perception/bot_blackboard.h"
#include "bots/perception/bot_team.h"
#include "config/abilities/weapon_config.h"
#include "core/logging/debug_logger.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"
#include "engine/loop/clock.h"

#include <glm/geometric.hpp>

#include <cmath>

namespace Mechanic::Battle::Impl::Server::Bots
{

using namespace Shared::Component;
using Lib::Engine::EnumBuilder;

// 1 at 0 and below, 0 from the limit on
static NormalizedUtility Nearness(float amount, float limit) { return 1 - NormalizedUtility(amount / limit); }

// Considerations that read the team's blackboard or the nearest player's data ask this first,
// relying on the blackboard to name such a target only while that data is there.
static bool IsThere(const BotContext& context, BotTargetType type)
{
    return context.EntityManager->Exists(context.Blackboard->GetEntityByType(type));
}

static float HealthOf(const BotContext& context)
{
    return float(context.EntityManager->Get<Stats::Health>(context.Bot).Value);
}

// The given time has to come from the same clock.
static float SecondsSince(float time) { return float(Lib::Engine::Clock::Now()) - time; }

// Counts whole hits, rounded down: 100 health at 30 damage gives 3. Without damage the answer is a
// large finite number, so that two such counts can still be subtracted; infinity minus infinity
// would be no number, which counts as 1.
static float HitsToKill(float health, float damage)
{
    constexpr float MostHits = 1e6f;
    return damage > 0 ? std::trunc(health / damage) : MostHits;
}

// Says which ends of a range are left out; left is the lower end, x, and right the upper end, y.
enum class ComparisonMode : std::int32_t
{
    IncludeBoth = 0,
    ExcludeLeft = 10,
    ExcludeRight = 20,
    ExcludeBoth = 30,
};

void Describe(EnumBuilder<ComparisonMode>& values)
{
    values.Define({VALUE(IncludeBoth), VALUE(ExcludeLeft), VALUE(ExcludeRight), VALUE(ExcludeBoth)});
}

// Selects which of the two grades kept on the team's blackboard is compared.
enum class TeamGrade : std::int32_t
{
    Min = 0,
    Max = 10,
};

void Describe(EnumBuilder<TeamGrade>& values) { values.Define({VALUE(Min), VALUE(Max)}); }

// Shared base of the yes-or-no questions about a weapon grade; the subclasses choose whose grade
// is tested.
struct AWeaponGradeConsideration : ABotConsideration
{
    ComparisonMode _mode{};
    // x is the lowest and y the highest grade. The default range holds grade 0 alone, and nothing
    // at all once an end is excluded.
    Vector2 _weaponGrade{0, 0};

    bool IsWeaponGradeInRange(std::int32_t weaponGrade) const
    {
        auto grade = float(weaponGrade);
        // For the range 2 to 4: IncludeBoth takes 2, 3 and 4, ExcludeLeft takes 3 and 4,
        // ExcludeRight takes 2 and 3, and ExcludeBoth takes just 3.
        switch (_mode)
        {
        case ComparisonMode::IncludeBoth:
            return _weaponGrade.x <= grade && grade <= _weaponGrade.y;
        case ComparisonMode::ExcludeLeft:
            return _weaponGrade.x < grade && grade <= _weaponGrade.y;
        case ComparisonMode::ExcludeRight:
            return _weaponGrade.x <= grade && grade < _weaponGrade.y;
        case ComparisonMode::ExcludeBoth:
            return _weaponGrade.x < grade && grade < _weaponGrade.y;
        }
        // Reached for a mode outside the enum, and counts as out of range.
        return false;
    }

    // Names the base and lists only the fields declared here; the bases describe their own.
    static void Describe(TypeBuilder<AWeaponGradeConsideration>& type)
    {
        type.Define<ABotConsideration>({FIELD(_mode), FIELD(_weaponGrade)});
    }
};

struct BattleTimePercentPassedBiggerThanConsideration final : ABotConsideration
{
    float _percent = 0.5f;

    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        // Strict: with the default, exactly 0.5 still gives 0. The bool becomes 1 or 0.
        return context.Blackboard->TimePercentPassedFromBattleStart > _percent;
    }

    static void Describe(TypeBuilder<BattleTimePercentPassedBiggerThanConsideration>& type)
    {
        type.Define<ABotConsideration>({FIELD(_percent)});
    }
};

// Asks about the movement target alone; what the bot aims his abilities at doesn't count.
struct CurrentMovementTargetIsLootConsideration final : ABotConsideration
{
    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        return context.EntityManager->Has<Shared::Component::Loot::LootComponent>(
            context.WorldState->CurrentMovementTarget);
    }

    static void Describe(TypeBuilder<CurrentMovementTargetIsLootConsideration>& type)
    {
        type.Define<ABotConsideration>({});
    }
};

// A mob here is whatever carries an ActorIdComponent. The mode says which of the bot's two targets
// has to be one.
struct CurrentTargetIsMobConsideration final : ABotConsideration
{
    BotTargetingMode _targetingMode{};

    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        // Bound by position: the target of abilities comes first, that of movement second.
        // Changing the order of the members of BotWorldState would swap the two meanings here
        // without an error.
        auto [aim, goal] = *context.WorldState;
        auto isMob = [&](Entity target) { return context.EntityManager->Has<Actor::ActorIdComponent>(target); };
        switch (_targetingMode)
        {
        case BotTargetingMode::Movement:
            return isMob(goal);
        case BotTargetingMode::Abilities:
            return isMob(aim);
        case BotTargetingMode::Both:
            // The targets must be the same entity, so testing one of them is enough; two different
            // mobs give 0.
            return aim == goal && isMob(goal);
        }
        Lib::Engine::Logging::DebugLogger::LogError(
            "CurrentTargetIsMobConsideration", Lib::Engine::Format("Incorrect targeting mode {0}!", _targetingMode));
        // An unknown mode is logged and makes the question count as not fulfilled.
        return 0;
    }

    static void Describe(TypeBuilder<CurrentTargetIsMobConsideration>& type)
    {
        type.Define<ABotConsideration>({FIELD(_targetingMode)});
    }
};

// 1 outside the safe circle
struct DeathZoneIsCloseConsideration final : ABotConsiderationCurved
{
    // The distance at which the answer reaches 0. With 30, a distance of 10 gives 1 - 10 / 30,
    // about 0.67, before the curve.
    float _closeDistance = 30;

    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        return Nearness(context.Blackboard->DistanceToDeathZone, _closeDistance);
    }

    // Nearness divides by this field, so CheckGoals reports a 0 in the content under the name
    // returned here.
    std::string_view FindZeroDivisor() const override { return _closeDistance == 0 ? "_closeDistance" : ""; }

    static void Describe(TypeBuilder<DeathZoneIsCloseConsideration>& type)
    {
        type.Define<ABotConsiderationCurved>({FIELD(_closeDistance)});
    }
};

// Measures the enemy's distance as the team's blackboard has it, not the distance to this bot.
struct EnemyPlayerCloseToTeammateConsideration final : ABotConsiderationCurved
{
    float _closeDistance = 30;

    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        // Has to come before the read of Team below, which is dereferenced without a test of its
        // own.
        if (!IsThere(context, BotTargetType::NearestPlayerToTeammate))
            return 0;
        // At the default limit 7.5 gives 0.75, and 30 or more gives 0.
        return Nearness(context.Blackboard->Team->Blackboard.NearestEnemyPlayerDistance, _closeDistance);
    }

    std::string_view FindZeroDivisor() const override { return _closeDistance == 0 ? "_closeDistance" : ""; }

    static void Describe(TypeBuilder<EnemyPlayerCloseToTeammateConsideration>& type)
    {
        type.Define<ABotConsiderationCurved>({FIELD(_closeDistance)});
    }
};

// The plain form of IsThere, for goals that need a certain target before anything else is worth
// weighing.
struct EntityExistsConsideration final : ABotConsideration
{
    BotTargetType _type{};

    NormalizedUtility CalculateUtility(const BotContext& context) const override { return IsThere(context, _type); }

    static void Describe(TypeBuilder<EntityExistsConsideration>& type)
    {
        type.Define<ABotConsideration>({FIELD(_type)});
    }
};

// Lets a bot join a fight that a mate has started: 1 if the entity was last acted on by another
// member of his team, and recently.
struct EntityIsAttackedByTeammateConsideration final : ABotConsideration
{
    BotTargetType _type{};
    // Seconds; an attack exactly this old no longer counts.
    float _timeSinceAttack = 7;

    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        auto* team = context.Blackboard->Team;
        auto* hit = context.EntityManager->Find<Stats::LastActingOnMe>(context.Blackboard->GetEntityByType(_type));
        // The order guards the pointers: team and hit are tested before they are used. Only the
        // one entity that the component names is weighed, so if that is the bot himself, the
        // answer is 0 even if a mate struck earlier.
        return team && hit && hit->Value != context.Bot && team->ContainsPlayer(hit->Value) &&
               SecondsSince(hit->Time) < _timeSinceAttack;
    }

    static void Describe(TypeBuilder<EntityIsAttackedByTeammateConsideration>& type)
    {
        type.Define<ABotConsideration>({FIELD(_type), FIELD(_timeSinceAttack)});
    }
};

// 1 beside the target, falling evenly to 0 at the limit, before the curve is applied.
struct EntityIsCloseConsideration final : ABotConsiderationCurved
{
    BotTargetType _type{};
    float _maxDistance = 20;

    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        auto& seen = *context.Blackboard;
        auto* transform = context.EntityManager->Find<Space::TransformComponent>(seen.GetEntityByType(_type));
        // Covers a target that isn't there as well as one without a position.
        if (!transform)
            return 0;
        // Targets with recorded actor data already have their distance on the blackboard; for
        // others it is measured between the positions. At the default limit 5 gives 0.75.
        auto* actor = seen.GetActorWithDataByType(_type);
        return Nearness(actor ? actor->DistanceToBot : glm::distance(seen.BotPosition, transform->Position),
                        _maxDistance);
    }

    std::string_view FindZeroDivisor() const override { return _maxDistance == 0 ? "_maxDistance" : ""; }

    static void Describe(TypeBuilder<EntityIsCloseConsideration>& type)
    {
        type.Define<ABotConsiderationCurved>({FIELD(_type), FIELD(_maxDistance)});
    }
};

struct HasOrderOfTypeConsideration final : ABotConsideration
{
    BotOrderType _orderType{};

    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        // None is ruled out first; otherwise a question set to None would be answered with 1 for
        // bots without an order.
        return _orderType != BotOrderType::None && context.Blackboard->CurrentOrder.OrderType == _orderType;
    }

    static void Describe(TypeBuilder<HasOrderOfTypeConsideration>& type)
    {
        type.Define<ABotConsideration>({FIELD(_orderType)});
    }
};

struct HealthIsFullConsideration final : ABotConsiderationCurved
{
    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        // 60 of 80 gives 0.75; health above the maximum is clamped to 1. Both components are
        // fetched with Get, so the bot is expected to have them.
        return HealthOf(context) / float(context.EntityManager->Get<Stats::HealthMax>(context.Bot).Value);
    }

    static void Describe(TypeBuilder<HealthIsFullConsideration>& type) { type.Define<ABotConsiderationCurved>({}); }
};

// The presence of the component is the whole answer; its contents aren't read.
struct InAstralConsideration final : ABotConsideration
{
    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        return context.EntityManager->Has<Stats::InAstralWorld>(context.Bot);
    }

    static void Describe(TypeBuilder<InAstralConsideration>& type) { type.Define<ABotConsideration>({}); }
};

struct IsLeaderConsideration final : ABotConsideration
{
    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        // Compares the bot with the entity that the blackboard names as leader, so a follower gets
        // 0.
        return context.Blackboard->GetEntityByType(BotTargetType::Leader) == context.Bot;
    }

    static void Describe(TypeBuilder<IsLeaderConsideration>& type) { type.Define<ABotConsideration>({}); }
};

// 1 while the boss or mini-boss that the leader attacked still exists and the attack isn't too
// long ago.
struct LeaderRecentlyAttackedBossOrMiniBossConsideration final : ABotConsideration
{
    // Seconds, this value included: at exactly 5 the answer is still 1, unlike the strict limit in
    // EntityIsAttackedByTeammateConsideration.
    float _maxTimeSinceAttack = 5;

    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        // The existence test comes first because the time is read through Team.
        return IsThere(context, BotTargetType::BossOrMiniBossLeaderAttacked) &&
               SecondsSince(context.Blackboard->Team->Blackboard.BossOrMiniBossLeaderAttackedTime) <=
                   _maxTimeSinceAttack;
    }

    static void Describe(TypeBuilder<LeaderRecentlyAttackedBossOrMiniBossConsideration>& type)
    {
        type.Define<ABotConsideration>({FIELD(_maxTimeSinceAttack)});
    }
};

// A plain yes or no, with no gradual falling off as in EntityIsCloseConsideration, and so without
// a divisor to check.
struct NavigationTargetIsCloseConsideration final : ABotConsideration
{
    float _closeDistance = 20;

    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        auto* target = context.EntityManager->Find<Server::Component::NavigationTarget>(context.Bot);
        // A bot without a navigation target gets 0; a distance of exactly the limit counts as
        // close.
        return target && glm::distance(context.Blackboard->BotPosition, target->Position) <= _closeDistance;
    }

    static void Describe(TypeBuilder<NavigationTargetIsCloseConsideration>& type)
    {
        type.Define<ABotConsideration>({FIELD(_closeDistance)});
    }
};

// By how many more blows he needs than his enemy.
struct NearestPlayerThreatIsHighConsideration final : ABotConsiderationCurved
{
    // The difference in hits that counts as easy, x, gives 0 and the one that counts as hard, y,
    // gives 1; between them the answer rises evenly.
    Vector2 _easyToHardHitsCount{0, 0};

    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        auto& seen = *context.Blackboard;
        auto* items = context.EntityManager->Find<Shared::Component::Inventory::EquippedItems>(
            seen.GetEntityByType(BotTargetType::NearestPlayer));
        float easy = _easyToHardHitsCount.x, hard = _easyToHardHitsCount.y;
        // The enemy's data is read below only once his items have been found. Equal bounds would
        // divide by 0, so they give 0 here; the default bounds are equal, and an asset left with
        // them answers 0.
        if (!items || easy == hard)
            return 0;

        auto* weapon = items->ActiveWeaponConfig();
        float toKill = HitsToKill(seen.NearestPlayer->Health, seen.BotWeaponAverageDamage);
        // How many hits the enemy needs. The health of mates nearby is added to the bot's own, so
        // company lowers the threat; an enemy with no weapon in hand counts as doing no damage.
        float toDie =
            HitsToKill(HealthOf(context) + seen.HealthOfTeamMatesNearby, weapon ? weapon->GetAverageDamage() : 0);
        // An enemy with 100 health against 20 damage takes 5 hits, and the bot with 60 health
        // against 30 damage takes 2. With bounds 0 and 4 that is (5 - 2 - 0) / 4 = 0.75. Fewer
        // hits than the easy bound clamp to 0, more than the hard one to 1.
        return (toKill - toDie - easy) / (hard - easy);
    }

    static void Describe(TypeBuilder<NearestPlayerThreatIsHighConsideration>& type)
    {
        type.Define<ABotConsiderationCurved>({FIELD(_easyToHardHitsCount)});
    }
};

struct TeammateEnemyPlayerCloserBotEnemyPlayerConsideration final : ABotConsideration
{
    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        auto& seen = *context.Blackboard;
        // Both targets must be there before the two distances are read. Equal distances give 0, so
        // the bot's own enemy has precedence.
        return IsThere(context, BotTargetType::NearestPlayerToTeammate) &&
               IsThere(context, BotTargetType::NearestPlayer) &&
               seen.Team->Blackboard.NearestEnemyPlayerDistance < seen.NearestPlayer->DistanceToBot;
    }

    static void Describe(TypeBuilder<TeammateEnemyPlayerCloserBotEnemyPlayerConsideration>& type)
    {
        type.Define<ABotConsideration>({});
    }
};

// 0 while he and his mates have as much health as those who threaten him.
struct ThreatLevelIsHighConsideration final : ABotConsiderationCurved
{
    // Turns on the scaling by the bot's weapon grade; when false, the multipliers are ignored.
    bool _considerBotWeapon = false;
    // Indexed by weapon grade: entry 0 is for grade 0. A factor below 1 makes the enemies count
    // for less.
    std::vector<float> _gradeToEnemiesHealthMultiplier;

    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        auto& seen = *context.Blackboard;
        float theirs = 0;
        // Adds up the health of players seen nearby and of mobs preying on the bot. The lists may
        // still hold actors that have vanished, and those add nothing.
        for (auto* enemies : {&seen.VisiblePlayersNear, &seen.PreyingMobs})
            for (auto& enemy : *enemies)
                theirs += context.EntityManager->Exists(enemy.Actor) ? enemy.Health : 0;
        // Grades beyond the list leave the sum as it is. A negative grade turns into a huge
        // unsigned number and so fails the same test.
        if (auto grade = std::size_t(seen.BotWeaponGrade);
            _considerBotWeapon && grade < _gradeToEnemiesHealthMultiplier.size())
            theirs *= _gradeToEnemiesHealthMultiplier[grade];
        // No living enemies, or a multiplier of 0: no threat, and no division by 0 below.
        if (theirs == 0)
            return 0;
        // The more mates around, the less health is needed to feel secure. Alone, 50 health
        // against 200 gives 1 - 50 / 200 = 0.75. With one mate the limit is 200 / 3, about 67, so
        // 50 together gives 0.25 and 67 or more gives 0.
        return Nearness(HealthOf(context) + seen.HealthOfTeamMatesNearby, theirs / float(2 * seen.TeammatesAround + 1));
    }

    static void Describe(TypeBuilder<ThreatLevelIsHighConsideration>& type)
    {
        type.Define<ABotConsiderationCurved>({FIELD(_considerBotWeapon), FIELD(_gradeToEnemiesHealthMultiplier)});
    }
};

// Grows as the circle shrinks: at the default limit a radius of 15 gives 0.75, and a radius of 60
// or more gives 0.
struct ZoneIsSmallConsideration final : ABotConsiderationCurved
{
    float _bigZoneRadius = 60;

    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        return Nearness(context.Blackboard->DeathZone.CurrentRadius, _bigZoneRadius);
    }

    std::string_view FindZeroDivisor() const override { return _bigZoneRadius == 0 ? "_bigZoneRadius" : ""; }

    static void Describe(TypeBuilder<ZoneIsSmallConsideration>& type)
    {
        type.Define<ABotConsiderationCurved>({FIELD(_bigZoneRadius)});
    }
};

// Tests the grade of the bot's own weapon as noted on his blackboard.
struct WeaponGradeConsideration final : AWeaponGradeConsideration
{
    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        return IsWeaponGradeInRange(context.Blackboard->BotWeaponGrade);
    }

    static void Describe(TypeBuilder<WeaponGradeConsideration>& type) { type.Define<AWeaponGradeConsideration>({}); }
};

// Tests the lowest or the highest grade in the team: with Min and a lower bound, even the worst
// armed member has to reach it.
struct TeamWeaponGradeConsideration final : AWeaponGradeConsideration
{
    TeamGrade _type{};

    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        auto* team = context.Blackboard->Team;
        // A bot without a team gets 0, whatever the range.
        return team && IsWeaponGradeInRange(_type == TeamGrade::Min ? team->Blackboard.MinTeamWeaponGrade
                                                                    : team->Blackboard.MaxTeamWeaponGrade);
    }

    static void Describe(TypeBuilder<TeamWeaponGradeConsideration>& type)
    {
        type.Define<AWeaponGradeConsideration>({FIELD(_type)});
    }
};

// Asks whether the team's weapons are still poor, taken together.
struct TeamWeaponGradeSumIsLessConsideration final : ABotConsideration
{
    std::int32_t _weaponGrade = 0;

    NormalizedUtility CalculateUtility(const BotContext& context) const override
    {
        auto* team = context.Blackboard->Team;
        // Strict: a sum equal to the limit gives 0, and so does having no team.
        return team && team->Blackboard.WeaponGradeSum < _weaponGrade;
    }

    static void Describe(TypeBuilder<TeamWeaponGradeSumIsLessConsideration>& type)
    {
        type.Define<ABotConsideration>({FIELD(_weaponGrade)});
    }
};

// The types above are local to this file, so this is where they become known to the type table; a
// new consideration needs its own line. AWeaponGradeConsideration stands before the two types
// derived from it.
void RegisterSituationConsiderations(Lib::Engine::TypeTable& types)
{
    types.Add<AWeaponGradeConsideration>();
    types.Add<BattleTimePercentPassedBiggerThanConsideration>();
    types.Add<CurrentMovementTargetIsLootConsideration>();
    types.Add<CurrentTargetIsMobConsideration>();
    types.Add<DeathZoneIsCloseConsideration>();
    types.Add<EnemyPlayerCloseToTeammateConsideration>();
    types.Add<EntityExistsConsideration>();
    types.Add<EntityIsAttackedByTeammateConsideration>();
    types.Add<EntityIsCloseConsideration>();
    types.Add<HasOrderOfTypeConsideration>();
    types.Add<HealthIsFullConsideration>();
    types.Add<InAstralConsideration>();
    types.Add<IsLeaderConsideration>();
    types.Add<LeaderRecentlyAttackedBossOrMiniBossConsideration>();
    types.Add<NavigationTargetIsCloseConsideration>();
    types.Add<NearestPlayerThreatIsHighConsideration>();
    types.Add<TeammateEnemyPlayerCloserBotEnemyPlayerConsideration>();
    types.Add<ThreatLevelIsHighConsideration>();
    types.Add<ZoneIsSmallConsideration>();
    types.Add<WeaponGradeConsideration>();
    types.Add<TeamWeaponGradeConsideration>();
    types.Add<TeamWeaponGradeSumIsLessConsideration>();
}

}
