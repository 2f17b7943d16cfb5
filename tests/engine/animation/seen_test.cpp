/*
 * Checks where skinned vertices land for given bones and weights, and that an animator out of view
 * poses its bones in the frame that shows them again. The fixture builds a figure with two bones
 * and a quad on it. One test reads the vertices, the other the colours of the drawn picture.
 */
#include "engine/animation/animation_step.h"
#include "engine/animation/animator.h"
#include "engine/animation/register_types.h"
#include "engine/animation/skinned_mesh_renderer.h"
#include "tests/support/drawing_test.h"

using namespace Lib::Engine;

namespace
{

// A red quad of half the view's width, all on the bone "Limb".
class Skinned : public DrawingTest
{
protected:
    Skinned() : DrawingTest(RegisterAnimationTypes)
    {
        InstallAnimationStep();
        // Index 1 is the limb's place in Skin.Bones below.
        Data.Weights.assign(Data.Vertices.size(), {.Bones = {1}});
        // Identity matrices, one for each bone, so a bone's whole offset from the figure goes into
        // the vertices.
        Data.BindPoses.assign(2, Matrix4(1));
        Quad.SetData(Data);
        Skin.Mesh = &Quad;
        Skin.RootBone = &Root.GetTransform();
        Skin.Bones = {&Root.GetTransform(), &Limb.GetTransform()};
        Skin.Bounds = {{0, 0, 0}, {2, 2, 2}};
        Skin.SetSharedMaterial(&Plain(Red));
    }

    MeshData Data = MakeShape(MeshShape::Quad);
    Mesh Quad;
    SceneNode& Figure = MakeNode("Figure");
    SceneNode& Root = MakeNode("Root", &Figure);
    SceneNode& Limb = MakeNode("Limb", &Root);
    SkinnedMeshRenderer& Skin = *Figure.AddComponent<SkinnedMeshRenderer>();
};

}

TEST_F(Skinned, VerticesFollowTheBonesThatTheSettingAllows)
{
    Data.Weights.assign(Data.Vertices.size(), {.Bones = {1, 0}, .Weights = {0.75f, 0.25f}});
    Quad.SetData(Data);
    Figure.GetTransform().SetPosition({7, 0, 0});
    Root.GetTransform().SetLocalPosition({0, 1, 0});
    Limb.GetTransform().SetLocalPosition({4, 0, 0});
    auto shift = [&] { return Skin.Skin().Data().Vertices[0] - Data.Vertices[0]; };

    // 0.75 * (4, 1, 0) from the limb and 0.25 * (0, 1, 0) from the root. The figure's own 7
    // doesn't count, as the vertices are relative to it.
    EXPECT_EQ(shift(), Vector3(3, 1, 0));

    // The heavier bone is left and counts fully. The setting is static, so it must be put back for
    // other tests.
    SkinnedMeshRenderer::MostWeights = 1;
    EXPECT_EQ(shift(), Vector3(4, 1, 0));
    SkinnedMeshRenderer::MostWeights = 4;

    Skin.Bones[1] = nullptr;
    EXPECT_EQ(shift(), Vector3(0, 1, 0)) << "an empty entry follows the root bone";
}

TEST_F(Skinned, AnUnseenAnimatorIsPosedInTheFrameThatShowsIt)
{
    AnimationClip slide;
    slide.Length = 0.2f;
    slide.Tracks = {{"Limb", TrackKind::Move, KeyBlend::Linear, {0, 0.2f}, {Vector4(0), {0.75f, 0, 0, 0}}}};
    const auto controller = AnimatorController::Playing(&slide);
    auto& animator = *Figure.AddComponent<Animator>();
    animator.Culling = AnimatorCulling::Completely;
    animator.SetController(controller.get());

    Figure.GetTransform().SetPosition({50, 0, 0});
    // Half a second, longer than the clip, yet the limb hasn't moved.
    for (int frame = 0; frame < 5; ++frame)
        RunFrame(0.1);
    EXPECT_EQ(Limb.GetTransform().LocalPosition().x, 0);

    // The limb's shift of up to 0.75 brings the quad to the right edge and clears the middle.
    Figure.GetTransform().SetPosition({0, 0, 0});
    EXPECT_EQ(ColorAt(Side - 4), "red");
    EXPECT_EQ(ColorAt(), "black");

    // and goes on while it stays in view
    animator.Play(AnimatorHash("Clip"));
    // Starting again puts the quad back in the middle, which would stay black if the pose weren't
    // updated.
    EXPECT_EQ(ColorAt(), "red");
}
