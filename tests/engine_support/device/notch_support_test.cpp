#include "engine/describe/members.h"
#include "engine/device/screen.h"
#include "engine_support/device/notch_support.h"
#include "tests/engine_support/support_test.h"

namespace Lib::Engine::NotchSupport
{

namespace
{

class NotchSupportTest : public SupportTest
{
protected:
    NotchSupportTest()
    {
        Screen::Width = 1000;
        Screen::Height = 500;
    }

    ~NotchSupportTest() override
    {
        Screen::Width = Screen::Height = 0;
        Screen::SetSafeArea({});
    }

    // an element at x, after its first frame
    RectTransform& Place(NotchSupport::Mode mode, float x)
    {
        auto& node = MakeNode("Element");
        node.SetActive(false);
        node.PutComponent(TypeOf<RectTransform>());
        node.GetTransform().SetPosition({x, 20, 0});
        auto support = node.AddComponent<NotchSupport>();
        FindMember(support->Whole(), "_mode", Reach::NonPublic)->Set(mode);
        node.SetActive(true);
        RunFrame(0);
        return *node.FindComponent<RectTransform>();
    }
};

}

TEST_F(NotchSupportTest, TheLargerInsetCountsOnBothSides)
{
    struct
    {
        Rect Safe;
        Vector2 Offsets;
    } cases[] = {
        {{0, 0, 1000, 500}, {0, 0}},
        {{80, 0, 920, 500}, {90, 0}},
        {{20, 0, 900, 470}, {90, 40}},
    };
    for (auto& c : cases)
    {
        Screen::SetSafeArea(c.Safe);
        EXPECT_EQ(GetMaxOffsetsFromSides(), c.Offsets);
    }
    EXPECT_EQ(GetReliableSafeZone(), (Rect{90, 40, 820, 420}));
}

TEST_F(NotchSupportTest, ElementsKeepClearOfTheNotch)
{
    Screen::SetSafeArea(Rect{80, 0, 920, 500});
    using enum NotchSupport::Mode;

    auto& anchored = Place(SetAnchors, 0);
    EXPECT_EQ(anchored.AnchorMin(), Vector2(0.09f, 0));
    EXPECT_EQ(anchored.AnchorMax(), Vector2(0.91f, 1));

    struct
    {
        NotchSupport::Mode Mode;
        float X, ExpectedX, ExpectedWidth;
    } cases[] = {
        {OffsetPosition, 30, 90, 100},       {OffsetPosition, 300, 300, 100},
        {OffsetPosition, 990, 910, 100},     {StretchToLeftSide, 30, 0, 190},
        {StretchToRightSide, 30, 1000, 190}, {static_cast<NotchSupport::Mode>(5), 30, 30, 100},
    };
    for (auto& c : cases)
    {
        auto& element = Place(c.Mode, c.X);
        EXPECT_FLOAT_EQ(element.Position().x, c.ExpectedX) << c.X;
        EXPECT_FLOAT_EQ(element.SizeDelta().x, c.ExpectedWidth) << c.X;
    }
}

}
