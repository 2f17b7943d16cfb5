// How urgent a squad goal is, and who is to follow it.

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/space/transform_component.h"
#include "bots/perception/bot_team.h"
#include "bots/squads/bot_squad_goal.h"
#include "core/struct/ranges.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Server::Bots
{

// The same urgency at all times, 1 unless content sets another.
struct BotSquadConstConsideration final : IBotSquadConsideration
{
    float _utility = 1;

    NormalizedUtility GetUtility(BotCommanderContext&) const override { return NormalizedUtility(_utility); }

    static void Describe(TypeBuilder<BotSquadConstConsideration>& type)
    {
        type.Define<IBotSquadConsideration>({FIELD(_utility)});
    }
};

// Multiplies the urgencies of its parts, so a part that gives 0 switches the whole goal off. With
// no parts the result stays at the starting 1.
struct BotSquadMultiplyConsideration final : IBotSquadConsideration
{
    std::vector<std::unique_ptr<IBotSquadConsideration>> Considerations;

    // also after a 0, since some keep watch
    NormalizedUtility GetUtility(BotCommanderContext& context) const override
    {
        NormalizedUtility product(1);
        // The loop must not stop at a 0. LeaderIsntAfkConsideration notes the leader's position
        // and time in the context while it is asked, and these would go stale if it were skipped.
        for (auto& factor : Considerations)
            product = product * factor->GetUtility(context);
        return product;
    }

    static void Describe(TypeBuilder<BotSquadMultiplyConsideration>& type)
    {
        type.Define<IBotSquadConsideration>({FIELD(Considerations)});
    }
};

// Turns an urgency round: a part that gives 1 while a teammate is knocked gives 0 here, and 1 when
// all stand. It needs its part to be set, which IsWhole checks.
struct BotSquadOneMinusConsideration final : IBotSquadConsideration
{
    std::unique_ptr<IBotSquadConsideration> _consideration;

    NormalizedUtility GetUtility(BotCommanderContext& context) const override
    {
        return NormalizedUtility(1) - _consideration->GetUtility(context);
    }

    static void Describe(TypeBuilder<BotSquadOneMinusConsideration>& type)
    {
        type.Define<IBotSquadConsideration>({FIELD(_consideration)});
    }
};

// All or nothing: 1 while any player of the team is knocked down, else 0. As a factor in a product
// it works as a switch.
struct TeammateKnockedConsideration final : IBotSquadConsideration
{
    NormalizedUtility GetUtility(BotCommanderContext& context) const override
    {
        return NormalizedUtility(FindKnockedTeammate(*context.EntityManager, *context.Team) == Entity::Null ? 0 : 1);
    }

    static void Describe(TypeBuilder<TeammateKnockedConsideration>& type) { type.Define<IBotSquadConsideration>({}); }
};

// Gives 1 while the leader acts or moves about, and 0 once he has done neither for too long or has
// no position. Asking has a side effect: it moves on the watch over his position that the
// commander's context keeps between calls.
struct LeaderIsntAfkConsideration final : IBotSquadConsideration
{
    float _stayingInTheSamePlaceTooLongTime = 5;
    // Measured from the remembered spot, not from the last call, so slow steps add up. With 1,
    // steps of 0.4 in one direction count as a move at the third, when he is 1.2 away.
    float _samePlaceDistance = 1;
    float _notUsingAbilitiesTooLongTime = 5;

    NormalizedUtility GetUtility(BotCommanderContext& context) const override
    {
        return NormalizedUtility(IsLeaderBusy(context) ? 1 : 0);
    }

    static void Describe(TypeBuilder<LeaderIsntAfkConsideration>& type)
    {
        type.Define<IBotSquadConsideration>({
            FIELD(_stayingInTheSamePlaceTooLongTime),
            FIELD(_samePlaceDistance),
            FIELD(_notUsingAbilitiesTooLongTime),
        });
    }

private:
    bool IsLeaderBusy(BotCommanderContext& context) const
    {
        auto& entities = *context.EntityManager;
        auto* place = entities.Find<Shared::Component::Space::TransformComponent>(context.Team->Leader);
        if (!place)
            return false;

        double now = Lib::Engine::Clock::Now();
        auto* cast = entities.Find<Execution::LastExecutedAbility>(context.Team->Leader);
        // A recent cast settles it before the position is looked at, so the remembered spot and
        // time stay as they are. Say he has stood still since second 10 and casts at 20: he is
        // busy until just before 25, and then idle at once, since he has stood for 15 seconds.
        if (cast && now - cast->ExecutionTime < _notUsingAbilitiesTooLongTime)
            return true;

        if (glm::distance(place->Position, context.LeaderPosition) > _samePlaceDistance)
        {
            // Spot and time change together, so the time always belongs to the spot. A leader who
            // has just moved gets a difference of 0 below and counts as busy.
            context.LeaderPosition = place->Position;
            context.LeaderStartedStayingInTheSamePositionTime = now;
        }
        // Exactly 5 seconds on one spot still count as busy, while a cast exactly 5 seconds old no
        // longer does.
        return now - context.LeaderStartedStayingInTheSamePositionTime <= _stayingInTheSamePlaceTooLongTime;
    }
};

static void AddFreeBots(std::int32_t count, const BotCommanderContext& context, std::vector<Entity>& bots)
{
    auto& free = context.NotAssignedToGoalBots;
    // Takes bots from the front of the free list, as many as there are: a count of 5 with 3 free
    // adds 3, and a negative count adds none. The clamp keeps the end iterator within the list.
    // The free list itself stays as it is.
    bots.insert(bots.end(), free.begin(), free.begin() + std::clamp<std::ptrdiff_t>(count, 0, std::ssize(free)));
}

struct BotSquadFilterConstCount final : IBotSquadFilter
{
    std::int32_t _count = 0;

    void FilterBots(float, const BotCommanderContext& context, std::vector<Entity>& filteredBots) const override
    {
        AddFreeBots(_count, context, filteredBots);
    }

    static void Describe(TypeBuilder<BotSquadFilterConstCount>& type) { type.Define<IBotSquadFilter>({FIELD(_count)}); }
};

// Lets the number of bots depend on how urgent the goal is.
struct BotSquadFilterByPriority final : IBotSquadFilter
{
    struct PriorityBracket
    {
        Lib::Struct::FloatRange PriorityRange;
        std::int32_t BotsCount = 0;

        static void Describe(TypeBuilder<PriorityBracket>& type)
        {
            type.Define({FIELD(PriorityRange), FIELD(BotsCount)});
        }
    };

    std::vector<PriorityBracket> Brackets;

    void FilterBots(float priority, const BotCommanderContext& context,
                    std::vector<Entity>& filteredBots) const override
    {
        // The first bracket that holds the priority decides, so order matters where ranges
        // overlap. With 0 to 0.5 for one bot and 0.5 to 1 for three, a priority of 0.8 adds up to
        // three. A priority outside every bracket adds nobody.
        for (auto& bracket : Brackets)
            if (bracket.PriorityRange.IsInsideRange(priority))
                return AddFreeBots(bracket.BotsCount, context, filteredBots);
    }

    static void Describe(TypeBuilder<BotSquadFilterByPriority>& type)
    {
        type.Define<IBotSquadFilter>({FIELD(Brackets)});
    }
};

struct BotSquadFilerOnlyFollowers final : IBotSquadFilter
{
    void FilterBots(float, const BotCommanderContext& context, std::vector<Entity>& filteredBots) const override
    {
        // Works on what is in the list by now and adds nobody, so a leader whom a later filter
        // adds would stay.
        std::erase(filteredBots, context.Team->Leader);
    }

    static void Describe(TypeBuilder<BotSquadFilerOnlyFollowers>& type) { type.Define<IBotSquadFilter>({}); }
};

// Goes down through products and complements, since their GetUtility calls the parts without a
// test for null. The other kinds have no parts, so it is enough that they are there. A null
// pointer fails both casts and ends at the last line as false.
static bool IsWhole(const std::unique_ptr<IBotSquadConsideration>& consideration)
{
    if (auto* product = dynamic_cast<const BotSquadMultiplyConsideration*>(consideration.get()))
        return std::ranges::all_of(product->Considerations, &IsWhole);
    if (auto* rest = dynamic_cast<const BotSquadOneMinusConsideration*>(consideration.get()))
        return IsWhole(rest->_consideration);
    return consideration != nullptr;
}

static void CheckSquadGoals(Lib::Engine::ContentInspection& content)
{
    content.ForEach<BotSquadGoal>([&](BotSquadGoal& goal) {
        if (!IsWhole(goal.Consideration))
            content.Report(goal, "Consideration", "a consideration", "none");
        // logical_not is true for an empty pointer, so this finds a filter slot that was left
        // blank. An empty list of filters is accepted.
        if (std::ranges::any_of(goal.BotsFilters, std::logical_not()))
            content.Report(goal, "BotsFilters", "a filter", "none");
        if (!goal.Task)
            content.Report(goal, "Task", "a root task", "none");
    });
    content.ForEach<Shared::Configs::BotCommanderPreset>([&](Shared::Configs::BotCommanderPreset& preset) {
        if (std::ranges::count(preset.Goals, nullptr) > 0)
            content.Report(preset, "Goals", "a goal", "none");
    });
}

// A new consideration or filter has to be added here too before content can name it.
void RegisterSquadChoices(Lib::Engine::TypeTable& types)
{
    Lib::Engine::ContentChecks::Add("squads' goals", &CheckSquadGoals);

    types.Add<IBotSquadConsideration>();
    types.Add<BotSquadConstConsideration>();
    types.Add<BotSquadMultiplyConsideration>();
    types.Add<BotSquadOneMinusConsideration>();
    types.Add<TeammateKnockedConsideration>();
    types.Add<LeaderIsntAfkConsideration>();

    types.Add<IBotSquadFilter>();
    types.Add<BotSquadFilterConstCount>();
    types.Add<BotSquadFilterByPriority>();
    types.Add<BotSquadFilerOnlyFollowers>();
}

}
