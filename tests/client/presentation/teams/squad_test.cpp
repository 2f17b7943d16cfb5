/*
 * Plays server snapshots to the client and checks what the player sees of his squad: raise
 * circles, open roofs and the rows of the squad panel. A test calls BeginWith first, builds the
 * fighters of each snapshot with Member and With, sends them with Tick and then reads the scene or
 * the Hud. What is shown depends on earlier snapshots too, so the steps of a table must stay in
 * order.
 */
#include "battle/match/visibility/building_view.h"
#include "client/presentation/teams/teammate_panel.h"
#include "client/presentation/teams/teammate_raise_circle.h"
#include "engine/loop/clock.h"
#include "engine/render/material.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene_search.h"
#include "engine/ui/graphics/image.h"
#include "tests/client/presentation/minimap/squad_battle.h"

namespace Mechanic::Battle::Impl::Client
{

using Component::Teams::TeammateRaiseCircle;
using Lib::Engine::TextLabel;
using Shared::Component::Stats::RaiseCountdownTimer;
using Shared::Component::Stats::TagKnockedDown;

namespace
{

// How full each circle is that lies in the world, in tenths. A fading one is full.
std::string Circles()
{
    std::vector<TeammateRaiseCircle*> circles;
    Lib::Engine::FindAll(circles);
    std::string text;
    for (auto* circle : circles)
    {
        // The fill is read from the circle's own material, where it is a fraction: 0.495 becomes
        // "5".
        auto& material = *circle->Node().FindComponentBelow<Lib::Engine::Renderer>()->OwnMaterial();
        text += Format("{0} ", std::lround(10 * material.GetFloat(Lib::Engine::ShaderPropertyId("_Fill_Factor"))));
    }
    return text;
}

}

// Raising takes 4 s. Snapshots come every 66 ms.
TEST_F(SquadBattle, ARaiseCircleFillsUnderHimWhoLies)
{
    enum Data
    {
        Standing,
        Lying,
        Raised,
        Unseen, // a snapshot without him
        Nothing // none at all
    };
    // The time of raising runs on through the steps. After 30 more snapshots it is 30 * 0.066 =
    // 1.98 s of 4, about 5 tenths; the "7" comes 44 snapshots after the start, at 2.9 s. Lying
    // without a timer shows 0 at once, and a circle whose mate is gone fades out within the next
    // ten.
    const struct
    {
        Data What;
        int Ticks;
        const char* Circles;
    } steps[] = {
        {Standing, 1, ""}, {Lying, 1, "0 "},    {Raised, 1, "0 "}, {Raised, 30, "5 "}, {Lying, 1, "0 "},
        {Raised, 1, "5 "}, {Unseen, 1, "10 "},  {Unseen, 10, ""}, // it fades
        {Raised, 1, "7 "}, {Nothing, 2, "10 "}, {Nothing, 10, ""}, {Lying, 1, "0 "},   {Standing, 10, ""},
    };

    BeginWith({});
    float raisedSince = 0;
    for (auto& step : steps)
    {
        for (int tick = 0; tick < step.Ticks; ++tick)
        {
            const auto mate = Member(Mate, 1, {3, 3});
            if (step.What == Lying || step.What == Raised)
                With(mate, TagKnockedDown{});
            if (step.What == Raised)
            {
                // Zero means that raising has not begun. The first start is kept to the end of the
                // test, also over steps in which he is not raised.
                raisedSince = raisedSince ? raisedSince : ServerTime;
                With(mate, RaiseCountdownTimer{{}, raisedSince});
            }
            const auto foe = With(Member(Rival, 2, {1, 1}), TagKnockedDown{}); // he gets none
            // No Tick is sent here, so the server's time is moved on by hand; otherwise the next
            // timer would be compared with a clock that stood still.
            if (step.What == Nothing)
                ServerTime += float(Lib::Engine::Clock::FixedStep());
            else if (step.What == Unseen)
                Tick({Member(Me, 1, {}), foe});
            else
                Tick({Member(Me, 1, {}), foe, mate});
            Run(3);
        }
        EXPECT_EQ(Circles(), step.Circles) << &step - steps;
    }
}

// The server numbers the buildings by their places.
TEST_F(SquadBattle, ARoofIsOpenWhileAnyOfTheSquadSeesBelowIt)
{
    using App::Client::Battle::Views::Buildings::BuildingView;
    using Buildings = std::vector<std::uint16_t>;
    const struct
    {
        // A mate who is missing keeps what he last saw, so roof 1 stays open in the fifth step. To
        // be present and see into neither house he needs a number that no house has, 65535; 999
        // likewise opens nothing.
        Buildings Mine, Mates; // none of his: the snapshot lacks him
        const char* Open;
    } steps[] = {
        {{}, {}, ""},  {{1}, {}, "1"},        {{2}, {1}, "12"},    {{}, {1}, "1"},
        {{}, {}, "1"}, {{999, 2}, {1}, "12"}, {{2}, {65535}, "2"}, {{}, {65535}, ""},
    };

    std::vector<BuildingView*> buildings;
    // The house at 900 is made before the one at 300, but each goes to the front of the list, so
    // the list runs by place and not by creation: index 0 is the house at 300, number 1.
    for (float x : {900.f, 300.f})
    {
        auto& node = Lib::Engine::MakeNode("House");
        node.GetTransform().SetPosition({x, 0, 0});
        buildings.insert(buildings.begin(), node.AddComponent<BuildingView>().Get());
    }

    BeginWith({});
    for (auto& step : steps)
    {
        auto inside = [](Entity fighter, Buildings ids) {
            Shared::Component::Stats::CanSeeInsideBuildings sees{};
            for (auto id : ids)
                sees.VisibleBuildingsIds.Add(id);
            return std::pair(fighter, sees);
        };
        const auto [me, mine] = inside(Member(Me, 1, {}), step.Mine);
        const auto [mate, mates] = inside(Member(Mate, 1, {}), step.Mates);
        std::vector data{With(me, mine)};
        // He is built in each step but joins the snapshot only if he has a list.
        if (step.Mates.size())
            data.push_back(With(mate, mates));
        Tick(data);
        Run(3);

        std::string open;
        for (std::size_t i = 0; i < buildings.size(); ++i)
            if (buildings[i]->IsOpen())
                open += std::to_string(i + 1);
        EXPECT_EQ(open, step.Open) << &step - steps;
    }
    for (auto* building : buildings)
        Lib::Engine::Destroy(building->Node());
}

TEST_F(SquadBattle, OnlyASquadHasRows)
{
    for (int size : {1, 3})
    {
        // The size must be set before BeginWith. With a team of 1 there are no rows, although a
        // mate is in the snapshots.
        TeamSize = size;
        BeginWith({"Battle/Hud/Squad"});
        for (int tick = 0; tick < 2; ++tick)
            Tick({Member(Me, 1, {}), Member(Mate, 1, {3, 3}), Member(Rival, 2, {3, 3})});
        Run(3);
        // The mate is missing from this last snapshot, yet his row has to stay.
        Tick({Member(Me, 1, {})});

        std::string names;
        std::vector<Component::Teams::TeammateView*> rows;
        Hud->FindComponentsBelow(rows);
        for (auto* row : rows)
            names += Format("{0} ", FindNodes(row->Node(), "Name").front()->FindComponent<TextLabel>()->Caption());
        EXPECT_EQ(names, size == 1 ? "" : "Me Mate ");
    }
}

TEST_F(SquadBattle, WhoLiesHasAnEmptyBarWhateverHealthHeKept)
{
    TeamSize = 3;
    BeginWith({"Battle/Hud/Squad"});
    // The mate is built the same way in each round except for the tag, so the tag alone has to
    // empty the bar, and the third round shows that it fills again.
    for (bool isDown : {false, true, false})
    {
        for (int tick = 0; tick < 3; ++tick)
        {
            const auto mate = Member(Mate, 1, {3, 3});
            if (isDown)
                With(mate, TagKnockedDown{});
            Tick({mate, Member(Me, 1, {})});
        }
        std::vector<Component::Teams::TeammateView*> rows;
        Hud->FindComponentsBelow(rows);
        ASSERT_EQ(rows.size(), 2);
        // The mate stands first in the snapshot, and the first row is his.
        auto fill = FindNodes(rows.front()->Node(), "Health/Fill").front()->FindComponent<Lib::Engine::Image>();
        EXPECT_EQ(fill->FillAmount() > 0, !isDown);
    }
}

}
