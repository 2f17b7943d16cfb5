#include "bots/planner/planner.h"

#include "bots/planner/planner_context.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

#include <sstream>

namespace Mechanic::Battle::Impl::Server::Bots
{

namespace
{

// The world is one door.
struct Context : APlannerContext<bool>
{
    std::string Trace;
};

struct IsDoor final : ACondition<Context>
{
    explicit IsDoor(bool isOpen) : IsOpen(isOpen) {}
    bool IsTrue(const Context& context) const override { return *context.WorldState == IsOpen; }
    bool IsOpen;
};

struct Opens final : IEffect<Context>
{
    void ApplyEffects(Context& context) const override { *context.WorldState = true; }
};

// ends after so many ticks
struct Work final : IOperator<Context>
{
    Work(char name, int ticks, OperatorFinishResult end) : Name(name), Ticks(ticks), End(end) {}

    void Update(Context& context, OperatorState& state) const override { context.Trace += Name, ++state.Seconds; }

    OperatorFinishResult IsFinished(const Context&, const OperatorState& state) const override
    {
        return state.Seconds < Ticks ? OperatorFinishResult::Running : End;
    }

    char Name;
    int Ticks;
    OperatorFinishResult End;
};

// Capitals are compound tasks, as "R: oC | a": two methods. Of the primitive ones, o opens the door, s needs it shut,
// w takes two ticks, l takes three and needs it shut, and f opens it and fails.
class Domain
{
public:
    explicit Domain(const std::string& text)
    {
        for (char name : std::string_view("aoswlf"))
        {
            auto& task = _primitives[name];
            task.Operator =
                std::make_unique<Work>(name,
                                       name == 'w'   ? 2
                                       : name == 'l' ? 3
                                                     : 1,
                                       name == 'f' ? OperatorFinishResult::Failed : OperatorFinishResult::Completed);
            if (name == 'o' || name == 'f')
                task.Effect = std::make_unique<Opens>();
            if (name == 's' || name == 'l')
                task.Preconditions.push_back(std::make_unique<IsDoor>(false));
        }

        std::istringstream words(text);
        ACompoundTask<Context>* compound = nullptr;
        for (std::string word; words >> word;)
            if (word.ends_with(':'))
                compound = &_compounds[word[0]];
            else if (word != "|")
            {
                auto& subtasks = compound->Methods.emplace_back().SubTasks;
                for (char name : word)
                    subtasks.push_back(std::isupper(name) ? static_cast<ITask<Context>*>(&_compounds[name])
                                                          : &_primitives[name]);
            }
    }

    Plan<Context> MakePlan()
    {
        World.WorldState = &IsDoorOpen;
        auto plan = _planner.GeneratePlan(World, _compounds['R']);
        World.WorldState = &IsDoorOpen;
        return plan;
    }

    bool IsDoorOpen = false;
    Context World;

private:
    std::map<char, APrimitiveTask<Context>> _primitives;
    std::map<char, ACompoundTask<Context>> _compounds;
    Planner<Context> _planner;
};

}

TEST(Planner, FindsAndRunsTheFirstPlanThatHolds)
{
    struct
    {
        const char *Tasks, *Record, *Ticks;
        bool EndsOpen, Fails;
    } cases[] = {
        {"R: oa", "0", "oa|", true, false},
        {"R: oC | sa  C: s", "1", "sa|", false, false},        // going back undoes effects
        {"R: CD  C: o | a  D: s", "010", "as|", false, false}, // to the latest choice first
        {"R: aR | w", "01", "aw|w|", false, false},            // itself again goes on after its method
        {"R: os", "", "", false, false},                       // nothing holds
        {"R: wfa", "0", "w|wf|", true, true},                  // a failed operator has its effect
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Tasks);
        Domain domain(c.Tasks);
        auto plan = domain.MakePlan();
        EXPECT_FALSE(domain.IsDoorOpen);

        std::string record;
        for (auto method : plan.Record())
            record += std::to_string(method);
        EXPECT_EQ(record, c.Record);

        for (Runner<Context> runner; !plan.Finished(); domain.World.Trace += '|')
            runner.RunPlan(domain.World, plan);
        EXPECT_EQ(domain.World.Trace, c.Ticks);
        EXPECT_EQ(domain.IsDoorOpen, c.EndsOpen);
        EXPECT_EQ(plan.Failed, c.Fails);
    }
}

TEST(Planner, FailsAPlanWhoseConditionBreaksAndBeginsANewOneAfresh)
{
    Domain domain("R: l");
    Runner<Context> runner;
    auto plan = domain.MakePlan();
    runner.RunPlan(domain.World, plan);
    runner.RunPlan(domain.World, plan);

    plan = domain.MakePlan();
    runner.RunPlan(domain.World, plan);
    EXPECT_FALSE(plan.Finished());

    domain.IsDoorOpen = true;
    runner.RunPlan(domain.World, plan);
    EXPECT_TRUE(plan.Failed);
    EXPECT_EQ(domain.World.Trace, "lll");
}

TEST(Planner, PrefersAPlanThatIsNowhereLater)
{
    struct
    {
        const char *New, *Old;
        bool IsBetter;
    } cases[] = {
        {"R: a", "R: os | a", true},
        {"R: os | a", "R: a", false},
        {"R: a", "R: a", false},
        {"R: C  C: a", "R: a", true},
        {"R: C  C: os | a", "R: os | C  C: a", false}, // an earlier method at the root doesn't make up for it
    };
    for (auto& c : cases)
        EXPECT_EQ(Domain(c.New).MakePlan().IsBetterThan(Domain(c.Old).MakePlan()), c.IsBetter)
            << c.New << " / " << c.Old;
}

TEST(Planner, GivesUpTasksThatNameEachOther)
{
    RecordedLog log;
    EXPECT_TRUE(Domain("R: aC  C: aR").MakePlan().Finished());
    EXPECT_EQ(log.Lines().size(), 1u);
}

}
