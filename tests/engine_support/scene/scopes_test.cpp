#include "engine/describe/type_builder.h"
#include "engine_support/rendering/camera_extensions.h"
#include "engine_support/rendering/command_buffer_extensions.h"
#include "engine_support/scene/ab_parsing.h"
#include "engine_support/scene/inspector_attributes.h"
#include "engine_support/scene/scopes.h"
#include "tests/engine/scene/recorder.h"

namespace Lib::Engine
{

namespace
{

enum class Sides
{
    AB = 3,
    None = 0,
    B = 2,
    A = 1
};

void Describe(EnumBuilder<Sides>& values) { values.DefineBits({VALUE(AB), VALUE(None), VALUE(B), VALUE(A)}); }

using ScopesTest = SceneTest;

}

TEST_F(ScopesTest, ANodeIsSwitchedOnAgainOnlyIfItWasOn)
{
    for (bool wasActive : {true, false})
    {
        auto& node = MakeNode("Node");
        node.SetActive(wasActive);
        {
            Scopes::TemporarilyDisabledSceneNode scope(node);
            EXPECT_FALSE(node.IsActive());
        }
        EXPECT_EQ(node.IsActive(), wasActive);
    }

    auto& node = MakeNode("Destroyed inside");
    Scopes::TemporarilyDisabledSceneNode scope(node);
    DestroyNow(node);
}

TEST_F(ScopesTest, TheCameraLooksAtTheGround)
{
    struct
    {
        float Down;
        Vector3 Ground;
    } cases[] = {
        {90, {3, 0, 4}},
        {45, {3, 0, 14}},
        {0, {3, 0, 4}}, // looks straight ahead
        {-20, {3, 0, 4}},
    };
    auto& camera = MakeNode("Camera").GetTransform();
    camera.SetPosition({3, 10, 4});
    for (auto& c : cases)
    {
        camera.SetEuler({c.Down, 0, 0});
        EXPECT_LT(glm::distance(GetGroundPointCameraLooksAt(camera), c.Ground), 1e-4) << c.Down;
    }
}

TEST(CommandBufferExtensions, AViewportKeepsWhatSurroundsIt)
{
    Scopes::ReleasableCommandBuffer scope;
    auto& commands = scope.CommandBuffer().Commands;
    EXPECT_TRUE(commands.empty());
    CommandBufferExtensions::BlitFullscreenTriangle(scope.CommandBuffer(), {}, {}, {}, 0, RenderLoadAction::Clear,
                                                    Rect{0, 0, 10, 10});
    ASSERT_EQ(commands.size(), 5u);
    EXPECT_EQ(std::get<SetRenderTargetCommand>(commands[1]).Load, RenderLoadAction::Load);
    EXPECT_TRUE(std::holds_alternative<SetViewportCommand>(commands[2]));
    EXPECT_TRUE(std::holds_alternative<ClearRenderTargetCommand>(commands[3]));
}

TEST(ABParsing, TheFlagBeginsAtTheFirstMark)
{
    struct
    {
        const char *Text, *Path;
        std::optional<std::string_view> Flag;
    } cases[] = {
        {"Configs/Sword#B", "Configs/Sword", "B"},
        {"Sword#", "Sword", ""},
        {"a#b#c", "a", "b#c"},
        {"Sword", "Sword", std::nullopt},
    };
    for (auto& c : cases)
        EXPECT_EQ(ABParsing::Parse(c.Text), (ABParsing::Parts{c.Path, c.Flag})) << c.Text;
}

TEST(EnumFlagAttribute, FlagsAreTheContainedMembersInOrder)
{
    Types().Add<Sides>();
    using EnumFlags::EnumFlagAttribute;
    EXPECT_EQ(EnumFlagAttribute::GetFlags(Sides::AB), (std::vector{Sides::None, Sides::A, Sides::B, Sides::AB}));
    EXPECT_EQ(EnumFlagAttribute::GetFlags(Sides::B), (std::vector{Sides::None, Sides::B}));
}

}
