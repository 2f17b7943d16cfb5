// Without a device: points, pixels and rays.

#include "engine/render/camera.h"

#include "engine/assets/register_types.h"
#include "engine/device/screen.h"
#include "engine/physics2d/register_types.h"
#include "engine/physics2d/scene_collider3d.h"
#include "engine/render/bounds.h"
#include "engine/render/register_types.h"
#include "engine/scene/layers.h"
#include "engine/scene/register_types.h"
#include "engine/scene/scenes.h"

#include <gtest/gtest.h>

#include <glm/geometric.hpp>

using namespace Lib::Engine;

namespace
{

class BattleCamera : public testing::Test
{
protected:
    BattleCamera()
    {
        RegisterAssetTypes(Types());
        RegisterSceneTypes(Types());
        RegisterPhysicsTypes(Types());
        RegisterRenderTypes(Types());
        Types().Seal();
        Screen::Width = 1280;
        Screen::Height = 720;

        Eye = MakeNode("Camera").AddComponent<Camera>();
        Eye->FieldOfView = 32;
        Eye->Near = 5;
        Eye->Far = 42;
        Eye->GetTransform().SetPosition({0, 23.53416f, -18.3869f});
        Eye->GetTransform().SetEuler({52, 0, 0});
    }
    ~BattleCamera() override { DestroyAllScenes(); }

    Ref<Camera> Eye;
};

}

TEST_F(BattleCamera, EastIsRightAndNorthIsUp)
{
    struct
    {
        Vector3 Point, Pixel;
    } cases[] = {
        {{0, 0, 0}, {640, 360, 29.87f}},
        {{1, 0, 0}, {682, 360, 29.87f}},
        {{0, 0, 1}, {640, 392.5f, 30.48f}},
        {{0, 47.06832f, -36.7738f}, {640, 360, -29.87f}}, // behind it
    };
    for (auto& c : cases)
        EXPECT_LT(glm::distance(Eye->WorldToScreenPoint(c.Point), c.Pixel), 0.1f) << c.Pixel.x << " " << c.Pixel.y;
}

TEST_F(BattleCamera, ATapOnAFigureFindsIt)
{
    auto& figure = MakeNode("Figure");
    figure.AddComponent<SceneCollider3D>()->Form = ColliderForm3D::Capsule;

    for (bool isOrthographic : {false, true})
        for (Vector3 place : {Vector3(0, 1, 0), Vector3(-4, 1, 3), Vector3(107, 0, -52)})
        {
            Eye->IsOrthographic = isOrthographic;
            Eye->GetTransform().SetPosition({place.x + 2, 23.5f, place.z - 20});
            figure.GetTransform().SetPosition(place);
            const Vector2 pixel(Eye->WorldToScreenPoint(place));

            // the matrices, by which it is drawn, say the same
            const auto clip = Eye->ProjectionMatrix() * Eye->ViewMatrix() * Vector4(place, 1);
            EXPECT_LT(glm::distance((Vector2(clip) / clip.w + 1.f) * Vector2(640, 360), pixel), 0.1f);

            const auto ray = Eye->ScreenPointToRay(pixel), beside = Eye->ScreenPointToRay(pixel + Vector2(60, 0));
            EXPECT_EQ(PickCapsule(ray.Origin, ray.Direction, -1), &figure);
            EXPECT_FALSE(PickCapsule(beside.Origin, beside.Direction, -1));
            EXPECT_LT(glm::distance(ray.PointAt(Plane{.Point = place}.DistanceAlong(ray)), place), 0.01f);
        }
}

TEST_F(BattleCamera, ItsCornersAreThoseOfItsTarget)
{
    RenderTexture texture("Portrait", 100, 200, 16);
    Eye->SetTargetTexture(&texture);
    const Vector3 pixels[] = {{0, 0, 42}, {0, 200, 42}, {100, 200, 42}, {100, 0, 42}};
    for (std::size_t i = 0; i < 4; ++i)
    {
        const auto corner = Eye->FrustumCorners(42)[i];
        const Vector3 point(Eye->InverseViewMatrix() * Vector4(corner.x, corner.y, -corner.z, 1));
        EXPECT_LT(glm::distance(Eye->WorldToScreenPoint(point), pixels[i]), 0.01f) << i;
    }
    EXPECT_EQ(Eye->Aspect(), 0.5f);
}

