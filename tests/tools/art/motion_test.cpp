#include "engine/animation/animation_step.h"
#include "engine/animation/animator.h"
#include "engine/animation/director.h"
#include "engine/animation/register_types.h"
#include "engine/assets/register_types.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/frame_loop.h"
#include "engine/render/register_types.h"
#include "engine/scene/copying.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/register_types.h"
#include "engine/scene/scene_steps.h"
#include "engine/scene/scenes.h"
#include "engine/scene/start_content.h"
#include "tests/support/recorded_log.h"
#include "tools/art/clip/clip_text.h"
#include "tools/art/clip/controller_text.h"

#include <fmt/format.h>
#include <glm/geometric.hpp>
#include <gtest/gtest.h>

using namespace Lib::Engine;

namespace
{

class MotionProbe : public SceneBehaviour, public IAnimatorIkListener
{
public:
    std::string Heard;
    Color Tint = Color::White();
    int Writes = 0;
    HandGoal Wanted;

    void A() { Heard += "A"; }
    void B() { Heard += "B"; }
    void Step(AnimationEvent event) { Heard += fmt::format("{:.2f} ", event.Weight); }
    void Show(Ref<SceneNode> node) { Heard += node->Name(); }
    void NoteWrite() { ++Writes; }

    void OnAnimatorIk(int) override { Node().FindComponent<Animator>()->Goal(Hand::Right) = Wanted; }

    static void Describe(TypeBuilder<MotionProbe>& type)
    {
        type.Define<SceneBehaviour>({FIELD(Tint)});
        type.Operations({OPERATION(A), OPERATION(B), OPERATION(Step), OPERATION(Show)});
        type.AfterLoad<&MotionProbe::NoteWrite>();
    }
};

// The arm hangs from (0, 2, 0), with its elbow a little behind; its two bones are 1 long.
constexpr auto figure = R"({ "MotionProbe": {}, "Animator": { "Controller": "M", "RightGrip": "@Grip" }, "children": [
    { "name": "Top", "children": [{ "name": "Low" }] },
    { "name": "Lamp", "active": false },
    { "name": "Panel", "rect": { "w": 200, "h": 100 }, "children": [{ "name": "Bar", "rect": { "inset": 10 } }] },
    { "name": "Arm", "position": [0, 2, 0], "children": [
        { "name": "Elbow", "position": [0, -0.8, -0.6], "children": [
            { "name": "Wrist", "position": [0, -0.8, 0.6], "children": [
                { "name": "Grip", "position": [0, -0.1, 0], "rotation": [90, 0, 0] }] }] }] }] })";

class Motion : public testing::Test
{
protected:
    Motion()
    {
        ResetLoop();
        RegisterAssetTypes(Types());
        RegisterSceneTypes(Types());
        RegisterRenderTypes(Types());
        RegisterAnimationTypes(Types());
        Types().Add<MotionProbe>();
        Types().Seal();
        Lib::Art::RegisterClipImporter();
        Lib::Art::RegisterControllerImporter();
        InstallSceneSteps();
        InstallAnimationStep();
    }

    ~Motion() override { End(); }

    static void End()
    {
        DestroyAllScenes();
        StopContent();
    }

    void Load(const std::string& clips, const std::string& controller)
    {
        End();
        auto folder = std::make_unique<MemoryFolder>();
        folder->Files = {{"M.clips", clips},
                         {"M.controller", controller},
                         {"Figure.blueprint", figure},
                         {"Trail.blueprint", "{}"},
                         {"Project.asset", R"({ "$type": "ProjectSettings" })"}};
        _store = &StartContent(std::move(folder), FileForm::Source);
    }

    void Open(const std::string& clips, const std::string& controller)
    {
        Load(clips, controller);
        Figure = &Instantiate(*_store->Load<SceneNode>("Figure"));
        Player = Figure->FindComponent<Animator>();
        Probe = Figure->FindComponent<MotionProbe>();
    }

    AnimationClip* Clip(const char* address) { return _store->Load<AnimationClip>(address); }
    Transform& Bone(const char* name) { return FindBone(*Figure, name)->GetTransform(); }
    void Set(const char* parameter, float value) { Player->SetFloat(AnimatorHash(parameter), value); }

    Ref<SceneNode> Figure;
    Ref<Animator> Player;
    Ref<MotionProbe> Probe;

private:
    AssetStore* _store = nullptr;
};

#define EXPECT_AT(actual, ...)                                                                                         \
    EXPECT_LT(glm::distance(actual, Vector3(__VA_ARGS__)), 0.002f)                                                     \
        << (actual).x << " " << (actual).y << " " << (actual).z << " "

}

