/*
 * Follows the bots of one match tick by tick and turns their conduct into entries of the tally.
 * Observe first meets the fighters that the story has newly listed, then counts pick-ups, and then
 * passes each bot's Watched record through the separate checks, which compare the present with
 * what they stored there on earlier ticks. Dead or downed bots get only the checks for wounds and
 * raising. Finish runs once after the last Observe, whose time it takes as the end of the match,
 * and adds what can be told only then: goals and abilities used, deaths, duration and the results
 * by class.
 */
#include "tests/programs/match/bot_watch.h"

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/entity_manager_extensions.h"
#include "bots/debugging/entity_names.h"
#include "bots/goals/bot_goal_systems.h"
#include "bots/perception/bot_blackboard_system.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/classes/player_class_config.h"
#include "config/items/wearable_item_config.h"
#include "engine/ecs/buffer.h"
#include "engine/loop/clock.h"
#include "tests/programs/match/yardsticks.h"

#include <fmt/format.h>
#include <glm/geometric.hpp>

#include <algorithm>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared::Component;
using namespace Impl::Shared::Component::Inventory;
using namespace Impl::Shared::Component::Stats;
using namespace Impl::Shared::System;
using Impl::Server::Bots::BotTargetType;
using Impl::Server::Bots::GetNamePlayer;
using Impl::Server::Component::BotPresetComponent;
using Impl::Server::Component::NavigationTarget;

BotWatch::BotWatch(Match& match, const Story& story, Tally& tally)
    : _match(match),
      _story(story),
      _tally(tally),
      _world(match.Battle().World()),
      _entities(_world.EntityManager())
{
    // Zeros at the start let a match without complaints still contribute to both yardsticks.
    _tally.Add(Yardsticks::Stuck, 0);
    _tally.Add(Yardsticks::Futile, 0);
}

Vector2 BotWatch::PlaceOf(Entity entity) const { return _entities.Get<Space::TransformComponent>(entity).Position; }

int BotWatch::GradesOf(Entity bot) const
{
    int grades = 0;
    auto& worn = _entities.Get<EquippedItems>(bot);
    for (auto& item : {worn.Head, worn.Body, worn.Legs, worn.ActiveWeapon(), worn.Ring, worn.Wings})
        grades += item.ItemConfig.Resource()->Grade;
    return grades;
}

// All that he could use counts as unused so far.
void BotWatch::Meet(Entity bot)
{
    // The clocks start at the moment of meeting, not at 0, so a bot who enters late isn't charged
    // for the time before.
    _bots.push_back({.Bot = bot, .StartGrades = GradesOf(bot), .SpotSince = _now, .SpanStart = _now});
    for (auto& group : _entities.Get<BotPresetComponent>(bot).Preset.Resource()->GoalsGroups)
        for (auto* goal : group.Goals)
            _tally.Add(Yardsticks::Uses + goal->Name(), 0);
    // A card slot may have no config; such slots are skipped here.
    for (auto& card : _entities.Get<ECS::Buffer<Card>>(bot))
        if (card.Config())
            _tally.Add(Yardsticks::Uses + card.Config()->Ability->Name(), 0);
}

void BotWatch::Complain(const char* yardstick, const Watched& watched, const std::string& detail)
{
    _tally.Add(yardstick, 1);
    auto place = PlaceOf(watched.Bot);
    fmt::print("seed {} at {}: {} at {:.1f},{:.1f} with the goal {} {}\n", _tally.Seed, MinutesOf(_now),
               GetNamePlayer(_entities, watched.Bot), place.x, place.y, watched.Goal ? watched.Goal->Name() : "none",
               detail);
}

