/*
 * Plays short staged matches in a clearing and checks what bots do there: where each movement mode
 * takes them, which ability they use first under a given permission, and how a squad raises a
 * fallen mate. Each case starts with Begin, without which Play is empty and the helpers have no
 * entities to read. The cases then write components of a fighter, let Run tick the match, and read
 * places back relative to the clearing's middle. The first two tests take away the first bot's
 * goals, so that only the modes they set steer him.
 */
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/space/transform_component.h"
#include "bots/goals/bot_goal.h"
#include "bots/squads/bot_commander.h"
#include "bots/tasks/bot_world_state.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/consumable_config.h"
#include "config/bots/bot_preset.h"
#include "config/resources/resource_provider.h"
#include "engine/base/random.h"
#include "engine/ecs/buffer.h"
#include "engine/loop/clock.h"
#include "engine/physics2d/scene_collider2d.h"
#include "engine_support/scene/layer_holder.h"
#include "tests/whole_match/whole_match_test.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared::Component;
using namespace Impl::Server::Bots;
using Impl::Server::Component::BotMovementMode;
using Impl::Server::Component::BotMovementModeData;
using Impl::Shared::Configs::AbilityTag;
namespace Systems = Impl::Shared::System;

// A few rangers in a clearing. Places count from its middle.
class BotConduct : public WholeMatch
{
protected:
    // Looks for a middle whose surroundings are traversable on a grid of half units, 65 by 25
    // points. The default middle is tried first; each further try is a random place within 60 of
    // (600, 550). The fixed seed makes every test search the same places in the same order.
    BotConduct()
    {
        auto isClear = [&] {
            for (float x = -16; x <= 16; x += 0.5f)
                for (float y = -6; y <= 6; y += 0.5f)
                    if (!Graph->IsTraversable(_middle + Vector2(x, y)))
                        return false;
            return true;
        };
        Random::Reseed(1);
        for (int i = 0; i < 10'000 && !isClear(); ++i)
            _middle = Vector2(600, 550) + 60.0f * Random::InsideUnitCircle();
        EXPECT_TRUE(isClear());
    }

    // Starts a new match with one ranger for each place. The seed is set again so that a case
    // doesn't depend on how many random numbers the cases before it drew. The old match ends here,
    // so neither entities nor references taken from it may be used afterwards.
    void Begin(int squadCapacity, std::vector<Vector2> places)
    {
        constexpr int Ranger = 2;
        const int count = int(places.size());
        Random::Reseed(1);
        Play.reset();
        Play.emplace(MatchSettings{.SquadCapacity = squadCapacity,
                                   .Humans = count,
                                   .Duel{std::size_t(count), {"Regular", Ranger}}},
                     *Graph, _statistics);
        Play->ClearMap();
        for (int i = 0; auto place : places)
            Play->PutFighter(Fighter(i++), _middle + place);
    }

    // Nobody has a goal: the test sets the modes of the first, whose target is the second.
    void BeginWithoutPlans(Vector2 target)
    {
        // With a squad capacity of 1 the two are opponents. The world state is written after the
        // first ticks, so that it replaces whatever they left there.
        Begin(1, {{0, 0}, target});
        Entities().Get<Impl::Server::Component::BotPresetComponent>(Fighter(0)).Preset.Resource()->GoalsGroups.clear();
        Run(0.2);
        System<Systems::BotWorldStateSystem>().GetWorldState(Fighter(0)) = {Fighter(1), Fighter(1)};
    }

    // Any positive duration gives at least one tick. The look comes after each tick and so sees
    // the state which that tick left behind.
    void Run(double seconds, const std::function<void()>& look = [] {})
    {
        for (double now = 0; now < seconds; now += Clock::FixedStep())
            Play->Tick(), look();
    }

    // The wall exists only in the scene: the graph that was baked before still counts its place as
    // traversable.
    SceneNode& AddWall(Vector2 place, Vector2 size)
    {
        SceneNode& wall = MakeNode("Wall");
        wall.SetLayer(LayerHolder::STATIC_OBSTACLES_LAYER);
        wall.GetTransform().SetPosition({_middle + place, 0});
        wall.AddComponent<SceneCollider2D>()->SetBox(size);
        return wall;
    }

    // Gives the first fighter a fresh order. The remaining fields of the data, StuckTime among
    // them, start from their defaults, the abilities are switched off, and the old navigation
    // target is dropped, so nothing of an earlier way remains.
    void Move(BotMovementMode mode, float radius, Vector2 place)
    {
        BotMovementModeData data{};
        std::tie(data.MovementMode, data.Radius, data.Position) = std::tuple(mode, radius, _middle + place);
        Entities().Add(Fighter(0), data);
        Entities().Add(Fighter(0), Execution::BotAbilityModeData{AbilityTag::None});
        Entities().Add(Fighter(0), Impl::Server::Component::NavigationTarget::Null);
    }

    // The match's world must contain the system, since the pointer found is dereferenced
    // unchecked.
    template <class T>
    T& System()
    {
        return *Play->Battle().World().FindSystem<T>();
    }
    Vector2 Middle() const { return _middle; }
    ECS::EntityManager& Entities() { return Play->Battle().Entities(); }
    Entity Fighter(int number) { return Play->Battle().Players().EntryAt(std::size_t(number)).Value.Entity; }
    Vector2 PlaceOf(int number)
    {
        return Entities().Get<Space::TransformComponent>(Fighter(number)).Position - _middle;
    }

private:
    // Declared before Play, and therefore destroyed after it: the match may refer to the
    // statistics until its end.
    Impl::Server::NoBattleStatistics _statistics;
    Vector2 _middle{600, 600};

protected:
    std::optional<Match> Play;
};

TEST_F(BotConduct, MovementModesLeadWhereTheySay)
{
    using enum BotMovementMode;
    const Vector2 target(14, 0), spot(-10, 3);
    // Nearest and Farthest bound the distance to From, not to the start. ToCurrentTarget, for
    // example, starts 14 away from the target and must end between 3 and 13 away, so standing
    // still fails, and so does running right up to it.
    const struct
    {
        BotMovementMode Mode;
        float Radius;
        // after five seconds
        Vector2 From;
        float Nearest, Farthest;
    } cases[] = {
        {StayingAtTheSamePosition, 0, {0, 0}, 0, 0.01f}, {ToPosition, 0, spot, 0, 1},
        {ToCurrentTargetPosition, 0, target, 0, 1.5f},   {ToCurrentTarget, 0, target, 3, 13}, // a bowshot away
        {FollowCurrentTarget, 3, target, 0, 3.5f},       {ToRandomPositionInOrderRadius, 2, spot, 0, 2.5f},
        {FromCurrentTarget, 0, target, 25, 45},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(Format("{0}", c.Mode));
        BeginWithoutPlans(target);
        Move(c.Mode, c.Radius, spot);
        // this map is smaller than the first circle, towards whose edge he would flee
        auto& zone = Entities().GetSingleton<DeathZone::DeathZone>();
        // Present, last and next circle are the same, so there is nothing to shrink or move
        // towards. The circle is wide enough for the flight: 45 away from the target at x = 14 is
        // x = -31 on the straight line, well within 52.
        zone.CurrentRadius = zone.LastRadius = zone.NextRadius = 52;
        zone.CurrentPosition = zone.LastPosition = zone.NextPosition = Middle();
        Run(5);
        EXPECT_GE(glm::distance(PlaceOf(0), c.From), c.Nearest);
        EXPECT_LE(glm::distance(PlaceOf(0), c.From), c.Farthest);
    }

    // The graph doesn't know this wall, so his way leads into it.
    BeginWithoutPlans(target);
    AddWall({-4, 0}, {1, 10});
    Move(ToPosition, 0, {-10, 0});
    Run(3);
    EXPECT_GT(Entities().Get<BotMovementModeData>(Fighter(0)).StuckTime, 0);

    // Nobody reaches what a target has left that leant against a wall.
    BeginWithoutPlans(target);
    Move(ToRandomPositionInSafeZone, 0, {});
    auto goal = [&]() -> Vector2& {
        return Entities().Get<Impl::Server::Component::NavigationTarget>(Fighter(0)).Position;
    };
    // Walks from the middle along x to the first place that isn't traversable. As the clearing
    // reaches to 16, that is at 16.5 or beyond. The bot must then replace this goal by one he can
    // reach.
    for (goal() = Middle(); Graph->IsTraversable(goal()); goal().x += 0.5f)
        ;
    Run(0.1);
    EXPECT_TRUE(Graph->IsTraversable(goal()));
}

TEST_F(BotConduct, UsesWhatIsAllowedAndOfUse)
{
    using enum AbilityTag;
    // An empty Used means that no ability may run at all within the three seconds.
    const struct
    {
        const char* What;
        AbilityTag Allowed;
        float Distance;
        const char* Consumable;
        bool IsHurt, IsBehindWall;
        // the first
        const char* Used;
    } cases[] = {
        {"nothing is allowed", None, 5, "HealthPotion", true, false, ""},
        {"skills come before the weapon", Offense, 5, nullptr, false, false, "SniperShot"},
        {"out of reach", Offense, 16, nullptr, false, false, ""},
        {"behind a wall", Offense, 5, nullptr, false, true, ""},
        {"only a trap controls", Control, 2, nullptr, false, false, "BearTrap"},
        {"a dash needs no target", Movement, 16, nullptr, false, false, "Roll"},
        {"he is well", Heal, 5, "HealthPotion", false, false, ""},
        {"he is hurt", Heal, 5, "HealthPotion", true, false, "HealthPotion"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.What);
        BeginWithoutPlans({c.Distance, 0});
        const auto bot = Fighter(0);
        // At y = 0 the wall stands halfway to a target 5 away and hides it. Otherwise it stands 50
        // aside, so that all cases have the same scene but for its place.
        auto& wall = AddWall({2.5f, c.IsBehindWall ? 0 : 50}, {1, 4});
        if (c.IsHurt)
            Entities().Get<Stats::Health>(bot).Value = 100;
        // Empties every slot first, so that the consumable of the case, if it has one, is the only
        // one he can use.
        auto& slots = Entities().Get<ECS::Buffer<Inventory::ConsumableSlot>>(bot);
        for (auto& slot : slots)
            slot.Count = 0;
        if (c.Consumable)
        {
            auto* config = Resources::ResourceProvider::Instance().FindAtPath<Impl::Shared::Configs::ConsumableConfig>(
                Format("Config/Items/Consumables/{0}", c.Consumable));
            auto& slot = slots[0];
            slot = {slot.ConsumableFamily, decltype(slot.ConfigId)::GetId(config), 1};
        }
        Entities().Add(bot, Execution::BotAbilityModeData{c.Allowed});

        std::string used;
        // Only the first ability is kept; later ones don't overwrite it. Before he has used
        // anything, the component or its resource may be missing.
        Run(3, [&] {
            if (auto* last = Entities().Find<Execution::LastExecutedAbility>(bot);
                last && last->Ability.Resource() && used.empty())
                used = last->Ability.Resource()->Name();
        });
        EXPECT_EQ(used, c.Used);
        // The wall is a node of the scene rather than of the match, so it would otherwise still
        // stand in the next case.
        wall.SetActive(false);
    }
}

TEST_F(BotConduct, OneOfASquadRaisesItsMateAndTheOtherStaysFree)
{
    // the other team is far away
    Begin(3, {{-10, 0}, {0, 0}, {15, 0}, {0, 200}, {2, 200}, {4, 200}});
    Run(0.5);
    Entities().Get<Stats::Health>(Fighter(0)).Value = 0;

    std::vector<std::string> trace;
    // Records a line only when it changes. If both mates had the order, both would stand in one
    // line, and an order that lapsed and came back would appear twice; either fails the
    // comparison.
    Run(12, [&] {
        std::string line = Entities().Has<Stats::TagKnockedDown>(Fighter(0)) ? "down" : "up";
        for (int mate : {1, 2})
            if (auto order = System<Systems::BotCommanderSystem>().GetBotOrder(
                    Entities().Get<Teams::TeamId>(Fighter(0)).Id, Fighter(mate));
                line != "up" && order.OrderType == BotOrderType::Raise)
                line += Format(", {0} within {1}", mate, order.Radius);
        if (trace.empty() || line != trace.back())
            trace.push_back(line);
    });
    std::erase(trace, "down"); // until the commander's turn
    EXPECT_EQ(trace, std::vector<std::string>({"down, 1 within 2.5", "up"}));
    // "up" says only that he isn't knocked down, which may hold for a dead fighter too.
    EXPECT_TRUE(Entities().Has<Stats::TagAlive>(Fighter(0)));
}

}
