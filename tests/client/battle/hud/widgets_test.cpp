#include "battle/foundation/events/health_changed_event.h"
#include "client/battle/facade/feed_messages.h"
#include "client/battle/hud/widgets/floating_text_views.h"
#include "client/battle/hud/widgets/health_bar_view.h"
#include "client/battle/hud/widgets/on_screen_arrow.h"
#include "client/battle/hud/widgets/status_icons.h"
#include "config/abilities/ability_config.h"
#include "config/battle_rules/floating_text_colors_config.h"
#include "config/battle_rules/floating_text_config.h"
#include "config/battle_rules/floating_text_config_bundle.h"
#include "core/bus/message_pub_sub.h"
#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "tests/client/battle/hud/hud_test.h"

namespace Hud
{

namespace
{

class Widgets : public HudTest
{
protected:
    Widgets() { OpenBattle(); }

    template <class T>
    T& Add(const std::string& name)
    {
        return *Make("Battle/Hud/Widgets/" + name, Root.Get()).FindComponent<T>();
    }

    static void Kill(const std::string& killer, KillMessage::EntityType type = KillMessage::EntityType::Enemy,
                     const Configs::AbilityConfig* ability = nullptr)
    {
        Lib::Basis::MessagePubSub::Instance().Publish<KillMessage>(
            {type, killer, KillMessage::EntityType::Player, "Victim", ability});
    }