void BotWatch::Observe()
{
    _now = _story.Duration();
    // The index survives between ticks, so each life is looked at once, even when fighters enter
    // later. Those without a bot preset are passed over and never watched.
    for (; _metCount < _story.Lives().size(); ++_metCount)
        if (auto fighter = _story.Lives()[_metCount].Fighter; _entities.Has<BotPresetComponent>(fighter))
            Meet(fighter);

    // Must precede WatchGoals, which judges the pick-up count and sets it back to zero.
    CountPickUps();
    // The exchange runs only once three minutes have passed, so this is true on exactly one tick.
    // Bots who aren't alive on that tick leave the loop early and aren't judged.
    bool judgesItems = _now >= 3 * 60 && !std::exchange(_hasJudgedItems, true);
    for (auto& watched : _bots)
    {
        // These two come before the test for life, because they have to notice a bot falling,
        // lying and getting up again.
        WatchWound(watched);
        WatchRaise(watched);
        if (!_entities.Has<TagAlive>(watched.Bot))
        {
            // Keeps the clocks fresh while he is down, so that after being raised he has the full
            // time again before a complaint.
            watched.SpotSince = watched.UnhurtSince = _now;
            continue;
        }

        WatchAstralExit(watched);
        WatchGoals(watched);
        WatchWalk(watched);
        WatchAttack(watched);
        WatchFollowing(watched);
        if (auto* cast = _entities.Find<Impl::Server::Bots::Execution::LastExecutedAbility>(watched.Bot))
            _used.insert(cast->Ability.Resource());
        if (judgesItems)
            _tally.Add(Yardsticks::BetterItem, GradesOf(watched.Bot) > watched.StartGrades);
    }
}

void BotWatch::CountPickUps()
{
    using Events::Payload::LootExchangeEvent;
    ECS::Query pickUps = _entities.MakeQuery().All<LootExchangeEvent>();
    pickUps.ForEach([&](Entity event, LootExchangeEvent& pickUp) {
        // An event can be seen on several ticks, so its entity is remembered and counted once. The
        // bot is looked up first, which keeps the pick-ups of others out of the set.
        auto watched = std::ranges::find(_bots, pickUp.Actor, &Watched::Bot);
        if (watched != _bots.end() && _countedPickUps.insert(event).second)
            ++watched->PickUps;
    });
}

void BotWatch::WatchAstralExit(Watched& watched)
{
    auto* astral = _entities.Find<InAstralWorld>(watched.Bot);
    // The exchange stands last, so the flag is set only when he is first seen leaving, and one
    // entry is made per bot. Time left on the automatic timer means that he left by himself.
    if (astral && _entities.Has<ExitingAstralWorld>(watched.Bot) && !std::exchange(watched.HasExited, true))
        _tally.Add(Yardsticks::OwnExit, astral->AutoExitAstralWorldTimer > 0);
}

void BotWatch::WatchGoals(Watched& watched)
{
    // Up to six changes of goal, or six pick-ups, are accepted in a span; the seventh of either
    // makes it dithering.
    constexpr int Most = 6;

    auto* goal = _world.FindSystem<BotGoalsSystem>()->GetBotGoal(watched.Bot);
    // Losing a goal counts as a change too, and puts null among the used; Finish skips it.
    if (std::exchange(watched.Goal, goal) != goal)
    {
        ++watched.GoalChanges;
        _used.insert(goal);
    }
    // Spans last at least ten seconds and follow one another. One still open when the match ends
    // isn't judged.
    if (_now - watched.SpanStart < 10)
        return;

    _tally.Add(Yardsticks::Dithering, watched.GoalChanges > Most || watched.PickUps > Most);
    watched.SpanStart = _now;
    watched.GoalChanges = watched.PickUps = 0;
}

