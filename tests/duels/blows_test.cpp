#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/space/transform_component.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/ecs/query.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "tests/support/arena.h"
#include "tests/support/game_content_test.h"

#include <fmt/format.h>

#include <numbers>

namespace Mechanic::Battle::Duels
{

using namespace Lib::Engine;
using Impl::Shared::Component::Space::TransformComponent;
using Impl::Shared::Component::Stats::Health;
using Mechanic::Inventory::Model::AbilityActionEnum;
using Mechanic::Inventory::Model::AbilityActionEventEnum;

using Blows = GameContentTest;

// He turns to his enemy for the blow only, and then looks where he walks again.
TEST_F(Blows, OfWhoWalksAwayHitWhomTheyAreAimedAt)
{
    using enum AbilityActionEnum;
    using enum AbilityActionEventEnum;
    const struct
    {
        const char* Class;
        AbilityActionEnum Ability;
    } blows[] = {{"Barbarian", Attack}, {"Barbarian", Skill3}, {"Ranger", Attack},
                 {"Ranger", Skill1},    {"Sorcerer", Attack},  {"Sorcerer", Skill2}};
    const struct
    {
        int HeldTicks;
        std::initializer_list<AbilityActionEventEnum> End;
    } ways[] = {{0, {Pressed, Released}}, {3, {Released}}, {3, {Inactive}}}; // at last the release is lost on its way

    auto& classes = Impl::Shared::Configs::GameConfigProvider::Instance().GetGameConfig().Classes->Classes;
    for (bool isByHand : {false, true})
        for (auto& way : ways)
        {
            Arena arena("blows");
            std::vector<std::pair<Entity, Entity>> pairs;
            for (auto& blow : blows)
            {
                auto& own = **std::ranges::find_if(classes, [&](auto& any) { return any->Name() == blow.Class; });
                const float y = 40 * float(pairs.size());
                pairs.emplace_back(arena.AddFighter(own, {0, y}), arena.AddFighter(own, {1.2f, y}));
            }
            const auto run = [&](int ticks, std::initializer_list<AbilityActionEventEnum> events) {
                for (std::size_t i = 0; i < pairs.size(); ++i)
                {
                    auto& input = arena.Input(pairs[i].first);
                    input.MoveDirection = {-1, 0};
                    input.FiredAbilities.clear();
                    for (auto event : events)
                        input.FiredAbilities.push_back(
                            {blows[i].Ability, isByHand ? std::optional(Vector2(1, 0)) : std::nullopt, event});
                }
                while (ticks-- > 0)
                    RunFrame(Clock::FixedStep());
            };
            RunFrame(0);
            run(2, {});
            std::vector<int> healths;
            for (auto& pair : pairs)
                healths.push_back(arena.Entities.Get<Health>(pair.second).Value);
            run(way.HeldTicks, {Pressed});
            run(1, way.End);
            run(15, {});
            for (std::size_t i = 0; i < pairs.size(); ++i)
                EXPECT_LT(arena.Entities.Get<Health>(pairs[i].second).Value, healths[i])
                    << blows[i].Class << " " << int(blows[i].Ability) << (isByHand ? " by hand" : "") << ", held for "
                    << way.HeldTicks;
        }
}

// He looks where he walks again before it has faded.
TEST_F(Blows, OfWhoWalksAwayAreDrawnWhereTheyHit)
{
    using namespace Impl::Shared::Component;
    using enum AbilityActionEnum;
    using enum AbilityActionEventEnum;
    auto& classes = Impl::Shared::Configs::GameConfigProvider::Instance().GetGameConfig().Classes->Classes;
    for (auto ability : {Attack, Skill3})
    {
        Arena arena("slash");
        auto& barbarian = **std::ranges::find_if(classes, [](auto& any) { return any->Name() == "Barbarian"; });
        auto& input = arena.Input(arena.AddFighter(barbarian, {0, 0}));
        arena.AddFighter(barbarian, {1.2f, 0});
        ECS::Query views = arena.Entities.MakeQuery().All<Effect::FeedbackComponent, TransformComponent>();
        RunFrame(0);
        input.MoveDirection = {-1, 0};
        for (int tick = 0; tick < 2; ++tick)
            RunFrame(Clock::FixedStep());
        input.FiredAbilities = {{ability, {}, Pressed}, {ability, {}, Released}};
        int ticks = 0;
        for (int tick = 0; tick < 10; ++tick)
        {
            RunFrame(Clock::FixedStep());
            input.FiredAbilities.clear();
            views.ForEach([&](TransformComponent& view) {
                ++ticks;
                EXPECT_NEAR(view.Rotation, std::numbers::pi / 2, 0.01) << tick;
            });
        }
        EXPECT_GT(ticks, 2);
    }
}

// Who flees presses whatever he finds, and has looked at his enemy until then.
TEST_F(Blows, WithinTheTickOfADashDontTurnIt)
{
    using enum AbilityActionEnum;
    using enum AbilityActionEventEnum;
    using Events = std::vector<Impl::Shared::Component::Commands::AbilityEvent>;
    const Vector2 aim(0, 1);
    const struct
    {
        Events Before;
        Events Within;
    } cases[] = {
        {{}, {{Maneuver, {}, Released}, {Attack, {}, Pressed}, {Attack, {}, Released}}},
        {{{Attack, {}, Pressed}}, {{Attack, aim, Pressed}, {Attack, aim, Released}, {Maneuver, {}, Released}}},
    };

    auto& classes = Impl::Shared::Configs::GameConfigProvider::Instance().GetGameConfig().Classes->Classes;
    for (auto& c : cases)
    {
        Arena arena("dash");
        const Entity fighter = arena.AddFighter(*classes.front(), {0, 0});
        auto& input = arena.Input(fighter);
        RunFrame(0);
        input.MoveDirection = {0, 1};
        input.FiredAbilities = c.Before;
        RunFrame(Clock::FixedStep());
        RunFrame(Clock::FixedStep());
        const auto start = arena.Entities.Get<TransformComponent>(fighter).Position;

        input.MoveDirection = {-1, 0};
        input.FiredAbilities = c.Within;
        RunFrame(Clock::FixedStep());
        input.FiredAbilities.clear();
        for (int tick = 0; tick < 10; ++tick)
            RunFrame(Clock::FixedStep());
        EXPECT_NEAR(arena.Entities.Get<TransformComponent>(fighter).Position.y, start.y, 0.01) << &c - cases;
    }
}

// The finger comes down, by which he aims at the nearest enemy, then points at another one and is gone.
TEST_F(Blows, OfAFlickLeadWhereItPoints)
{
    using enum AbilityActionEnum;
    using enum AbilityActionEventEnum;
    using Events = std::vector<Impl::Shared::Component::Commands::AbilityEvent>;
    const struct
    {
        const char* Class;
        AbilityActionEnum Ability;
        float Enemy; // whom he means
        float Stick; // however slightly it is pushed
    } blows[] = {
        {"Barbarian", Attack, -1.5f, -1},
        {"Ranger", Attack, -3, -0.01f},
        {"Sorcerer", Attack, -3, -1},
        {"Sorcerer", Skill1, -3, -0.5f}, // thrown half as far as it reaches
    };

    auto& classes = Impl::Shared::Configs::GameConfigProvider::Instance().GetGameConfig().Classes->Classes;
    for (auto& blow : blows)
    {
        const Events::value_type down{blow.Ability, {}, Pressed}, aimed{blow.Ability, Vector2(blow.Stick, 0), Pressed},
            up{blow.Ability, aimed.Direction, Released};
        // at last what came between was lost on its way
        const std::vector<Events> flicks[] = {{{down}, {aimed, up}}, {{down, aimed, up}}, {{down}, {up}}};
        for (auto& ticks : flicks)
        {
            Arena arena("flick");
            auto& own = **std::ranges::find_if(classes, [&](auto& any) { return any->Name() == blow.Class; });
            const Entity fighter = arena.AddFighter(own, {0, 0});
            const Entity nearest = arena.AddFighter(own, {1.2f, 0});
            const Entity meant = arena.AddFighter(own, {blow.Enemy, 0});
            const auto run = [&](const Events& events) {
                arena.Input(fighter).FiredAbilities = events;
                RunFrame(Clock::FixedStep());
            };
            RunFrame(0);
            run({});
            run({});
            const int before = arena.Entities.Get<Health>(nearest).Value;
            std::ranges::for_each(ticks, run);
            for (int tick = 0; tick < 15; ++tick)
                run({});
            const auto what = fmt::format("{} {}, flick {}", blow.Class, int(blow.Ability), &ticks - flicks);
            EXPECT_EQ(arena.Entities.Get<Health>(nearest).Value, before) << what;
            EXPECT_LT(arena.Entities.Get<Health>(meant).Value, before) << what;
        }
    }
}

}