TEST_F(BattleCamera, KeepsItsWidthOnNarrowScreensDownToALimit)
{
    Eye->KeepsWidthBelow = 16.f / 9;
    Eye->KeepsWidthDownTo = 4.f / 3;
    const Vector2 wide(Eye->FrustumCorners(30)[2]);
    struct
    {
        float Width, Height; // of the screen
        Vector2 Seen;        // times what 16:9 shows
    } cases[] = {
        {2100, 900, {21 / 16.f, 1}},     {1280, 720, {1, 1}}, {1500, 1000, {1, 32 / 27.f}}, {1024, 768, {1, 4 / 3.f}},
        {500, 1000, {3 / 8.f, 4 / 3.f}},
    };
    for (auto& c : cases)
    {
        Screen::Width = c.Width, Screen::Height = c.Height;
        EXPECT_LT(glm::distance(Vector2(Eye->FrustumCorners(30)[2]) / wide, c.Seen), 1e-4f) << c.Width;
    }
}

TEST_F(BattleCamera, TheMainOneIsTheFirstEnabledOneSoMarked)
{
    auto second = MakeNode("Second").AddComponent<Camera>();
    EXPECT_FALSE(Camera::Main());
    Eye->IsMain = second->IsMain = true;
    EXPECT_EQ(Camera::Main(), Eye);
    Eye->Node().SetActive(false);
    EXPECT_EQ(Camera::Main(), second);
}

TEST(Plane, GivesTheSignedDistanceAndZeroWhenParallel)
{
    EXPECT_EQ(Plane().DistanceAlong({{0, 3, 0}, {0, -1, 0}}), 3);
    EXPECT_EQ(Plane().DistanceAlong({{0, 3, 0}, {0, 1, 0}}), -3);
    EXPECT_EQ(Plane().DistanceAlong({{0, 3, 0}, {1, 0, 0}}), 0);
}

TEST(Bounds, HideWhatLiesBehindThem)
{
    constexpr Vector3 eye(0, 10, -10);
    const Bounds fighter{{0, 1, 0}, {0.5f, 1, 0.5f}};
    struct
    {
        const char* What;
        Bounds Thing;
        bool Hides;
    } cases[] = {
        {"a wall before him", {{0, 1, -2}, {3, 1, 0.2f}}, true},
        {"a crown above the way to the eye", {{0, 6, -4}, {1, 1, 1}}, true},
        {"a bush round him", {{0, 0.5f, 0}, {2, 0.5f, 2}}, true},
        {"a wall behind him", {{0, 1, 2}, {3, 1, 0.2f}}, false},
        {"a kerb before him", {{0, 0.1f, -2}, {3, 0.1f, 0.2f}}, false},
        {"a wall beside the way", {{2, 3, -2}, {1, 3, 2}}, false},
        {"what is behind the eye", {{0, 12, -13}, {1, 1, 1}}, false},
    };
    for (auto& c : cases)
        EXPECT_EQ(c.Thing.MayHide(fighter, eye), c.Hides) << c.What;
}

TEST(LayerSet, IsWrittenByNames)
{
    SetLayerNames({"Default", "Bushes", "Not Visible"});
    struct
    {
        const char* Text;
        std::uint32_t Bits;
    } cases[] = {{"", 0}, {"all", ~0u}, {"Default, Not Visible", 5}, {"all but Bushes", ~2u}};
    LayerSet layers;
    for (auto& c : cases)
    {
        EXPECT_TRUE(layers.FromText(c.Text));
        EXPECT_EQ(layers.Bits, c.Bits);
        EXPECT_EQ(layers.ToText(), c.Text);
    }
    EXPECT_FALSE(layers.FromText("Trees"));
}