void BotWatch::WatchWalk(Watched& watched)
{
    auto place = PlaceOf(watched.Bot);
    auto* target = _entities.Find<NavigationTarget>(watched.Bot);
    // Standing still is fine without a target, within 2 units of it, or while walking is
    // forbidden; in these cases the spot and its clock are renewed below.
    bool shouldWalk = target && *target != NavigationTarget::Null && glm::distance(target->Position, place) > 2 &&
                      _entities.Get<Movement::ActionPermissions>(watched.Bot).AllowWalk;
    // Measured from the remembered spot, not from the last tick, so that shuffling to and fro
    // within one unit still counts as stuck. After a complaint the clock restarts: a bot stuck for
    // 25 seconds is reported at about 10 and 20.
    if (shouldWalk && glm::distance(place, watched.Spot) <= 1)
    {
        if (_now - watched.SpotSince < 10)
            return;
        Complain(Yardsticks::Stuck, watched,
                 fmt::format("is stuck on his way to {:.1f},{:.1f}", target->Position.x, target->Position.y));
    }
    watched.Spot = place;
    watched.SpotSince = _now;
}

// Who flees aims too, but doesn't head for his target.
void BotWatch::WatchAttack(Watched& watched)
{
    auto [aim, goal] = _world.FindSystem<BotWorldStateSystem>()->GetWorldState(watched.Bot);
    auto* health = aim == goal ? _entities.Find<Health>(aim) : nullptr;
    // Compared with the health stored on the tick before, so it must be worked out before the next
    // lines overwrite it. A victim who heals counts as unhurt as well.
    bool isInVain = health && aim == watched.Victim && health->Value >= watched.VictimsHealth;
    watched.Victim = aim;
    watched.VictimsHealth = health ? health->Value : 0;

    // Returning leaves the clock running. Any loss of health, change of victim or turning away
    // restarts it, and so does a complaint, so a lasting failure is reported about every 30
    // seconds.
    if (isInVain && _now - watched.UnhurtSince < 30)
        return;
    if (isInVain)
        Complain(Yardsticks::Futile, watched,
                 fmt::format("doesn't hurt {} at {:.1f},{:.1f}", GetNamePlayer(_entities, aim), PlaceOf(aim).x,
                             PlaceOf(aim).y));
    watched.UnhurtSince = _now;
}

// Who falls before he has fled or healed has done neither.
void BotWatch::WatchWound(Watched& watched)
{
    using enum Watched::WoundState;

    bool isAlive = _entities.Has<TagAlive>(watched.Bot);
    int health = _entities.Get<Health>(watched.Bot).Value;
    float share = float(health) / float(_entities.Get<HealthMax>(watched.Bot).Value);
    // A wound counts only if something acted on him within the last second and the zone is still
    // wider than 80.
    if (watched.Wound == None && isAlive && share < 0.25f && _match.Battle().GetDeathZone().CurrentRadius > 80 &&
        Lib::Engine::Clock::Now() - _entities.Get<LastActingOnMe>(watched.Bot).Time < 1)
    {
        watched.Wound = Fresh;
        watched.HealthWhenWounded = health;
    }

    // The goal is the one stored on the previous tick, since WatchGoals runs later.
    bool retreats = (watched.Goal && watched.Goal->Name().starts_with("Flee")) || health > watched.HealthWhenWounded;
    if (watched.Wound == Fresh && (retreats || !isAlive))
    {
        _tally.Add(Yardsticks::Retreat, isAlive);
        watched.Wound = Counted;
    }
    // The gap between a quarter and a half keeps one wound from counting repeatedly. With 100 at
    // most, falling to 24 opens it and rising to 30 settles it as a retreat; sinking to 20 then
    // adds nothing until he has been above 50.
    if (isAlive && share > 0.5f)
        watched.Wound = None;
}

