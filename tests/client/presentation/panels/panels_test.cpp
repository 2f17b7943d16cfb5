#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/events/health_changed_event.h"
#include "battle/stats/status/status_config.h"
#include "client/battle/hud/controls/timer_views.h"
#include "client/battle/hud/widgets/health_bar_view.h"
#include "client/battle/hud/widgets/status_icons.h"
#include "client/presentation/panels/attach_stats_system.h"
#include "config/abilities/ability_config.h"
#include "engine/render/camera.h"
#include "engine/render/sprite.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "tests/client/presentation/overlay/overlay_test.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Shared::Component;
using namespace Shared::Component::Stats;
using Lib::Engine::Image;
using Lib::Engine::TextLabel;
using Shared::Configs::AbilityConfig;

class Panels : public OverlayTest
{
protected:
    static constexpr std::uint32_t Friend = 3, Monster = 4, Captive = 5, Status = 6;

    StatsPanelProxy* PanelOf(std::uint32_t identity)
    {
        auto* panels = Facade->BattleScope().World()->FindSystem<System::AttachStatsSystem>();
        return panels->IdentityToStatsMap.Find(identity);
    }

    // What a player can read there, as "Enemy: Rival 80 % stun"; "-" without a panel.
    std::string Read(std::uint32_t identity)
    {
        auto* panel = PanelOf(identity);
        if (!panel)
            return "-";
        const auto design = panel->Node().Name();
        std::string text = design.substr(0, design.find(' ')) + ":";
        if (!panel->Root->IsActiveInHierarchy())
            return text + " hidden";

        if (panel->NameGO && panel->NameGO->IsActive())
            text += " " + panel->NameGO->FindComponent<TextLabel>()->Caption();
        if (auto& bar = panel->HealthBar->Node(); bar.IsActive())
            text += Format(" {0} %", std::lround(100 * Part(bar, "Fill").FillAmount()));
        if (panel->CapturedIconGo && panel->CapturedIconGo->IsActive())
            text += " captor";
        if (panel->CastingTimer && panel->CastingTimer->Node().IsActive())
            text += " casting";
        for (auto& icon : panel->StatusContainer->Node().Children())
            text += " " + Part(*icon, "Icon").GetSprite()->Name();
        return text;
    }

    static Image& Part(const SceneNode& node, std::string_view name)
    {
        auto part = std::ranges::find_if(node.Children(), [&](auto& child) { return child->Name() == name; });
        return *(*part)->FindComponent<Image>();
    }

    void SetHealth(Entity entity, int health) { Server->Entities.Set(entity, Health{health}); }

    Entity Cast(Entity caster, const char* ability, float timeLeft)
    {
        With(caster, Casting::CastingComponent(*Preload::Resources().FindAtPath<AbilityConfig>(ability),
                                               Shared::Configs::AbilityType::Skill, {}, 0));
        Server->Entities.Get<Casting::CastingComponent>(caster).TimeLeft = timeLeft;
        return caster;
    }
};

