// What a squad's tasks are made of. They move nobody: they write orders, which the bots' own goals follow.

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/space/transform_component.h"
#include "bots/perception/bot_team.h"
#include "bots/squads/bot_squad_goal.h"
#include "config/battle_rules/team_config.h"
#include "config/battle_rules/teammate_knock_down_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

using Lib::Engine::Format;
using Lib::Engine::Logging::DebugLogger;
using Shared::Component::Stats::TagKnockedDown;
using Context = BotSquadGoalContext;

// Goes through the players in the team's order. The consideration, the condition and the effect
// all ask here, so they agree on who counts as knocked and whom to help first.
Entity FindKnockedTeammate(const ECS::EntityManager& entities, const BotTeam& team)
{
    auto mate = std::ranges::find_if(team.Players, [&](Entity player) { return entities.Has<TagKnockedDown>(player); });
    return mate == team.Players.end() ? Entity::Null : *mate;
}

// The first member who stands in the circle of his order, or in one of another radius.
static Entity FindMemberInOrderRadius(const Context& context, bool overrideRadius, float radius)
{
    for (auto member : context.AssignedSquad.Members())
    {
        // This is a copy, so the other radius holds for this test only and the order that was
        // given keeps its own. A member without an order gets one of type None, which has no
        // centre: he is never inside, whatever the radius.
        auto order = context.GetOrder(member);
        order.Radius = overrideRadius ? radius : order.Radius;
        auto* place = context.EntityManager->Find<Shared::Component::Space::TransformComponent>(member);
        if (place && order.IsInside(*context.EntityManager, place->Position))
            return member;
    }
    return Entity::Null;
}

// True as soon as one member has reached the circle of his own order. It sees only orders that
// have been set in this context, so a raise order must have been given before.
struct ConditionAnyBotInsideOrderRadius final : ACondition<Context>
{
    bool _overrideRadius = false;
    float _radius = 0;

    bool IsTrue(const Context& context) const override
    {
        return FindMemberInOrderRadius(context, _overrideRadius, _radius) != Entity::Null;
    }

    static void Describe(TypeBuilder<ConditionAnyBotInsideOrderRadius>& type)
    {
        type.Define<ACondition<Context>>({FIELD(_overrideRadius), FIELD(_radius)});
    }
};

struct ConditionNumberOfAssignedBots final : ACondition<Context>
{
    std::int32_t _number = 0;

    bool IsTrue(const Context& context) const override
    {
        // An exact match, not a minimum: with 2, a squad of three is false.
        return std::ssize(context.AssignedSquad.Members()) == _number;
    }

    static void Describe(TypeBuilder<ConditionNumberOfAssignedBots>& type)
    {
        type.Define<ACondition<Context>>({FIELD(_number)});
    }
};

struct ConditionTeammateKnocked final : ACondition<Context>
{
    bool IsTrue(const Context& context) const override
    {
        return FindKnockedTeammate(*context.EntityManager, context.Team) != Entity::Null;
    }

    static void Describe(TypeBuilder<ConditionTeammateKnocked>& type) { type.Define<ACondition<Context>>({}); }
};

// Chooses whom the following orders are for.
struct EffectSetBotOrdersTargets final : IEffect<Context>
{
    enum class BotType : std::int32_t
    {
        FirstBot = 0,
        SecondBot = 10,
        ThirdBot = 20,
        AllBots = 30,
        // these two can't be assigned
        AllFollowers = 40,
        Leader = 50,
        FirstInOrderRadius = 60,
        Other = 70,
    };

    // FirstBot unless content sets another. The two radius fields below matter only for
    // FirstInOrderRadius.
    BotType _botType{};
    bool _overrideRadius = false;
    float _radius = 0;

