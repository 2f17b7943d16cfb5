#pragma once

#include "bots/goals/normalized_utility.h"
#include "bots/planner/planner.h"
#include "bots/planner/planner_context.h"
#include "bots/squads/bot_order.h"
#include "config/bots/bot_commander_preset.h"

#include <span>

// What a commander may want of a part of his team, and what is kept while he wants it.
namespace Mechanic::Battle::Impl::Server::Bots
{

struct BotTeam;
class BotSquadGoal;

struct BotCommanderContext
{
    ECS::EntityManager* EntityManager = nullptr;
    const BotTeam* Team = nullptr;

    // the living bots that no more urgent goal has taken
    std::vector<Entity> NotAssignedToGoalBots{};

    // where the leader has stood, and since when
    Vector2 LeaderPosition{0, 0};
    double LeaderStartedStayingInTheSamePositionTime = 0;
};

class IBotSquadConsideration
{
public:
    virtual ~IBotSquadConsideration() = default;
    virtual NormalizedUtility GetUtility(BotCommanderContext& context) const = 0;

    static void Describe(TypeBuilder<IBotSquadConsideration>& type);
};

// Adds bots to a goal's squad, or takes some out.
class IBotSquadFilter
{
public:
    virtual ~IBotSquadFilter() = default;
    virtual void FilterBots(float priority, const BotCommanderContext& context,
                            std::vector<Entity>& filteredBots) const = 0;

    static void Describe(TypeBuilder<IBotSquadFilter>& type);
};

class BotSquad
{
public:
    bool MembersChanged = false;

    std::span<const Entity> Members() const { return _members; }

    // The same bots in another order are no change.
    void ChangeSquadMembersIfNeeded(std::span<const Entity> bots);
    void ClearSquad() { ChangeSquadMembersIfNeeded({}); }

private:
    std::vector<Entity> _members;
};

struct BotSquadWorldState
{
    // whom the next order is for
    std::vector<Entity> CurrentOrdersTargets;
};

// Effects write orders and target here, also while a plan is only being made.
class BotSquadGoalContext final : public APlannerContext<BotSquadWorldState>
{
public:
    BotSquadGoalContext(ECS::EntityManager& entities, const BotSquadGoal& goal, const BotTeam& team);
    BotSquadGoalContext(const BotSquadGoalContext&) = delete;

    const BotSquadGoal& Goal;
    const BotTeam& Team;
    float Priority = 0;
    BotSquad AssignedSquad;
    Entity ContextTarget = Entity::Null;
    Bots::Plan<BotSquadGoalContext> Plan;

    BotOrder GetOrder(Entity bot) const;
    void SetOrder(Entity bot, const BotOrder& order);

    // A plan that runs gives way only to a better one, or when its squad has changed.
    void UpdatePlan(Planner<BotSquadGoalContext>& planner);
    void RunPlan() { _planRunner.RunPlan(*this, Plan); }
    void Stop();

private:
    void AssignPlan(const Bots::Plan<BotSquadGoalContext>& plan);

    BotSquadWorldState _worldState;
    Runner<BotSquadGoalContext> _planRunner;
    std::vector<std::pair<Entity, BotOrder>> _botToCurrentOrder;
};

class BotSquadCompoundTask final : public ACompoundTask<BotSquadGoalContext>
{
public:
    static void Describe(TypeBuilder<BotSquadCompoundTask>& type);
};

class BotSquadPrimitiveTask final : public APrimitiveTask<BotSquadGoalContext>
{
public:
    static void Describe(TypeBuilder<BotSquadPrimitiveTask>& type);
};

class BotSquadGoal final : public Shared::Configs::ABotSquadGoal
{
public:
    std::unique_ptr<IBotSquadConsideration> Consideration;
    std::vector<std::unique_ptr<IBotSquadFilter>> BotsFilters;
    BotSquadCompoundTask* Task = nullptr;

    static void Describe(TypeBuilder<BotSquadGoal>& type);
};

// the first; Entity::Null when all stand
Entity FindKnockedTeammate(const ECS::EntityManager& entities, const BotTeam& team);

// The kinds of each that content may name.
void RegisterSquadChoices(Lib::Engine::TypeTable& types);
void RegisterSquadSteps(Lib::Engine::TypeTable& types);

}