TEST_F(Panels, TellOfEachActorWhatTheServerSays)
{
    Name(Friend, "Friend");
    const Entity own = Alive(Me, MyTeam), rival = Alive(Rival, 2, {2, 0}), mate = Alive(Friend, MyTeam, {4, 0}),
                 boar = LivingActor(Monster, "Boar", {0, 3}), ent = LivingActor(Captive, "Ent", {0, 6});
    With(ent, Mob::CaptureTargetComponent{}, Mob::AttackRadius{3});
    Without<TagAlive>(ent);
    const Entity stun =
        Make(Identity(Status), Motion::Status::StatusTarget{Rival},
             Motion::Status::StatusFeedbackComponent{IdOf<Shared::Configs::StatusConfig>("Config/Statuses/Stun")});
    std::vector<Entity> seen{own, rival, mate, boar, ent};

    const struct
    {
        const char* What;
        std::function<void()> Change;
        std::map<std::uint32_t, std::string> Read;
    } steps[] = {
        {"all are well",
         [] {},
         {{Me, "Own: 100 %"},
          {Rival, "Enemy: Rival 100 %"},
          {Friend, "Teammate: Friend 100 %"},
          {Monster, "Monster:"},
          {Captive, "-"}}},
        {"wounds",
         [&] { SetHealth(rival, 400), SetHealth(boar, 250); },
         {{Rival, "Enemy: Rival 40 %"}, {Monster, "Monster: 25 %"}}},
        {"a status", [&] { seen.push_back(stun); }, {{Rival, "Enemy: Rival 40 % stun"}}},
        {"a bush hides", [&] { Show(rival, false); }, {{Rival, "Enemy: hidden"}}},
        {"and gives back", [&] { Show(rival, true); }, {{Rival, "Enemy: Rival 40 % stun"}}},
        {"a fall", [&] { With(mate, TagKnockedDown{}), Without<TagAlive>(mate); }, {{Friend, "-"}}},
        {"a raise",
         [&] { Without<TagKnockedDown>(mate), With(mate, TagAlive{}), SetHealth(mate, 300); },
         {{Friend, "Teammate: Friend 30 %"}}},
        {"a capture",
         [&] {
             With(ent, TagAlive{}, Mob::TagCaptured{}, Teams::TeamId{MyTeam});
             With(own, Mob::CaptureSourceComponent{1});
         },
         {{Me, "Own: 100 % captor"}, {Captive, "Teammate: 100 %"}}},
        {"a cast", [&] { Cast(own, "Config/Abilities/ArrowVolley", 0.2f); }, {{Me, "Own: 100 % captor casting"}}},
        {"its end", [&] { Without<Casting::CastingComponent>(own); }, {{Me, "Own: 100 % captor"}}},
        {"the boar dies", [&] { Without<TagAlive>(boar), With(boar, TagDead{}); }, {{Monster, "-"}}},
    };
    for (auto& step : steps)
    {
        step.Change();
        // the view of a status needs that of its carrier, and comes with the next snapshot
        Tick(seen);
        Tick(seen);
        for (int frame = 0; frame < 4; ++frame, Run())
            for (auto& [identity, text] : step.Read)
                EXPECT_EQ(Read(identity), text) << step.What << ", frame " << frame;
    }
}

// The server tells it only once in a tick.
TEST_F(Panels, TheBarOfTheOwnCastMovesInEachFrame)
{
    const Entity own = Alive(Me, MyTeam);
    Tick({Cast(own, "Config/Abilities/ArrowVolley", 0.3f)});
    auto& bar = Part(PanelOf(Me)->CastingTimer->Node(), "Fill");
    for (int frame = 0; frame < 4; ++frame)
    {
        const float before = bar.FillAmount();
        Run();
        EXPECT_LT(bar.FillAmount(), before);
    }

    // the next one begins full, though it ends when the last one would have
    Tick({Cast(own, "Config/Abilities/Bite", 0.3f)});
    EXPECT_EQ(bar.FillAmount(), 1);
}

TEST_F(Panels, TheOwnOneCoversNoOpponents)
{
    const Entity own = Alive(Me, MyTeam), rival = Alive(Rival, 2, {1, 0}), boar = LivingActor(Monster, "Boar", {-1, 1});
    SetHealth(boar, 500);
    Tick({own, rival, boar});
    const auto bar = [this](std::uint32_t identity) { return RectOf(*PanelOf(identity)->HealthBar).WorldRect(); };
    for (int frame = 0; frame < 60; ++frame)
        Run();
    for (auto other : {Rival, Monster})
        EXPECT_GT(bar(Me).Y, bar(other).Y + bar(other).Height);

    Show(rival, false), Show(boar, false);
    Tick({own, rival, boar});
    for (int frame = 0; frame < 60; ++frame)
        Run();
    EXPECT_NEAR(bar(Me).Y, bar(Rival).Y, 1);
}

}
