#include "battle/foundation/components/mob_components.h"
#include "client/presentation/actors/control_material_proxy.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene_search.h"
#include "tests/client/presentation/overlay/overlay_test.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Shared::Component;
using namespace Shared::Component::Stats;
using Lib::Engine::Renderer;
using Lib::Engine::ShaderPropertyId;

class Capture : public OverlayTest
{
protected:
    static constexpr std::uint32_t Friend = 3, Target = 4;

    // Of what lies on the ground around the view: "CaptureRing Disc 40 % blue", "AttackRing red". None is "".
    std::string Read(std::uint32_t identity)
    {
        std::string text;
        Lib::Engine::VisitNodes(*NodeOf(identity), false, [&](const SceneNode& node) {
            if (!node.Name().ends_with("Ring") && node.Name() != "Disc")
                return false;
            auto& material = *node.FindComponent<Renderer>()->MaterialInUse(0);
            const auto color = material.GetColor(ShaderPropertyId("_Main_Color"));
            if (color.A == 0)
                return false;
            text += (text.empty() ? "" : " ") + node.Name();
            if (node.Name() == "Disc")
                text += Format(" {0} %", std::lround(100 * material.GetFloat(ShaderPropertyId("_Fill_Factor"))));
            if (node.Name() != "CaptureRing")
                text += color.R == color.B ? " white" : color.R < color.B ? " blue" : " red";
            return false;
        });
        return text;
    }

    static int Bursts()
    {
        int count = 0;
        Lib::Engine::VisitAllNodes(false, [&](const SceneNode& node) {
            count += node.Name().starts_with("Capture ");
            return false;
        });
        return count;
    }
};

TEST_F(Capture, ShowsWhoseTheTargetIs)
{
    Name(Friend, "Friend");
    const Entity own = Alive(Me, MyTeam, {20, 0}), ent = LivingActor(Target, "Ent");
    With(ent, Mob::CaptureTargetComponent{3, 5, 15}, Mob::AttackRadius{3});
    Without<TagAlive>(ent);

    auto advance = [&](std::uint32_t captor, int team, float progress) {
        With(ent, Mob::CaptureProgressComponent{Entity::Null, captor, team, progress, 0});
    };
    auto capture = [&] { With(ent, Mob::TagCaptured{}, TagAlive{}); };
    auto release = [&] { Without<Mob::TagCaptured, Mob::CaptureProgressComponent, TagAlive>(ent); };

    const struct
    {
        const char* What;
        std::function<void()> Change;
        std::string Shown;
        int Bursts;
    } steps[] = {
        {"it sleeps", [] {}, "CaptureRing Disc 0 % white", 0},
        {"hardly begun", [&] { advance(Me, MyTeam, 0.001f); }, "CaptureRing Disc 0 % white", 0},
        {"by the player", [&] { advance(Me, MyTeam, 0.4f); }, "CaptureRing Disc 40 % blue", 0},
        {"by an enemy", [&] { advance(Rival, 2, 0.6f); }, "CaptureRing Disc 60 % red", 0},
        {"his", capture, "AttackRing red", 1},
        {"free again", release, "CaptureRing Disc 0 % white", 1},
        {"the player's", [&] { advance(Me, MyTeam, 1), capture(); }, "AttackRing blue HoldRing blue", 2},
        {"a friend's", [&] { advance(Friend, MyTeam, 1); }, "AttackRing blue", 2},
        {"without a radius", [&] { With(ent, Mob::AttackRadius{0}); }, "", 2},
    };
    for (auto& step : steps)
    {
        step.Change();
        Tick({own, ent});
        for (int frame = 0; frame < 3; ++frame, Run())
        {
            EXPECT_EQ(Read(Target), step.Shown) << step.What << ", frame " << frame;
            EXPECT_EQ(Bursts(), step.Bursts) << step.What;
        }
        // in a frame without the player's own data his friends stay friends
        Tick({ent});
        EXPECT_EQ(Read(Target), step.Shown) << step.What << ", alone";
    }
}

TEST_F(Capture, AFallenCaptiveCanBeSeenAgain)
{
    using enum ControlMaterialProxy::EffectType;
    const Entity own = Alive(Me, MyTeam, {20, 0}), ent = LivingActor(Target, "Ent");
    With(ent, Mob::CaptureTargetComponent{3, 5, 15}, Mob::AttackRadius{3}, Mob::TagCaptured{});
    Tick({own, ent});

    Without<TagAlive, Mob::TagCaptured>(ent);
    Send(ImportantEvents(Important(Make(Events::Payload::DeathEvent{Target, {}}))));
    Tick({own, ent});
    auto& looks = *NodeOf(Target)->FindComponent<ControlMaterialProxy>();
    EXPECT_EQ(looks.CurrentEffect(), Death);
    Run(int(looks.AnimationTime / FrameTime) + 1);
    Tick({own, ent});
    EXPECT_EQ(looks.CurrentEffect(), None);
}

TEST_F(Capture, FightersStandInTheColourOfTheirSide)
{
    Name(Friend, "Friend");
    const Entity own = Alive(Me, MyTeam), rival = Alive(Rival, 2, {2, 0}), mate = Alive(Friend, MyTeam, {4, 0});
    Tick({own, rival, mate});
    EXPECT_EQ(Read(Me) + Read(Rival) + Read(Friend), "Ring blueRing redRing blue");

    Without<TagAlive>(rival);
    Tick({rival, mate});
    EXPECT_EQ(Read(Me) + Read(Rival) + Read(Friend), "Ring blueRing blue");
}

}
