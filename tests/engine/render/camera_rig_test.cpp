#include "engine/render/camera_rig.h"

#include "engine/assets/register_types.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/frame_loop.h"
#include "engine/render/register_types.h"
#include "engine/scene/register_types.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/scene_steps.h"
#include "engine/scene/scenes.h"

#include <gtest/gtest.h>

using namespace Lib::Engine;

namespace
{

class HeightLock : public Component, public ICameraExtension
{
public:
    void AfterBody(Vector3& position) override { position.y = 7; }

    static void Describe(TypeBuilder<HeightLock>& type) { type.Define<Component>({}); }
};

class FollowRig : public testing::Test
{
protected:
    FollowRig()
    {
        ResetLoop();
        RegisterAssetTypes(Types());
        RegisterSceneTypes(Types());
        RegisterRenderTypes(Types());
        Types().Add<HeightLock>();
        Types().Seal();
        InstallSceneSteps();

        Target = &MakeNode("Target").GetTransform();
        Rig = MakeNode("Camera").AddComponent<CameraRig>();
        Rig->UpdatesItself = true;
        Rig->Source = Follower = MakeNode("Follower").AddComponent<VirtualCamera>();
        Follower->Target = Target;
        Follower->Offset = {0, 20, -10};
        Follower->Damping = 0.2f;
        RunFrame(0);
    }
    ~FollowRig() override { DestroyAllScenes(); }

    Vector3 Position() const { return Rig->GetTransform().Position(); }

    Ref<Transform> Target;
    Ref<VirtualCamera> Follower;
    Ref<CameraRig> Rig;
};

}

TEST_F(FollowRig, LeavesAHundredthAfterTheDampingAtAnyFrameRate)
{
    for (int frames : {2, 6, 48})
    {
        Target->SetPosition({0, 0, 0});
        Follower->IsPreviousStateValid = false;
        RunFrame(0.01);

        Target->SetPosition({100, 0, 0});
        for (int i = 0; i < frames; ++i)
            RunFrame(0.2 / frames);
        EXPECT_NEAR(Position().x, 99, 0.01) << frames;
    }
}

TEST_F(FollowRig, CutsStaysAndObeysExtensions)
{
    // a frame of half the damping leaves a tenth
    const struct
    {
        const char* Name;
        std::function<void()> Change;
        Vector3 Expected;
    } steps[] = {
        {"the first update has jumped", [] {}, {0, 20, -10}},
        {"follows", [&] { Target->SetPosition({10, 0, 0}); }, {9, 20, -10}},
        {"the same target again", [&] { Follower->Target = Target; }, {9.9f, 20, -10}},
        {"a cut", [&] { Follower->IsPreviousStateValid = false; }, {10, 20, -10}},
        {"no second cut", [&] { Target->SetPosition({20, 0, 0}); }, {19, 20, -10}},
        {"waits for its call", [&] { Rig->UpdatesItself = false; }, {19, 20, -10}},
        {"is called", [&] { Rig->Update(); }, {19.9f, 20, -10}},
        {"an extension",
         [&] {
             Follower->Node().AddComponent<HeightLock>();
             Rig->UpdatesItself = true;
         },
         {19.99f, 7, -10}},
        {"the target is gone", [&] { DestroyNow(Target->Node()); }, {19.99f, 7, -10}},
    };
    for (auto& step : steps)
    {
        step.Change();
        RunFrame(0.1);
        for (int axis = 0; axis < 3; ++axis)
            EXPECT_NEAR(Position()[axis], step.Expected[axis], 0.001) << step.Name;
    }
}