// From the first moment at which a mate is near and no enemy is.
void BotWatch::WatchRaise(Watched& watched)
{
    bool isDown = _entities.Has<TagKnockedDown>(watched.Bot) && !_entities.Has<TagDead>(watched.Bot);
    // Settles the pending case once he is no longer down or 20 seconds have passed. Being alive
    // then is success; dying or still lying is failure.
    if (watched.RaisableSince && (!isDown || _now - *watched.RaisableSince > 20))
    {
        _tally.Add(Yardsticks::Raised, _entities.Has<TagAlive>(watched.Bot));
        watched.RaisableSince.reset();
    }
    // Cleared as soon as he isn't down, so each time he is knocked down can count once.
    watched.IsRaiseCounted &= isDown;
    if (!isDown || watched.IsRaiseCounted)
        return;

    auto isAnyWithin = [&](bool enemy, float radius) {
        return std::ranges::any_of(_story.Lives(), [&](auto& life) {
            return _entities.Has<TagAlive>(life.Fighter) && IsEnemies(_entities, watched.Bot, life.Fighter) == enemy &&
                   glm::distance(PlaceOf(life.Fighter), PlaceOf(watched.Bot)) <= radius;
        });
    };
    // A living mate within 40 units and no living enemy within 15. Until that holds, the test is
    // repeated on each tick.
    watched.IsRaiseCounted = isAnyWithin(false, 40) && !isAnyWithin(true, 15);
    if (watched.IsRaiseCounted)
        watched.RaisableSince = _now;
}

void BotWatch::WatchFollowing(const Watched& watched)
{
    auto& seen = _world.FindSystem<BotBlackboardSystem>()->GetBlackboard(watched.Bot);
    auto leader = seen.GetEntityByType(BotTargetType::Leader);
    // Adds one sample per tick, and only when he has a living leader other than himself and sees
    // neither player nor preying mob that could draw him away.
    if (leader != watched.Bot && _entities.Has<TagAlive>(leader) && !seen.NearestPlayer && !seen.NearestPreyingMob)
        _tally.Add(Yardsticks::NearLeader, glm::distance(PlaceOf(leader), PlaceOf(watched.Bot)) <= 20);
}

void BotWatch::Finish()
{
    // Meet has entered zeros under the same names, so this one adds to them for what was really
    // used.
    for (auto* used : _used)
        if (used)
            _tally.Add(Yardsticks::Uses + used->Name(), 1);

    std::vector<double> deaths;
    for (auto& life : _story.Lives())
        if (life.IsDead)
        {
            deaths.push_back(life.FallTime.value_or(_now));
            _tally.Add(Yardsticks::ByFighters, life.FallCause == Story::Cause::Fighter);
            _tally.Add(Yardsticks::ByZone, life.FallCause == Story::Cause::Zone);
        }
    std::ranges::sort(deaths);
    // The death that leaves half or fewer alive: of 60 fighters, index 29, the 30th death. With
    // too few deaths nothing is added; without any lives the unsigned subtraction wraps to a huge
    // index, which has the same effect.
    if (auto half = (_story.Lives().size() - 1) / 2; half < deaths.size())
        _tally.Add(Yardsticks::HalfDead, deaths[half] / 60);
    _tally.Add(Yardsticks::Duration, _now / 60);
    CountClasses();
}

void BotWatch::CountClasses()
{
    auto& results = _match.Results();
    // The worst place stands for the number of teams. The results mustn't be empty, as the maximum
    // of an empty range is undefined.
    double teams = std::ranges::max(results, {}, &Match::Result::Place).Place;
    for (auto& [fighter, place] : results)
    {
        // a human's class isn't drawn
        if (_match.Parameters().Players.Contains(_match.Battle().GetPlayerId(fighter.Id)))
            continue;
        auto name = _entities.Get<PlayerClassComponent>(fighter.Entity).Config()->Name();
        // A win weighs as much as there are teams, so that a class winning by mere chance averages
        // 1 however many take part: with 20 teams, 20 times one in twenty.
        _tally.Add(Yardsticks::WinsOf + name, place == 1 ? teams : 0);
        // The distance from the middle place, below zero when better: of 20 teams the middle is
        // 10.5, so the winner gets -9.5.
        _tally.Add(Yardsticks::PlaceOf + name, place - (teams + 1) / 2);
    }
}

}