TEST_F(Motion, AnEventFiresOncePerPass)
{
    const struct
    {
        const char* Clip;
        std::vector<float> Steps;
        const char* Heard;
    } cases[] = {
        {"1\n event 0 A", {0, 0, 0.5f}, "A|||"},
        {"1\n event .5 A", {0.25f, 0.25f, 0.25f}, "|A||"},
        {"1\n event 0 A\n event 1 B", {5, 5}, "AB||"},
        {"1 loop\n event 0 A\n event .9 B", {0.8f, 0.4f}, "A|BA|"},
        {"1 loop\n event .5 A\n event .75 B", {2.6f, 0}, "ABABA||"},
        {"1 loop\n event 1 A", {0.5f, 0.5f, 0.5f}, "|A||"},
        {"1\n event .1 Show Trail\n event .2 NobodyHasThis", {1}, "Trail|"},
    };
    for (auto& c : cases)
    {
        Open(std::string("clip C ") + c.Clip, "state S C");
        for (float step : c.Steps)
            Player->Advance(step), Probe->Heard += "|";
        EXPECT_EQ(Probe->Heard, c.Heard) << c.Clip;
    }
}

TEST_F(Motion, BlendedClipsRunInStepAndTellTheirWeights)
{
    Open("clip Slow 4 loop\n event 2 Step\nclip Fast 1 loop\n event .5 Step",
         "float X\nblend B X  0 Slow | 1 Fast\nstate S B");
    Set("X", 0.75f);
    for (int frame = 0; frame < 20 && Probe->Heard.empty(); ++frame)
        Player->Advance(0.1f);
    EXPECT_EQ(Probe->Heard, "0.25 0.75 ");
}

TEST_F(Motion, ABlendInThePlaneGoesByDirectionAndDistance)
{
    Open("clip N 1\n at 0 move @Top 0 0 1\nclip E 1\n at 0 move @Top 1 0 0\nclip W 1\n at 0 move @Top -1 0 0",
         "float X Z\nblend B X Z  0 0 - | 0 4 N\n 4 0 E | -4 0 W\nstate S B");
    const struct
    {
        float X, Z;
        Vector3 Expected;
    } cases[] = {{0, 0, {0, 0, 0}},         {0, 1, {0, 0, 0.25f}}, {0, 9, {0, 0, 1}},
                 {-4, 4, {-0.5f, 0, 0.5f}}, {4, -4, {0.5f, 0, 0}}, {4, 0, {1, 0, 0}}};
    for (auto& c : cases)
    {
        Set("X", c.X), Set("Z", c.Z);
        Player->Advance(0);
        EXPECT_AT(Bone("Top").LocalPosition(), c.Expected) << "for " << c.X << ", " << c.Z;
    }
}

TEST_F(Motion, ATransitionDuringAFadeMakesNoJump)
{
    Open("clip Right 1\n at 0 move @Top 1 0 0\nclip Up 1\n at 0 move @Top 0 1 0",
         "trigger Go\nstate A\nstate B Right\nstate C Up\nfrom A to B if Go fade 1\nfrom B to C if Go fade 1");
    Set("Go", 1);
    Player->Advance(0.25f);
    Player->Advance(0.25f);
    EXPECT_TRUE(Player->State().Is("B")) << "the trigger is used up";
    EXPECT_AT(Bone("Top").LocalPosition(), 0.5f, 0, 0);

    Set("Go", 1);
    Player->Advance(0);
    EXPECT_AT(Bone("Top").LocalPosition(), 0.5f, 0, 0);
    Player->Advance(5);
    EXPECT_AT(Bone("Top").LocalPosition(), 0, 1, 0);
    EXPECT_FLOAT_EQ(Player->State().NormalizedTime, 5);
}

TEST_F(Motion, LayersOverrideOrAddInsideTheirMasks)
{
    const struct
    {
        const char* Layer;
        float Top, Low;
    } cases[] = {
        {"layer L\nstate S Two", 2, 2},
        {"layer L\nstate S", 1, 1},
        {"layer L adds\nstate S Two", 3, 3},
        {"layer L below Low\nstate S Two", 1, 2},
        {"layer L below Top\nstate S Two", 2, 2},
        {"layer L only Top\nstate S Two", 2, 1},
        {"replace One Two", 2, 2},
        {"layer L follows Base adds\nstate S Two", 3, 3},
    };
    for (auto& c : cases)
    {
        Open("clip One 1\n at 0 move @Top 1 0 0  move @Low 1 0 0\nclip Two 1\n at 0 move @Top 2 0 0  move @Low 2 0 0",
             std::string("state S One\n") + c.Layer);
        Player->Advance(0);

        // what it has moved is not taken for the rest
        Player->Rebind();
        Player->Advance(0);
        EXPECT_EQ(Bone("Top").LocalPosition().x, c.Top) << c.Layer;
        EXPECT_EQ(Bone("Low").LocalPosition().x, c.Low) << c.Layer;
    }
}