    // Replaces the list of receivers, which the order effects then go through. When nobody can be
    // chosen the error is logged and the former receivers stay.
    void ApplyEffects(Context& context) const override
    {
        auto members = context.AssignedSquad.Members();
        auto& targets = context.WorldState->CurrentOrdersTargets;
        // Must come before the list is overwritten, since Other looks for a member who is not in
        // it yet.
        auto chosen = Choose(context);
        // Three outcomes are told apart: no value is a type the switch doesn't know, Entity::Null
        // is a known type that the squad can't fill, and the rest is a real member.
        if (!chosen)
            DebugLogger::LogError("EffectSetBotOrdersTargets", Format("Incorrect BotType {0} in effect.", _botType));
        else if (*chosen == Entity::Null)
            DebugLogger::LogError(Format("Can't assign required BotType {0}", _botType));
        else if (_botType == BotType::AllBots)
            targets.assign(members.begin(), members.end());
        else
            targets.assign(1, *chosen);
    }

    static void Describe(TypeBuilder<EffectSetBotOrdersTargets>& type)
    {
        type.Define<IEffect<Context>>({FIELD(_botType), FIELD(_overrideRadius), FIELD(_radius)});
    }

private:
    // Entity::Null when the squad has no such member; none for an unknown type
    std::optional<Entity> Choose(const Context& context) const
    {
        auto members = context.AssignedSquad.Members();
        // A place past the end gives Entity::Null, so ThirdBot in a squad of two is logged as a
        // failed choice and nothing is read outside the span.
        auto memberAt = [&](std::size_t index) { return index < members.size() ? members[index] : Entity::Null; };
        auto& targets = context.WorldState->CurrentOrdersTargets;
        switch (_botType)
        {
        case BotType::FirstBot:
        // For AllBots the first member only proves that the squad isn't empty. ApplyEffects then
        // takes the whole list instead of him.
        case BotType::AllBots:
            return memberAt(0);
        case BotType::SecondBot:
            return memberAt(1);
        case BotType::ThirdBot:
            return memberAt(2);
        case BotType::FirstInOrderRadius:
            return FindMemberInOrderRadius(context, _overrideRadius, _radius);
        case BotType::Other:
            // Other means other than the present receivers, so an earlier effect must have chosen
            // some. With members A, B and C and receiver A it gives B; with receivers A and B it
            // gives C. A lone member, or an empty list of receivers, gives nobody.
            for (auto member : members)
                if (members.size() > 1 && !targets.empty() && std::ranges::count(targets, member) == 0)
                    return member;
            return Entity::Null;
        // Known types, so they get the message about a failed choice and not the one about an
        // unknown type. CheckOrdersTargets reports them in content.
        case BotType::AllFollowers:
        case BotType::Leader:
            return Entity::Null;
        }
        // Reached only with a number that is none of the enum's values.
        return {};
    }
};

void Describe(Lib::Engine::EnumBuilder<EffectSetBotOrdersTargets::BotType>& values)
{
    values.Define({VALUE(FirstBot), VALUE(SecondBot), VALUE(ThirdBot), VALUE(AllBots), VALUE(AllFollowers),
                   VALUE(Leader), VALUE(FirstInOrderRadius), VALUE(Other)});
}

// Sets the entity that the later steps share: EffectRaiseTeammateOrder copies it into orders and
// OperatorWaitForContextTargetRaise watches it. It therefore has to come before both.
struct EffectSetContextTarget final : IEffect<Context>
{
    enum class ContextTargetType : std::int32_t
    {
        Leader = 0,
        AnyKnockedTeammate = 10,
    };

    ContextTargetType _contextTarget{};

    // If nobody is knocked, the former target stays and nothing is logged. AssignPlan sets it to
    // Entity::Null whenever a plan is adopted.
    void ApplyEffects(Context& context) const override
    {
        if (_contextTarget == ContextTargetType::Leader)
            context.ContextTarget = context.Team.Leader;
        else if (_contextTarget != ContextTargetType::AnyKnockedTeammate)
            DebugLogger::LogError("EffectSetContextTarget",
                                  Format("Incorrect context target type {0}.", _contextTarget));
        else if (auto mate = FindKnockedTeammate(*context.EntityManager, context.Team); mate != Entity::Null)
            context.ContextTarget = mate;
    }

    static void Describe(TypeBuilder<EffectSetContextTarget>& type)
    {
        type.Define<IEffect<Context>>({FIELD(_contextTarget)});
    }
};

