#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/spectation_components.h"
#include "client/presentation/arrows/screen_arrow_system.h"
#include "client/presentation/minimap/battle_status_panel.h"
#include "client/presentation/minimap/map_proxy.h"
#include "client/presentation/minimap/update_map_system.h"
#include "config/game_config/game_config_provider.h"
#include "config/scenarios/death_zone_config.h"
#include "core/bus/message_pub_sub.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "tests/client/presentation/minimap/squad_battle.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Client
{

using Shared::Component::Actor::TagActorVisibleOnMinimap;
using Shared::Component::Actor::TagAlwaysVisibleOnMinimap;
using Shared::Component::Stats::TagDead;

namespace
{

class MapAndArrows : public SquadBattle
{
protected:
    void BeginWithMap() { BeginWith({"Battle/Hud/Minimap", "Battle/Overlay/Arrows"}); }

    // the map's units from its lower left corner; none while nothing is shown there
    std::optional<Vector2> IconOf(std::uint32_t identity)
    {
        auto* icon = Facade->BattleScope().World()->FindSystem<System::UpdateMapSystem>()->IdToIconMap.Find(identity);
        return icon && icon->Node().IsActive() ? std::optional(icon->AnchoredPosition()) : std::nullopt;
    }

    auto* ArrowTo(std::uint32_t identity)
    {
        return Facade->BattleScope().World()->FindSystem<System::ScreenArrowSystem>()->IdToArrowMap.Find(identity);
    }

    bool HasArrow(std::uint32_t identity) { return ArrowTo(identity); }

    Entity FarZone() { return Zone({600, 600}, 400, {600, 600}, 300); }
};

}

// The world measures 1200, the map 3600.
TEST_F(MapAndArrows, ShowWhoIsSeenAndWhere)
{
    const struct
    {
        const char* Who;
        Vector2 Place;
        bool IsSeen, HasIcon, HasArrow;
    } cases[] = {
        {"rival near by", {603, 600}, true, true, false},
        {"rival out of sight", {612, 600}, true, true, true},
        {"rival in a bush", {612, 600}, false, false, false},
        {"mate", {500, 900}, true, true, true},
        {"boss", {300, 900}, false, true, false},
        {"mini-boss", {612, 600}, true, true, false},
        {"hidden mini-boss", {612, 600}, false, false, false},
        {"wolf", {603, 600}, true, false, false},
    };

    for (auto& c : cases)
    {
        BeginWithMap();
        const std::string_view who = c.Who;
        Entity shown;
        std::uint32_t identity = 7;
        if (who.starts_with("rival") || who == "mate")
        {
            identity = who == "mate" ? Mate : Rival;
            shown = Member(identity, who == "mate" ? 1 : 2, c.Place, c.IsSeen);
        }
        else
        {
            shown = LivingActor(identity, who == "boss" ? "Golem" : who == "wolf" ? "Wolf" : "Tusker", c.Place);
            Show(shown, c.IsSeen);
            if (who != "wolf")
                With(shown, TagActorVisibleOnMinimap{});
            if (who == "boss")
                With(shown, TagAlwaysVisibleOnMinimap{});
        }

        Tick({Member(Me, 1, {600, 600}), shown, FarZone()});
        for (int frame = 0; frame < 4; ++frame)
        {
            EXPECT_EQ(IconOf(identity).value_or(Vector2(0)), c.HasIcon ? c.Place * 3.f : Vector2(0)) << c.Who;
            EXPECT_EQ(HasArrow(identity), c.HasArrow) << c.Who;
            Run(); // without a snapshot
        }

        Tick({Member(Me, 1, {600, 600}), With(shown, TagDead{}), FarZone()});
        if (who != "boss" && who != "wolf")
        {
            EXPECT_FALSE(IconOf(identity)) << c.Who;
            EXPECT_FALSE(HasArrow(identity)) << c.Who;
        }
    }
}

// Friends must be found, wherever the picture ends.
TEST_F(MapAndArrows, PointPlainlyToFriendsOutOfThePicture)
{
    const struct
    {
        std::uint32_t Who;
        Vector2 Place;
        float Alpha;
    } cases[] = {
        {Mate, {612, 600}, 0}, {Mate, {617, 600}, 1},     {Mate, {600, 589}, 1},
        {Mate, {600, 400}, 1}, {Rival, {619, 600}, 0.5f}, // there are many, so theirs come out slowly
    };

    for (auto& c : cases)
    {
        BeginWithMap();
        Camera->FindComponent<Lib::Engine::VirtualCamera>()->Offset = {0, 23.5f, -19.9f};
        Camera->FindComponent<Lib::Engine::Camera>()->FieldOfView = 32;
        Camera->GetTransform().SetRotation(Lib::Engine::FromAxis(52, {1, 0, 0}));
        for (int tick = 0; tick < 3; ++tick)
            Tick({Member(Me, 1, {600, 600}), Member(c.Who, c.Who == Mate ? 1 : 2, c.Place), FarZone()});
        ASSERT_TRUE(HasArrow(c.Who));
        EXPECT_NEAR(ArrowTo(c.Who)->CanvasGroup->Alpha(), c.Alpha, 0.02f) << c.Place.x << " " << c.Place.y;
    }
}

TEST_F(MapAndArrows, LeadToTheSafeCircle)
{
    // One battle: a circle that was ever empty never returns.
    const struct
    {
        float Radius;
        Vector2 Next;
        float NextRadius;
        const char* Arrow;
        float Line; // its length on the map
        bool HasSafeCircle;
    } cases[] = {
        {230, {600, 700}, 140, "", 0, true},    {230, {600, 800}, 140, "60m", 180, true},
        {230, {520, 660}, 80, "20m", 60, true}, {60, {600, 700}, 0, "40m", 120, false}, // the present one counts then
        {0, {600, 700}, 0, "", 0, false},       {230, {600, 700}, 40, "60m", 180, false},
    };

    BeginWithMap();
    for (auto& c : cases)
    {
        Tick({Member(Me, 1, {600, 600}), Zone({600, 600}, c.Radius, c.Next, c.NextRadius)});
        const auto number = &c - cases;
        EXPECT_EQ(TextAt("SafeZoneArrow/Distance"), c.Arrow) << number;

        auto& line = RectAt("Map/Way");
        ASSERT_EQ(line.Node().IsActive(), c.Line > 0) << number;
        if (c.Line > 0)
            EXPECT_NEAR(line.Size().y, c.Line, 0.5f) << number;

        EXPECT_TRUE(Find("Map/Danger").IsActive()) << number;
        ASSERT_EQ(Find("Map/Safe").IsActive(), c.HasSafeCircle) << number;
        if (c.HasSafeCircle)
            EXPECT_EQ(RectAt("Map/Safe").Size(), Vector2(6 * c.NextRadius)) << number;
    }

    // also one who comes back when no circle is left to show
    BeginWithMap();
    Tick({Member(Me, 1, {600, 600}), Zone({600, 700}, 60, {600, 700}, 0)});
    EXPECT_NEAR(RectAt("Map/Way").Size().y, 120, 0.5f);
}

TEST_F(MapAndArrows, FollowTheWatchedFighter)
{
    BeginWithMap();
    const auto zone = Zone({600, 600}, 400, {600, 600}, 10);
    Tick({Member(Me, 1, {500, 600}), Member(Mate, 1, {700, 600}), zone});
    Run(2);
    EXPECT_EQ(RectAt("Map").AnchoredPosition(), Vector2(-1500, -1800));
    EXPECT_TRUE(Find("Map/Way").IsActive());
    EXPECT_TRUE(HasArrow(Mate));

    const auto fallen = With(Member(Me, 1, {500, 600}), Shared::Component::Spectation::Spectator{Mate});
    for (int tick = 0; tick < 3; ++tick)
        Tick({fallen, Member(Mate, 1, {700, 600}), zone});
    EXPECT_EQ(RectAt("Map").AnchoredPosition(), Vector2(-2100, -1800));
    EXPECT_FALSE(Find("Map/Way").IsActive());
    EXPECT_FALSE(HasArrow(Mate));
    EXPECT_TRUE(HasArrow(Me));
}

TEST_F(MapAndArrows, ATapOpensTheWholeMap)
{
    BeginWithMap();
    const std::vector<Entity> data{Member(Me, 1, {500, 600}), FarZone()};
    auto& button = *Find("Minimap").FindComponent<Lib::Engine::Button>();
    for (const bool isLarge : {true, false})
    {
        Run(2);
        button.Click();
        Run(3);
        button.Click(); // too early to turn back
        Run(30);
        Tick(data);
        EXPECT_EQ(RectAt("Minimap").Size(), Vector2(isLarge ? 824 : 300));
        EXPECT_EQ(RectAt("Map").AnchoredPosition(), isLarge ? Vector2(-1000) : Vector2(-1500, -1800));
    }
}

// The ent's circles show how far it strikes for its new friends, and how far its captor may go.
TEST_F(MapAndArrows, TellWhoseTheEntIs)
{
    using namespace Shared::Component::Mob;
    const struct
    {
        std::uint32_t Captor;
        std::int32_t Team;
        Vector2 Place;
        bool Strikes, Holds, HasArrow;
    } cases[] = {
        {0, 0, {612, 600}, false, false, false},   {Me, 1, {612, 600}, true, true, true},
        {Me, 1, {603, 600}, true, true, false}, // near by it needs none, and the old one goes
        {Mate, 1, {612, 600}, true, false, false}, {Rival, 2, {612, 600}, false, false, false},
    };

    BeginWithMap();
    for (auto& c : cases)
    {
        const auto ent = With(Actor(7, "Ent", c.Place), TagActorVisibleOnMinimap{}, CaptureTargetComponent{3, 5, 15},
                              AttackRadius{3}, CaptureProgressComponent{{}, c.Captor, c.Team, 1, 0});
        if (c.Captor)
            With(ent, TagCaptured{});
        Tick({Member(Me, 1, {600, 600}), ent, FarZone()});
        EXPECT_EQ(Find("Captive 0/Strikes").IsActive(), c.Strikes) << c.Captor;
        EXPECT_EQ(Find("Captive 0/Holds").IsActive(), c.Holds) << c.Captor;
        EXPECT_EQ(RectAt("Captive 0/Holds").Size(), Vector2(90)) << c.Captor;
        EXPECT_EQ(HasArrow(7), c.HasArrow) << c.Captor;
    }
}

TEST_F(SquadBattle, TheStatusPanelTellsTimeAndCounts)
{
    const struct
    {
        float TimeLeft;
        bool IsChanging;
        int Alive, Kills;
        const char *Time, *Icon, *AliveText, *KillsText;
    } cases[] = {
        {75.9f, true, 17, 0, "01:15", "zone_moves", "17", "0"},
        {42, false, 2, 3, "00:42", "zone", "2", "3"},
        {3600, false, 1, 3, "00:00", "zone", "1", "3"},
        {-0.05f, true, 0, 255, "00:00", "zone_moves", "1", "255"},
    };

    BeginWith({"Battle/Hud/StatusPanel"});
    for (auto& c : cases)
    {
        const auto player = With(Member(Me, 1, {}), Shared::Component::Stats::PlayerKills{std::uint8_t(c.Kills)});
        Tick({player, Zone({}, 100, {}, 50, c.TimeLeft, c.IsChanging), Make(Shared::BattleStatus{c.Alive})});
        Run(3);
        EXPECT_EQ(TextAt("ZoneTime"), c.Time);
        EXPECT_TRUE(Find("ZoneIcon").FindComponent<Lib::Engine::Image>()->GetSprite()->Name().ends_with(c.Icon));
        EXPECT_EQ(TextAt("Alive"), c.AliveText);
        EXPECT_EQ(TextAt("Kills"), c.KillsText);
    }
}

TEST_F(SquadBattle, EachPauseOfTheZoneIsAnnouncedOnceInItsOwnTime)
{
    auto& stages = Shared::Configs::GameConfigProvider::Instance().GetGameConfig().DeathZone->StableStages;
    ASSERT_GE(stages.size(), 6u);
    ASSERT_NE(stages[1].ChangeAnnouncementTime, stages[3].ChangeAnnouncementTime);

    Begin();
    int announced = 0;
    auto subscription = Lib::Basis::MessagePubSub::Instance().Subscribe<App::Client::Battle::DeathZoneMovementMessage>(
        [&](const App::Client::Battle::DeathZoneMovementMessage&) { ++announced; });

    for (std::size_t stage = 0; stage + 1 < stages.size(); ++stage)
    {
        const float time = stages[stage].ChangeAnnouncementTime;
        const struct
        {
            float TimeLeft;
            bool IsChanging;
            int Announced;
        } moments[] = {{20, true, 0}, {time + 0.2f, false, 0}, {time - 0.2f, false, 1}, {0, false, 1}, {9, true, 1}};
        announced = 0;
        for (auto& moment : moments)
        {
            Tick({Fighter(Me),
                  Zone({}, stages[stage].Radius, {}, stages[stage + 1].Radius, moment.TimeLeft, moment.IsChanging)});
            Run(3);
            EXPECT_EQ(announced, moment.Announced) << "stage " << stage << ", " << moment.TimeLeft;
        }
    }
    subscription.Dispose();
}

}
