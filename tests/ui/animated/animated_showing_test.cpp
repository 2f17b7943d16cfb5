#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas_group.h"
#include "tests/ui/ui_test.h"
#include "ui/animated/animated_showing.h"

namespace Lib::Engine::UI::AnimatedElements
{

namespace
{

struct Showing : UiTest
{
    Showing() { AddTypes(); }

    static std::string Fading(const std::string& members = "")
    {
        return R"("CanvasGroup": {}, "AnimatedShowing": { )" + members +
               R"( "_animation": { "$type": "FadingAnimation", "_showEase": "Linear", "_hideEase": "Linear" } })";
    }
};

}

TEST_F(Showing, AnswersEachRequestByItsState)
{
    const struct
    {
        const char *Node, *Members;
        bool Request;
        float AlphaHalfway; // below 0: nothing plays
        bool IsActiveAtLast;
    } cases[] = {
        {"", "", true, -1, true},
        {"", "", false, 0.5f, false},
        {"", R"("_hiddenAtStart": true,)", true, 0.5f, true},
        {"", R"("_isShown": false,)", false, -1, false}, // switched off by its start
        {R"("active": false,)", "", true, 0.5f, true},
        {R"("active": false,)", "", false, 0.5f, false},
        {R"("active": false,)", R"("_isShown": false,)", true, 1, true}, // from the look that it has
        {R"("active": false,)", R"("_isShown": false,)", false, -1, false},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(std::string(c.Node) + c.Members + (c.Request ? " show" : " hide"));
        auto& node = StartWith(c.Node + Fading(c.Members));
        auto& showing = Part<AnimatedShowing>(node);
        int plays = 0, ends = 0;
        showing.OnPlayTransition.Add([&](bool isShown) { plays += isShown == c.Request; });
        showing.OnTransitionCompleted.Add([&](bool isShown) { ends += isShown == c.Request; });

        const auto task = showing.AnimateIsShown(c.Request).Task();
        const bool isPlaying = c.AlphaHalfway >= 0;
        Pass(0.1);
        EXPECT_EQ(task.IsDone(), !isPlaying);
        EXPECT_FLOAT_EQ(Part<CanvasGroup>(node).Alpha(), isPlaying ? c.AlphaHalfway : 1);
        Pass(0.1);
        EXPECT_EQ(ResultOf(task), c.Request);
        EXPECT_EQ(plays, isPlaying);
        EXPECT_EQ(ends, isPlaying);
        EXPECT_EQ(node.IsActive(), c.IsActiveAtLast);
        EXPECT_EQ(showing.IsShown(), c.Request);
        EXPECT_EQ(Part<CanvasGroup>(node).IsInteractable(), c.Request || !isPlaying);
    }
}

TEST_F(Showing, SettingEndsInTheSameFrame)
{
    auto& node = StartWith(Fading());
    auto& showing = Part<AnimatedShowing>(node);
    showing.SetIsShown(false);
    EXPECT_TRUE(showing.InTransition());
    RunFrame(0);
    EXPECT_FALSE(showing.InTransition() || node.IsActive());

    auto& hidden = StartWith(Fading(R"("_hiddenAtStart": true,)"));
    RunFrame(0);
    EXPECT_FALSE(hidden.IsActive());
    EXPECT_EQ(Part<CanvasGroup>(hidden).Alpha(), 0);
}

TEST_F(Showing, ANewRequestGoesOnFromWhereTheLastStands)
{
    auto& node = StartWith(R"("AnimatedShowing": { "_animation": { "$type": "AnchoredMovingShowAnimation",
        "_hideTranslation": [0, 100], "_hideEase": "Linear", "_showEase": "Linear" } })");
    auto& showing = Part<AnimatedShowing>(node);
    const auto task = showing.AnimateIsShown(false).Task();
    Pass(0.1);
    showing.AnimateIsShown(true);
    Pass(0.1);
    EXPECT_FLOAT_EQ(FindRect(node)->AnchoredPosition().y, 25);
    Pass(0.1);
    EXPECT_EQ(FindRect(node)->AnchoredPosition().y, 0);
    EXPECT_EQ(ResultOf(task), true);
}

TEST_F(Showing, ChildrenInACircleAreReachedOnceAndFirst)
{
    auto& node = StartWith(R"("children": [
        { "name": "A", "AnimatedShowing": { "_children": [null, "@B"], "_animation": { "$type": "ImmediateToggleAnimation" } } },
        { "name": "B", "AnimatedShowing": { "_children": ["@A"], "_animation": { "$type": "ImmediateToggleAnimation" } } }])");
    std::string order;
    for (auto* name : {"A", "B"})
        Part<AnimatedShowing>(node, name).OnTransitionCompleted.Add([&order, name](bool) { order += name; });
    Part<AnimatedShowing>(node, "A").AnimateIsShown(false);
    Part<AnimatedShowing>(node, "B").SetIsShown(true);
    EXPECT_EQ(order, "BAAB");
}

}
