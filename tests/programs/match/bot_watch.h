#pragma once

#include "tests/programs/match/story.h"
#include "tests/programs/match/tally.h"

#include <optional>
#include <set>
#include <vector>

namespace Mechanic::Battle::Staged
{

// Counts for the yardsticks what the bots of one match do. What should never happen it also prints.
class BotWatch
{
public:
    BotWatch(Match& match, const Story& story, Tally& tally);

    // after the story has observed the tick
    void Observe();
    // of a match that has ended
    void Finish();

private:
    struct Watched
    {
        Entity Bot;
        int StartGrades = 0;
        bool HasExited = false;

        // he has been within a unit of it since then
        Vector2 Spot{};
        double SpotSince = 0;

        Entity Victim = Entity::Null;
        int VictimsHealth = 0;
        double UnhurtSince = 0;

        double SpanStart = 0;
        const Impl::Server::Bots::BotGoal* Goal = nullptr;
        int GoalChanges = 0;
        int PickUps = 0;

        enum class WoundState
        {
            None,
            Fresh,
            Counted
        };
        WoundState Wound = WoundState::None;
        int HealthWhenWounded = 0;
        std::optional<double> RaisableSince{};
        bool IsRaiseCounted = false;
    };

    Vector2 PlaceOf(Entity entity) const;
    int GradesOf(Entity bot) const;
    void Meet(Entity bot);
    void Complain(const char* yardstick, const Watched& watched, const std::string& detail);

    void WatchAstralExit(Watched& watched);
    void WatchWalk(Watched& watched);
    void WatchAttack(Watched& watched);
    void WatchGoals(Watched& watched);
    void WatchWound(Watched& watched);
    void WatchRaise(Watched& watched);
    void WatchFollowing(const Watched& watched);
    void CountPickUps();
    void CountClasses();

    Match& _match;
    const Story& _story;
    Tally& _tally;
    ECS::World& _world;
    ECS::EntityManager& _entities;

    double _now = 0;
    std::size_t _metCount = 0;
    bool _hasJudgedItems = false;
    std::vector<Watched> _bots;
    std::set<Entity> _countedPickUps;
    std::set<const Lib::Engine::Asset*> _used;
};

}