void Describe(Lib::Engine::EnumBuilder<EffectSetContextTarget::ContextTargetType>& values)
{
    values.Define({VALUE(Leader), VALUE(AnyKnockedTeammate)});
}

// Reaches the bots that EffectSetBotOrdersTargets chose before; with an empty list it does
// nothing. A bot's earlier order is replaced.
struct EffectMoveAlongLeaderOrder final : IEffect<Context>
{
    void ApplyEffects(Context& context) const override
    {
        for (auto bot : context.WorldState->CurrentOrdersTargets)
            context.SetOrder(bot, BotOrder::MoveAlongLeaderOrder());
    }

    static void Describe(TypeBuilder<EffectMoveAlongLeaderOrder>& type) { type.Define<IEffect<Context>>({}); }
};

// Sends the chosen bots to the context's target. Each order keeps the target and radius of this
// moment, so a later change of ContextTarget doesn't redirect it.
struct EffectRaiseTeammateOrder final : IEffect<Context>
{
    bool _overrideRadius = false;
    float _radius = 0;

    void ApplyEffects(Context& context) const override
    {
        // so that he stands well inside
        constexpr float Margin = 0.5f;
        auto& teams = *Shared::Configs::GameConfigProvider::Instance().GetGameConfig().TeamConfig;
        // The margin is taken only from the configured radius: a RaiseRadius of 3 gives a circle
        // of 2.5. A radius from content is used as it stands.
        float radius = _overrideRadius ? _radius : teams.TeammateKnockDownConfig()->RaiseRadius - Margin;
        for (auto bot : context.WorldState->CurrentOrdersTargets)
            context.SetOrder(bot, BotOrder::RaiseTeammateOrder(context.ContextTarget, radius));
    }

    static void Describe(TypeBuilder<EffectRaiseTeammateOrder>& type)
    {
        type.Define<IEffect<Context>>({FIELD(_overrideRadius), FIELD(_radius)});
    }
};

// Holds the plan while the target is knocked down. It watches the tag alone, so Completed says
// that the tag is gone, not why, and it has no outcome for failure.
struct OperatorWaitForContextTargetRaise final : IOperator<Context>
{
    OperatorFinishResult IsFinished(const Context& context, const OperatorState&) const override
    {
        return context.EntityManager->Has<TagKnockedDown>(context.ContextTarget) ? OperatorFinishResult::Running
                                                                                 : OperatorFinishResult::Completed;
    }

    static void Describe(TypeBuilder<OperatorWaitForContextTargetRaise>& type) { type.Define<IOperator<Context>>({}); }
};

static void CheckOrdersTargets(Lib::Engine::ContentInspection& content)
{
    using enum EffectSetBotOrdersTargets::BotType;
    content.ForEach<BotSquadPrimitiveTask>([&](BotSquadPrimitiveTask& task) {
        // Null for a task with no effect or with one of another kind, and both pass the check.
        auto* choice = dynamic_cast<EffectSetBotOrdersTargets*>(task.Effect.get());
        if (choice && (choice->_botType == AllFollowers || choice->_botType == Leader))
            content.Report(task, "_effect._botType", "members of the squad", Format("{0}", choice->_botType));
    });
}

// Each condition, effect and operator above has its line here. A new one needs its own, and an
// enum that one of its fields uses has to be registered as well.
void RegisterSquadSteps(Lib::Engine::TypeTable& types)
{
    Lib::Engine::ContentChecks::Add("receivers of orders", &CheckOrdersTargets);

    types.Add<ConditionAnyBotInsideOrderRadius>();
    types.Add<ConditionNumberOfAssignedBots>();
    types.Add<ConditionTeammateKnocked>();
    types.Add<EffectSetBotOrdersTargets::BotType>(); // described only behind its class
    types.Add<EffectSetBotOrdersTargets>();
    types.Add<EffectSetContextTarget::ContextTargetType>();
    types.Add<EffectSetContextTarget>();
    types.Add<EffectMoveAlongLeaderOrder>();
    types.Add<EffectRaiseTeammateOrder>();
    types.Add<OperatorWaitForContextTargetRaise>();
}

}