    // the killers of the stack from the top, each with his opacity in tenths; "-" is an empty entry
    std::string Stack() const
    {
        std::string rows;
        for (auto& entry : Find("Stack").Children())
            if (auto group = entry->FindComponent<CanvasGroup>())
                rows += Format("{0}{1} ", entry->FindComponentBelow<TextLabel>()->Caption(),
                               std::lround(group->Alpha() * 10));
            else
                rows += "- ";
        return rows;
    }
};

}

TEST_F(Widgets, TheFeedShowsOneEntryAfterTheOtherAndThenEmpties)
{
    // An entry takes 0.6 s, the quiet 4 s, an empty entry 0.2 s.
    const struct
    {
        const char* Killers;
        double Seconds;
        const char* Stack;
    } steps[] = {
        {"ab", 0.5, ""},
        {"", 0.9, "a8 b10 "},
        {"", 3.5, "a8 b10 "},
        {"", 0.65, "a4 b6 - "}, // the second empty entry is on its way
        {"c", 0.9, "a0 b4 - - c10 "},
        {"defghi", 4, "e0 f4 g6 h8 i10 "},
        {"", 6, "- - - - - "},
    };
    for (auto& step : steps)
    {
        for (char killer : std::string_view(step.Killers))
            Kill({killer});
        RunSeconds(step.Seconds);
        EXPECT_EQ(Stack(), step.Stack) << &step - steps;
    }
}

TEST_F(Widgets, TheFeedsStackNeverJumps)
{
    Kill("a");
    RunSeconds(0.7);
    auto& first = *FindRect(Find("Stack").Child(0));
    float height = first.WorldRect().Y;

    Kill("b"), Kill("c");
    for (int frame = 0; frame < 90; ++frame)
    {
        Run();
        const float rise = first.WorldRect().Y - std::exchange(height, first.WorldRect().Y);
        // a row of 56 units in 12 frames; the first step is taken when the message comes
        ASSERT_TRUE(rise > -0.01f && rise < 10) << rise << " in frame " << frame;
    }
}

TEST_F(Widgets, AKillTranslatesOnlyTheWorldsNames)
{
    using enum KillMessage::EntityType;
    const struct
    {
        KillMessage::EntityType Type;
        const char *Name, *Ability, *Shown, *Icon;
    } cases[] = {
        {World, "{{actor.boar.name}}", "Gore", "Boar", "Skull"},
        {Enemy, "<b>{{actor.boar.name}}", "ShortSword", "<b>{{actor.boar.name}}", "Weapon"},
        {Player, "Me", "Whirlwind", "Me", "Skill"},
        {Player, "Me", "HealthPotion", "Me", "Skull"},
    };
    for (auto& c : cases)
    {
        Kill(c.Name, c.Type, &ConfigNamed<Configs::AbilityConfig>(c.Ability));
        Run(2);
        auto& entry = Find("Entrance").Child(0);
        EXPECT_EQ(Find(entry, "Killer").FindComponent<TextLabel>()->Caption(), c.Shown);
        EXPECT_FALSE(Find(entry, "Killer").FindComponent<TextLabel>()->IsRich());
        for (std::string icon : {"Skull", "Weapon", "Skill"})
            EXPECT_EQ(Find(entry, icon).IsActive(), icon == c.Icon) << c.Ability;
        RunSeconds(0.7);
    }
}

TEST_F(Widgets, TheDamageBarTrailsBehindALoss)
{
    // It waits for 0.6 s, and then falls by a whole bar a second.
    const struct
    {
        float Health;
        double Seconds;
        float Trail;
    } steps[] = {
        {1000, 0, 1},     {600, 0.5, 1},  {500, 0.5, 1}, // a new loss begins the wait anew
        {500, 0.3, 0.8f}, {600, 0, 0.8f}, {900, 0, 0.9f}, {100, 2, 0.1f},
    };

    auto& bar = Add<HealthBarView>("HealthBar");
    for (auto& step : steps)
    {
        bar.Set(step.Health, 1000);
        RunSeconds(step.Seconds);
        EXPECT_NEAR(Get<Image>("HealthBar/Trail").FillAmount(), step.Trail, 0.03) << &step - steps;
    }

    auto segmentsOf = [](const HealthBarView& view) {
        auto material = Find(view.Node(), "Segments").FindComponent<Image>()->GetMaterial();
        return material->GetFloat(ShaderPropertyId("_BarCount"));
    };
    auto& other = Add<HealthBarView>("HealthBar");
    other.Set(10, 1300);
    EXPECT_EQ(segmentsOf(bar), 5);
    EXPECT_EQ(segmentsOf(other), 6.5f);
}

TEST_F(Widgets, AnArrowRunsAlongItsBox)
{
    // the box reaches 380 units to the side and 220 up
    const struct
    {
        Vector2 Direction, Place, Tip;
    } cases[] = {
        {{5, 0}, {380, 0}, {1, 0}},
        {{0, 0}, {0, 220}, {0, 1}},
        {{-3, -4}, {-380, -220}, {-0.6f, -0.8f}},
        {{0.28f, 0.96f}, {280, 220}, {0.28f, 0.96f}},
    };

    auto& arrow = Add<OnScreenArrow>("SafeZoneArrow");
    arrow.HorizontalOffsetPercent = 0.31f, arrow.VerticalOffsetPercent = 0.28f;
    for (auto& c : cases)
    {
        arrow.UpdateArrow(c.Direction, {50, 50, 2000, 1000}, 12.9f, 1, false);
        EXPECT_LT(glm::distance(Vector2(arrow.GetTransform().LocalPosition()), c.Place), 0.1f) << &c - cases;
        EXPECT_LT(glm::distance(Vector2(arrow.ArrowRectTransform->Up()), c.Tip), 0.001f) << &c - cases;
        EXPECT_EQ(arrow.Text->Caption(), "12m");
        EXPECT_LE(RectOf(*arrow.Text).AnchoredPosition().y * c.Tip.y, 0) << "the tip is covered: " << &c - cases;
    }
}

TEST_F(Widgets, ArrowsStandBesideEachOther)
{
    // directions to teammates who would cover each other
    const std::vector<Vector2> cases[] = {
        {{-1, 1}, {-1, 1}, {-1, 1}},
        {{0, 1}, {0, 1}},
        {{-1, 0}, {-1, 0.05f}},
        {{0.5f, 1}, {1, 1}, {0.47f, 1}},
    };
    for (auto& directions : cases)
    {
        std::vector<Vector2> places;
        for (auto& direction : directions)
        {
            auto& arrow = Add<OnScreenArrowTeammate>("TeammateArrow");
            arrow.UpdateArrow(direction, {0, 0, 1000, 500}, 20, 1, false);
            const Vector2 own = arrow.GetTransform().LocalPosition();
            arrow.StandBeside(places);
            EXPECT_EQ(places.back() == own, places.size() == 1) << &directions - cases;
            for (auto other = places.begin(); other + 1 < places.end(); ++other)
                EXPECT_GE(glm::distance(places.back(), *other), 80) << &directions - cases;
        }
    }

    // nobody makes way for one that can't be seen
    std::vector<Vector2> places;
    auto& unseen = Add<OnScreenArrowTeammate>("TeammateArrow");
    unseen.UpdateArrow({1, 0}, {0, 0, 1000, 500}, 20, 0, false);
    unseen.StandBeside(places);
    EXPECT_TRUE(places.empty());
}

TEST_F(Widgets, AnArrowThatStandsAsideDoesNotFlicker)
{
    const struct
    {
        float Gap;
        bool IsAside;
    } updates[] = {{81, false}, {79, true}, {81, true}, {101, false}, {81, false}};

    auto& arrow = Add<OnScreenArrowTeammate>("TeammateArrow");
    for (auto& update : updates)
    {
        arrow.UpdateArrow({1, 0}, {0, 0, 1000, 500}, 20, 1, false);
        std::vector<Vector2> places{{500, update.Gap}};
        arrow.StandBeside(places);
        EXPECT_EQ(places.back().y < 0, update.IsAside) << &update - updates;
    }
}

TEST_F(Widgets, ATeammatesIconTellsHisGreatestNeed)
{
    using enum TeammateStatus;
    const struct
    {
        TeammateStatus Status;
        bool IsAttacked;
        std::string Shown;
    } cases[] = {
        {Alive, true, "Attacked"}, {KnockedDown, true, "NeedRaise"}, {Dead, true, "Attacked"}, {Alive, false, "Icon"}};

    auto& arrow = Add<OnScreenArrowTeammate>("TeammateArrow");
    for (auto& c : cases)
    {
        arrow.StatusIcon().SetMode(c.Status, c.IsAttacked);
        for (auto* name : {"Attacked", "NeedRaise", "Icon"})
            EXPECT_EQ(Find(arrow.Node(), name).IsActive(), name == c.Shown) << &c - cases;
    }
}

TEST_F(Widgets, AFloatingTextStaysOverItsSpotUnlessItIsThePlayers)
{
    using Event = Mechanic::Battle::Events::Payload::HealthChangedEvent;
    auto& colors = *Resources::ResourceProvider::Instance().Resources<Configs::FloatingTextColorsConfig>().front();
    auto& bundle = *Resources::ResourceProvider::Instance().Resources<Configs::FloatingTextConfigBundle>().front();

    // told apart by how long they last
    float seconds = 0;
    for (auto* motion : {&*bundle.InstantDamageFloatingTextConfig, &*bundle.DpsFloatingTextConfig,
                         &*bundle.CriticalFloatingTextConfig})
        motion->Duration = ++seconds, motion->MainDirection = {0, 0};

    const struct
    {
        int Delta, Flags;
        Color Tint;
        double Seconds;
    } cases[] = {
        {60, Event::Enemy | Event::Heal | Event::Crit | Event::Dps, colors.EnemyPositiveColor, 3},
        {-5, Event::Friend | Event::Dps, colors.FriendNegativeColor, 2},
        {-184, Event::Self, colors.PlayerNegativeColor, 1},
    };

    auto& eye = Make("Battle/BattleCamera");
    auto camera = eye.AddComponent<CameraProxy>();
    camera->Camera = eye.FindComponent<Camera>();

    for (auto& c : cases)
    {
        Event event({}, c.Delta, {});
        event._params = std::uint8_t(c.Flags);
        Ref view = Make("Preloaded/Panels/Texts/HpText", Root.Get()).FindComponent<HpFloatingTextView>();
        view->Init(camera, {0, 0}, event, colors, bundle);
        auto& label = *view->Node().FindComponentBelow<TextLabel>();
        EXPECT_EQ(label.Caption(), std::to_string(c.Delta));
        EXPECT_EQ(label.GetColor(), c.Tint);

        Run();
        const float before = label.GetTransform().Position().x;
        eye.GetTransform().SetPosition(eye.GetTransform().Position() + Vector3(1, 0, 0));
        RunSeconds(c.Seconds - 0.1);
        ASSERT_TRUE(view);
        EXPECT_EQ(std::abs(label.GetTransform().Position().x - before) < 1, event.IsSelf()) << c.Delta;

        RunSeconds(0.2);
        EXPECT_FALSE(view) << c.Delta;
    }
}

}