TEST_F(Motion, ClipsDriveMembersAndGiveThemBack)
{
    Open("clip C 1\n at 0 set :MotionProbe.Tint #ff0000  set Lamp.active true  set Bar.rect.left 50  set Top.scale 3"
         "  move @Panel 5 0 0",
         "bool On\nstate Off\nstate On C\nfrom Off to On if On fade 0\nfrom On to Off if not On fade 0");
    auto &panel = *AsRect(Bone("Panel")), &bar = *AsRect(Bone("Bar"));
    Probe->Writes = 0;
    Set("On", 1);
    Player->Advance(0.1f);
    Player->Advance(0.1f);
    EXPECT_EQ(Probe->Tint, (Color{1, 0, 0, 1}));
    EXPECT_EQ(Probe->Writes, 1);
    EXPECT_TRUE(Bone("Lamp").Node().IsActive());
    EXPECT_EQ(bar.Size().x, 140);
    EXPECT_EQ(Bone("Top").LocalScale(), Vector3(3));

    // as a layout would
    panel.SetAnchoredPosition({30, 0});
    Player->Advance(0.1f);
    EXPECT_EQ(panel.AnchoredPosition().x, 35);

    Set("On", 0);
    Player->Advance(0.1f);
    EXPECT_EQ(Probe->Tint, Color::White());
    EXPECT_FALSE(Bone("Lamp").Node().IsActive());
    EXPECT_EQ(bar.Size().x, 180);
    EXPECT_EQ(panel.AnchoredPosition().x, 30);
}

TEST_F(Motion, AHandReachesItsGoal)
{
    const Quaternion atRest = FromEuler({90, 0, 0}), forward = FromEuler({0, 0, 0});
    const struct
    {
        const char* What;
        HandGoal Goal;
        Vector3 Grip, Elbow;
    } cases[] = {
        {"no weight", {{5, 5, 5}, forward, 0, 0}, {0, 0.3f, 0}, {0, 1.2f, -0.6f}},
        {"nearer", {{0, 0.7f, 0}, atRest, 1, 1}, {0, 0.7f, 0}, {0, 1.4f, -0.8f}},
        {"half way", {{0, 1.1f, 0}, atRest, 0.5f, 0}, {0, 0.7f, 0}, {0, 1.4f, -0.8f}},
        {"in front, elbow down", {{0, 2, 1.3f}, forward, 1, 1}, {0, 2, 1.3f}, {0, 1.2f, 0.6f}},
        {"out of reach", {{0, 2, 9}, forward, 1, 1}, {0, 2, 2.1f}, {0, 2, 1}},
        {"only turned", {{5, 5, 5}, forward, 0, 1}, {0, 0.4f, 0.1f}, {0, 1.2f, -0.6f}},
        {"let go", {}, {0, 0.3f, 0}, {0, 1.2f, -0.6f}},
    };
    Open("", "state S");
    for (auto& c : cases)
    {
        Probe->Wanted = c.Goal;
        Player->Advance(0.1f);
        EXPECT_AT(Bone("Grip").Position(), c.Grip) << c.What;
        EXPECT_AT(Bone("Elbow").Position(), c.Elbow) << c.What;
    }
}

TEST_F(Motion, ADirectorStopsOnceForEachPlay)
{
    Open("clip C .25\n at 0 set Lamp.active false\n at .15 set Lamp.active true", "state S");
    auto director = Figure->AddComponent<Director>();
    director->Clip = Clip("M/C");
    int stops = 0;
    director->Stopped.Add([&](Director&) { ++stops; });
    for (int frame = 0; frame < 10; ++frame)
        RunFrame(0.1);
    EXPECT_EQ(stops, 1);
    EXPECT_TRUE(Bone("Lamp").Node().IsActive());

    Figure->SetActive(false);
    Figure->SetActive(true);
    RunFrame(0.1);
    EXPECT_EQ(stops, 1);
    EXPECT_FALSE(Bone("Lamp").Node().IsActive());

    Figure->SetActive(false);
    RunFrame(0.1);
    EXPECT_EQ(stops, 2) << "cut short";
}

TEST_F(Motion, FaultsAreNamed)
{
    const struct
    {
        const char *Clip, *Controller, *Fault;
    } cases[] = {
        {"", "state S Nothing", "M/Nothing"},
        {"", "state S C\nfrom S to Other", "Other"},
        {"", "bool IsDead\nstate S C\nfrom any to S if IsDaed", "IsDead"},
        {"", "integer N\nstate S C\nfrom any to S if N", "M.controller"},
        {"", "integer N\ntable T N  1 T\nstate S T", "an earlier table"},
        {"", "layer Empty", "places that lie inside"},
        {"", "layer L below Tip\nstate S C", "Tip"},
        {"at 0 @Tip 0 0 9", "state S C", "Tip"},
        {"at 0 set :MotionProbe.Taint 1", "state S C", "Taint"},
    };
    for (auto& c : cases)
    {
        RecordedLog log;
        Load(std::string("clip C 1\n") + c.Clip, c.Controller);
        std::string faults;
        for (auto& line : log.Lines())
            faults += line;
        EXPECT_TRUE(faults.contains(c.Fault)) << c.Controller << ": " << faults;
    }
}
