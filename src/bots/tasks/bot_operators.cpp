// What a bot's tasks may do. The modes and targets that they set outlive their plan.

#include "battle/abilities/casting/casting_system.h"
#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/match/astral/astral_world_systems.h"
#include "battle/match/loot/loot_exchange_system.h"
#include "bots/abilities/bot_abilities.h"
#include "bots/perception/bot_blackboard.h"
#include "bots/tasks/bot_steps.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/consumable_config.h"
#include "config/loot/loot_config.h"
#include "core/logging/debug_logger.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Server::Bots
{

using namespace Shared::Component;
using namespace Shared::Configs;
using enum OperatorFinishResult;
using Lib::Engine::Format;
using Lib::Engine::Logging::DebugLogger;
using Server::Component::BotMovementMode;
using Shared::System::CastingSystem;
using Operator = IOperator<BotContext>;

// Writes through context.WorldState, so it changes whichever world state the context points to
// when the effect is applied. Each application replaces the former choice and keeps nothing of it.
struct EffectSetTarget final : IEffect<BotContext>
{
    BotTargetingMode _targetingMode{};
    BotTargetType _targetType{};

    void ApplyEffects(BotContext& context) const override
    {
        using enum BotTargetingMode;
        // An unknown mode leaves both targets as they were; without this test it would pass both
        // conditions below and act like Both.
        if (_targetingMode != Both && _targetingMode != Abilities && _targetingMode != Movement)
            return DebugLogger::LogError("EffectSetTarget", Format("Incorrect targeting mode {0}!", _targetingMode));

        auto target = context.Blackboard->GetEntityByType(_targetType);
        // A target that isn't there is stored as Null, so a failed search clears the old target
        // rather than leaving the bot on it.
        if (!context.EntityManager->Exists(target))
            target = Entity::Null;
        // Each test rules out only the opposite mode, so Both passes the two of them: Abilities
        // writes just the first target, Movement just the second.
        if (_targetingMode != Movement)
            context.WorldState->CurrentAbilitiesTarget = target;
        if (_targetingMode != Abilities)
            context.WorldState->CurrentMovementTarget = target;
    }

    static void Describe(TypeBuilder<EffectSetTarget>& type)
    {
        type.Define<IEffect<BotContext>>({FIELD(_targetingMode), FIELD(_targetType)});
    }
};

struct OperatorChangeAbilityMode final : Operator
{
    AbilityTag _allowedAbilities = AbilityTag::None;

    void Update(BotContext& context, OperatorState&) const override
    {
        // The tags replace the former ones and aren't merged with them, so the default None drops
        // whatever an earlier task had allowed.
        Provide<Execution::BotAbilityModeData>(context).AllowedAbilities = _allowedAbilities;
    }

    static void Describe(TypeBuilder<OperatorChangeAbilityMode>& type)
    {
        type.Define<Operator>({FIELD(_allowedAbilities)});
    }
};

// Update writes the mode into the bot's component, and IsFinished decides how long the task lasts:
// not at all beyond that, or until the bot comes near his movement target.
struct OperatorChangeMovementMode final : Operator
{
    BotMovementMode _mode{};
    // Counts only with ToCurrentTarget; for other modes Update stores false.
    bool _respectConstrains = false;
    bool _waitForReachingTarget = false;
    // Inclusive: with 1, a distance of exactly 1 is already an arrival.
    float _reachDistance = 1;
    bool _abandonTargetIfItInsideDeathZone = false;
    // Zero stands for no radius. For ToRandomPositionInOrderRadius the order's own radius takes
    // its place when the order has a centre.
    float _radius = 0;

    // Both Update and the content check ask this, so a mode that learns to use a radius has to be
    // added here once. A radius of 5 with ToCurrentTarget is useless; a radius of 0 is not,
    // whatever the mode.
    bool HasUselessRadius() const
    {
        return _radius > 0 && _mode != BotMovementMode::ToRandomPositionInRadiusFromPlayer &&
               _mode != BotMovementMode::FollowCurrentTarget;
    }

    // Only ToCurrentTargetPosition can be waited for. ToCurrentTarget, close as its name is,
    // can't.
    bool WaitsInVain() const { return _waitForReachingTarget && _mode != BotMovementMode::ToCurrentTargetPosition; }

    void Update(BotContext& context, OperatorState&) const override
    {
        // Called only so that the component exists; its value is left alone. It comes before the
        // movement reference is taken, so nothing is added to the bot while that reference is in
        // use.
        Provide<Server::Component::NavigationTarget>(context);
        // The mismatch is only logged: the mode and the radius are still stored below.
        if (HasUselessRadius())
            DebugLogger::LogError(
                Format("Radius {0} is not 0, when {1} mode doesn't support radius set!", _radius, _mode));

        auto& movement = Provide<Server::Component::BotMovementModeData>(context);
        movement.MovementMode = _mode;
        movement.Radius = _radius;
        movement.RespectConstrains = _respectConstrains && _mode == BotMovementMode::ToCurrentTarget;

        auto& order = context.Blackboard->CurrentOrder;
        // Has to follow the assignments above, because it overrides the radius from content: with
        // _radius 0 and an order radius of 12, the component ends up with 12. For an order without
        // a centre the position stays what it was.
        if (auto* centre = order.FindCentre(*context.EntityManager);
            centre && _mode == BotMovementMode::ToRandomPositionInOrderRadius)
        {
            movement.Position = *centre;
            movement.Radius = order.Radius;
        }
    }

    OperatorFinishResult IsFinished(const BotContext& context, const OperatorState&) const override
    {
        if (!_waitForReachingTarget)
            return Completed;

        // The target is looked up at each check, so one that loses its place while the bot is on
        // his way fails the task.
        auto* goal = FindPlace(context, context.WorldState->CurrentMovementTarget);
        if (!goal)
            return Failed;

        // Completed, not Running: this mode doesn't promise to bring him to the target, and the
        // plan could hang on the wait.
        if (WaitsInVain())
        {
            DebugLogger::LogError(
                Format("WaitForReachingTarget is true, when {0} mode doesn't support waiting!", _mode));
            return Completed;
        }

        // Arrival is tested before the death zone, so a bot already beside a target inside the
        // zone completes. With a reach of 1, a distance of 0.8 completes, while 3 goes on to the
        // zone test, which looks at the target's position and not at the bot's.
        if (glm::distance(*FindPlace(context, context.Bot), *goal) <= _reachDistance)
            return Completed;
        return _abandonTargetIfItInsideDeathZone && context.Blackboard->DeathZone.Contains(*goal) ? Failed : Running;
    }

    static void Describe(TypeBuilder<OperatorChangeMovementMode>& type)
    {
        type.Define<Operator>({
            FIELD(_mode),
            FIELD(_respectConstrains),
            FIELD(_waitForReachingTarget),
            FIELD(_reachDistance),
            FIELD(_abandonTargetIfItInsideDeathZone),
            FIELD(_radius),
        });
    }
};

// For the consumable at the movement target he uses one up: of the same kind if he can, else any.
static void EnsureFreeSlotForConsumable(const BotContext& context)
{
    auto& entities = *context.EntityManager;
    auto* loot = entities.Find<Shared::Component::Loot::LootComponent>(context.WorldState->CurrentMovementTarget);
    // Null when the target is no loot, or is loot of another sort than a consumable; then nothing
    // is used up.
    auto* lying = loot ? dynamic_cast<ConsumableConfig*>(loot->ConfigId.Resource()->ItemConfig) : nullptr;
    if (!lying || Shared::System::LootExchangeSystem::HasFreeSlotForConsumable(entities, context.Bot, *lying))
        return;

    auto& carried = SystemOf<Shared::System::BotConsumablesSystem>(context).GetBotConsumables(context.Bot);
    // The first pass takes only the lying kind, the second takes anything. With A and B carried
    // and B lying, A is skipped and B tried; if that cast can't start, the second pass tries A,
    // then B again. The first cast that starts ends the search, so one call uses at most one.
    for (bool takesAny : {false, true})
        for (auto& own : carried.Consumables)
            if (own.Slot.Count > 0 && (takesAny || own.Slot.ConfigId.Resource() == lying) &&
                SystemOf<CastingSystem>(context).TryStartCasting(context.Bot, own.Ability(), AbilityType::Consumable,
                                                                 std::nullopt, CastingSystem::NoSlot))
                return;
}

struct OperatorEnsureFreeSlotForConsumable final : Operator
{
    void Update(BotContext& context, OperatorState&) const override { EnsureFreeSlotForConsumable(context); }

    static void Describe(TypeBuilder<OperatorEnsureFreeSlotForConsumable>& type) { type.Define<Operator>({}); }
};

struct OperatorPickupItem final : Operator
{
    void Update(BotContext& context, OperatorState&) const override
    {
        using namespace Events::Impl::Server;
        // The request names the loot by its identity. A target without one ends the step here,
        // before a consumable is spent for nothing.
        auto* identity = context.EntityManager->Find<Identity>(context.WorldState->CurrentMovementTarget);
        if (!identity)
            return;

        const Events::Payload::LootExchangeEvent request{
            .LootIdentity = identity->Value, .Actor = context.Bot, .IsForceApply = true, .IsManualChoice = false};
        // Goes before the event, so that the attempt to free a slot is made first. It may start no
        // cast, and the request is sent regardless.
        EnsureFreeSlotForConsumable(context);
        EventComponentSystem::CreateEvent(*context.EntityManager, request, EventClientImportance::NotImportant);
    }

    static void Describe(TypeBuilder<OperatorPickupItem>& type) { type.Define<Operator>({}); }
};

struct OperatorExitAstralWorld final : Operator
{
    void Update(BotContext& context, OperatorState&) const override
    {
        // Holds no wait of its own; waiting by the clock is the work of
        // OperatorWaitAstralWorldTimer.
        Shared::System::AstralWorldSystem::StartExitingAstralWorld(*context.EntityManager, context.Bot);
    }

    static void Describe(TypeBuilder<OperatorExitAstralWorld>& type) { type.Define<Operator>({}); }
};

struct OperatorWaitAstralWorldTimer final : Operator
{
    // The moment is worked out once and kept in the state, not in the operator, whose methods are
    // const and which therefore remembers nothing about a bot.
    OperatorState Start(BotContext& context) const override { return {TimeOfAstralExit(context)}; }

    OperatorFinishResult IsFinished(const BotContext&, const OperatorState& end) const override
    {
        // Compares with a moment, not a duration: for an end of 115 it runs at 114.9 and completes
        // at 115.
        return Lib::Engine::Clock::Now() >= end.Seconds ? Completed : Running;
    }

    static void Describe(TypeBuilder<OperatorWaitAstralWorldTimer>& type) { type.Define<Operator>({}); }
};

// Again and again, for as long as the rules let him.
struct OperatorUseAbility final : Operator
{
    AB<AbilityConfig> _ability;
    AbilityType _type{};
    AB<EffectConfig> _effect;

    void Update(BotContext& context, OperatorState&) const override
    {
        // A bot in the middle of any cast is left alone; otherwise each update would try to start
        // another over it.
        if (!context.EntityManager->Has<Casting::CastingComponent>(context.Bot))
            SystemOf<CastingSystem>(context).TryStartCasting(context.Bot, _ability.Config(), _type, std::nullopt,
                                                             CastingSystem::NoSlot);
    }

    OperatorFinishResult IsFinished(const BotContext& context, const OperatorState&) const override
    {
        // Concentration on the effect counts as use too, so the task can outlast the cast, and
        // Update may then cast again. A cast that was refused gives Completed, not Failed.
        return IsUsing(context, _ability, _effect) ? Running : Completed;
    }

    static void Describe(TypeBuilder<OperatorUseAbility>& type)
    {
        type.Define<Operator>({FIELD(_ability), FIELD(_type), FIELD(_effect)});
    }
};

// Applies the tests that the operator logs at run time to the tasks in content, so a bad
// combination is reported with its task and field without a bot having to run it.
static void CheckMovementModes(Lib::Engine::ContentInspection& content)
{
    content.ForEach<BotPrimitiveTask>([&](BotPrimitiveTask& task) {
        // Null for a task with another operator or with none, and both tests then pass it over.
        auto* move = dynamic_cast<OperatorChangeMovementMode*>(task.Operator.get());
        // The path in the report spells out the field's name, so renaming the field means changing
        // the string too. The two tests are independent, and one task can be reported twice.
        if (move && move->HasUselessRadius())
            content.Report(task, "_operator._radius", Format("no radius for {0}", move->_mode),
                           Format("{0}", move->_radius));
        if (move && move->WaitsInVain())
            content.Report(task, "_operator._waitForReachingTarget", Format("no waiting for {0}", move->_mode), "true");
    });
}

// Content finds these types by name, so a new effect or operator has to be added here before a
// task can use it.
void RegisterBotOperators(Lib::Engine::TypeTable& types)
{
    Lib::Engine::ContentChecks::Add("bots' movement modes", &CheckMovementModes);

    types.Add<EffectSetTarget>();
    types.Add<OperatorChangeAbilityMode>();
    types.Add<OperatorChangeMovementMode>();
    types.Add<OperatorEnsureFreeSlotForConsumable>();
    types.Add<OperatorExitAstralWorld>();
    types.Add<OperatorPickupItem>();
    types.Add<OperatorUseAbility>();
    types.Add<OperatorWaitAstralWorldTimer>();
}

}
