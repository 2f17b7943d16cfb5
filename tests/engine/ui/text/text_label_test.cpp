#include "engine/base/rect_math.h"
#include "engine/base/text.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "engine/ui/layout/fitters.h"
#include "engine/ui/text/glyph.h"
#include "engine/ui/text/inert.h"
#include "tests/engine/ui/text/text_test.h"

#include <random>

using namespace Lib::Engine;

namespace
{

class Text : public TextTest
{
protected:
    float WidthOf(std::string_view text, std::string style = "body") { return AddLabel(text, style).PreferredWidth(); }

    // of each quad
    static std::vector<Color32> ColorsOf(Graphic& graphic)
    {
        std::vector<Color32> colors;
        const auto vertices = graphic.CurrentMesh().Vertices();
        for (std::size_t i = 0; i < vertices.size(); i += 4)
            colors.push_back(vertices[i].Color);
        return colors;
    }
};

}

TEST_F(Text, BreaksShrinksAndIsCut)
{
    // In "body" (32, least 26) and "number" (36, least 26) a digit is 0.58 sizes wide, a blank about 0.2.
    struct
    {
        const char* Style;
        const char* Caption;
        Vector2 Room;
        const char* Shown;
        float Size;
        bool IsCut = false;
        bool HasBrokenWord = false;
    } cases[] = {
        {"body", "000 000 000", {400, 200}, "000 000 000", 32},
        {"body", "000 000   000", {130, 200}, "000 000\n000", 32},
        {"body", "000-000 000", {100, 200}, "000-\n000\n000", 32},
        {"body", "000 -000", {100, 200}, "000\n-000", 32},
        {"body", "0 000\u00A0000", {130, 200}, "0\n000\u00A0000", 32},
        {"body", "0\n\n0\r\n0", {130, 200}, "0\n\n0\n0", 32},
        {"body", "0 0000000000", {170, 200}, "0\n0000000000", 29}, // sooner smaller than broken
        {"body", "0 0000000000", {100, 200}, "0\n000000\n0000", 26, false, true},
        {"body", "000 000 000", {60, 100}, "000\n000\n000", 27},
        {"body", "000 0 0000 000", {75, 70}, "000 0\n000…", 26, true},
        {"number", "00000 00000", {400, 200}, "00000 00000", 36},
        {"number", "0000000000", {175, 200}, "0000000000", 30},
        {"number", "0000000000", {400, 36}, "0000000000", 30},
        {"number", "0000000000", {100, 200}, "00000…", 26, true},
        {"number", "000", {100, 24}, "000", 26}, // its capitals still fit
        {"number", "000", {100, 10}, "", 26, true},
        {"number", "000", {5, 100}, "", 26, true},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(Format("{0} in {1} x {2}", c.Caption, c.Room.x, c.Room.y));
        auto& label = AddLabel(c.Caption, c.Style, c.Room);
        EXPECT_EQ(label.ShownText(), c.Shown);
        EXPECT_EQ(label.ShownSize(), c.Size);
        EXPECT_EQ(label.IsCut(), c.IsCut);
        EXPECT_EQ(label.HasBrokenWord(), c.HasBrokenWord);
    }
}

TEST_F(Text, TagsActAndAllElseIsLetters)
{
    struct
    {
        std::string Caption;
        std::string Shown;
    } cases[] = {
        {"<color=#ffff><size=120%><b><uppercase>маг</uppercase></b> mage", "МАГ mage"},
        {"a: <color=\"white\">b", "a: b"},
        {"</b></color>a</size>", "a"},
        {"<uppercase>a<uppercase>b</uppercase>c</uppercase>d", "ABCd"},
        {"<i>a</i> 1<2>0 <>", "<i>a</i> 1<2>0 <>"},
        {"<color=pink><size=12><size=nan%><color=$none>", "<color=pink><size=12><size=nan%><color=$none>"},
        {"<<b>a<b", "<a<b"},
        {"<sprite name=\"Soft\">5", "\uFFFC5"},
        {"<sprite name=None><sprite name=None>5", "5"},
        {"<b>" + Inert("<size=900%>{{x}}\n[N]"), "<\u2060size=900%>{\u2060{\u2060x}} [\u2060N]"},
    };
    for (auto& c : cases)
    {
        auto& label = AddLabel(c.Caption);
        EXPECT_EQ(label.ShownText(), c.Shown);
        EXPECT_FALSE(label.HasBox()) << c.Caption;
    }
    EXPECT_EQ(Log.Lines(), std::vector<std::string>{"Warning: A text names the sprite None, which no sheet has."});

    auto& plain = AddLabel("<b>{{x}}");
    plain.SetRich(false);
    EXPECT_EQ(plain.ShownText(), "<b>{{x}}");
    EXPECT_EQ(plain.PreferredWidth(), WidthOf(Inert("<b>{{x}}")));
}

TEST_F(Text, AVisibleLineShowsSomethingAndStaysInOneLine)
{
    for (auto* line : {"Ann", " a ", "<b>", "\u200Ba", "\u00E9", "\u3042"})
        EXPECT_TRUE(IsVisibleLine(line)) << line;
    for (auto* line : {"", "  ", "\u200B\u2060\uFEFF", "\u00A0\u2003\u3000\u2800", "\u180E", "\U000E0041", "a\nb",
                       "a\u2028b", "a\r"})
        EXPECT_FALSE(IsVisibleLine(line)) << line;
}

TEST_F(Text, HasTheMeasuresOfItsFontAndTags)
{
    EXPECT_EQ(WidthOf("1111", "title"), WidthOf("8080", "title"));
    EXPECT_LT(WidthOf("AVAVAV"), WidthOf("AAAVVV")) << "kerning";
    EXPECT_GT(WidthOf("<b>Covers your head"), WidthOf("Covers your head"));
    EXPECT_EQ(WidthOf("<b>Battle", "title"), WidthOf("Battle", "title"));
    EXPECT_NEAR(WidthOf("<size=200%>Battle"), 2 * WidthOf("Battle"), 1);
    EXPECT_EQ(WidthOf("<sprite name=Soft>"), 40);
    EXPECT_FLOAT_EQ(AddLabel("a\nb").PreferredHeight(), 2 * 38.4f);
    EXPECT_FLOAT_EQ(AddLabel("<line-height=200%>a\n</line-height>b\nc").PreferredHeight(), 4 * 38.4f);
    EXPECT_FLOAT_EQ(AddLabel("<size=50%><line-height=300%>a\n</line-height></size>b").PreferredHeight(),
                    (0.25f + 1.5f + 0.5f) * 38.4f);

    auto& label = AddLabel("Hero", "title", {400, 200});
    EXPECT_NEAR(CenterOf(label.LetterBounds()).y, 0, 0.01);
    label.SetAlignment(RectAlignment::LowerRight);
    EXPECT_NEAR(MaxOf(label.LetterBounds()).x, 200, 0.01);
    EXPECT_NEAR(CenterOf(label.LetterBounds()).y, -100 + 0.6 * 52, 0.01);

    EXPECT_FALSE(AddLabel("Ёж ☃").HasBox()) << "the fallback has a snowman";
    EXPECT_TRUE(AddLabel("語").HasBox());
    EXPECT_TRUE(AddLabel("a\xFF").HasBox());
    EXPECT_LE(ToCharacters(AddLabel(std::string(5000, '.'), "small", {1e6, 100}).ShownText()).size(), 4000u);
}

TEST_F(Text, OutlinesLieBelowAllLettersAndTheLabelsAlphaCountsForAll)
{
    auto& label = AddLabel("<sprite name=Soft>a<color=#f00>b<color=$gold/50>c</color>d", "number");
    label.SetColor({0, 0, 1, 0.8f});
    const Color32 ink{13, 16, 36, 204}, red{255, 0, 0, 204};
    auto colors = ColorsOf(label);
    colors.resize(8);
    EXPECT_EQ(colors, (std::vector<Color32>{
                          ink, ink, {13, 16, 36, 102}, ink, {0, 0, 255, 204}, red, {255, 210, 87, 102}, red}));
}

TEST_F(Text, ItsRectangleFollowsAndOnlyRealChangesCost)
{
    auto& label = AddLabel("000 000", "body", {70, 10});
    label.Node().AddComponent<ContentSizeFitter>()->SetAxes(RectAxes::Vertical);
    RunFrame(0);
    EXPECT_FLOAT_EQ(RectOf(label).Size().y, 2 * 38.4f);
    RectOf(label).SetSize(RectAxis::Horizontal, 200);
    RunFrame(0);
    EXPECT_FLOAT_EQ(RectOf(label).Size().y, 38.4f);

    auto cost = [&](std::string_view caption) {
        const auto before = CurrentCanvasStatistics();
        label.SetCaption(caption);
        RunFrame(0);
        const auto& now = CurrentCanvasStatistics();
        return Format("{0} {1} {2}", now.Shapings - before.Shapings, now.MeshesBuilt - before.MeshesBuilt,
                      now.Layouts - before.Layouts);
    };
    EXPECT_EQ(cost("000 000"), "0 0 0");
    EXPECT_EQ(cost("123 456"), "1 1 0");
    EXPECT_EQ(cost("1\n2"), "1 1 1");
}

TEST_F(Text, StaysTheSameWhenTheGlyphPagesAreRefilled)
{
    Screen::Width = 960;
    Screen::Height = 540;
    AddLabel("Боевой пропуск", "title");
    auto& flood = AddLabel("ABCDEFGHIJKLMNOPQRSTUVWXYZ", "title", {1e5, 1000});
    flood.SetColor({1, 1, 1, 0});
    flood.SetEnabled(false);
    const auto before = DrawnFrame();
    ASSERT_GT(std::ranges::count(before, Color32::White()), 100);

    // the last of these needs more than a page in one frame
    const auto outdated = Graphic::OutdatedMeshNumber();
    for (int size = 700; size < 706; ++size)
    {
        flood.SetFontSize(static_cast<float>(size));
        flood.CurrentMesh();
    }
    ASSERT_NE(Graphic::OutdatedMeshNumber(), outdated);
    EXPECT_TRUE(DrawnFrame() == before);
}

TEST_F(Text, AnyBytesAndTagsStayInsideTheLabel)
{
    const std::string pieces[] = {"<",
                                  ">",
                                  "</",
                                  "<b>",
                                  "</b>",
                                  "<size=",
                                  "300%>",
                                  "0%>",
                                  "<size=40%>",
                                  "</size>",
                                  "<color=#",
                                  "f0f>",
                                  "<line-height=",
                                  "\"",
                                  "<uppercase>",
                                  "<sprite name=Soft>",
                                  " ",
                                  "\n",
                                  "-",
                                  "fi",
                                  "Wж",
                                  "\u0301\u0301\u0301",
                                  "\u2060",
                                  "مرحبا",
                                  "\xF0\x9F"};
    std::mt19937 random(1);
    auto& label = AddLabel("");
    for (int round = 0; round < 1500; ++round)
    {
        std::string text;
        for (auto count = random() % 30; count > 0; --count)
            text += random() % 6 ? pieces[random() % std::size(pieces)] : std::string(1, static_cast<char>(random()));
        label.SetCaption(text);
        label.SetStyle(random() % 2 ? "body" : "small");
        label.SetRightToLeft(random() % 4 == 0);
        label.SetAlignment(RectAlignment(random() % 9));
        RectOf(label).SetSizeDelta(Vector2(random() % 400, random() % 200));
        label.CurrentMesh();

        const auto bounds = label.LetterBounds();
        const auto area = Widened(RectOf(label).LocalRect(), 0.1f);
        ASSERT_TRUE(bounds.Width == 0 || (IsInside(MinOf(bounds), area) && IsInside(MaxOf(bounds), area))) << text;
        ASSERT_TRUE(IsValidUtf8(label.ShownText()));
    }
    EXPECT_EQ(Log.Lines(), std::vector<std::string>());
}

TEST_F(Text, FilesNameWhatTheThemeHas)
{
    auto faultsOf = [](const std::string& component) {
        MemoryFolder build;
        return FaultsOf({{"A.blueprint", R"({ "components": [{ "$type": "RectTransform" }, )" + component + "] }"}},
                        build);
    };
    const std::pair<const char*, const char*> cases[] = {
        {R"({ "$type": "TextLabel", "style": "titel" })", R"("titel" (the nearest is "title"))"},
        {R"({ "$type": "TextLabel", "color": "$golf" })", R"("$golf" (the nearest is "$gold"))"},
        {R"({ "$type": "TextLabel", "color": "$gold/400" })", R"("$gold/400")"},
        {R"({ "$type": "TextLabel", "text": "<sprite name=Sofd>" })", R"("Sofd" (the nearest is "Soft"))"},
        {R"({ "$type": "Glyph", "glyph": "arrow-lefd" })", R"((the nearest is "arrow-left"))"},
    };
    for (auto& [component, fault] : cases)
    {
        const auto faults = faultsOf(component);
        ASSERT_EQ(faults.size(), 1u) << component;
        EXPECT_TRUE(faults[0].starts_with("A.blueprint") && faults[0].contains(fault)) << faults[0];
    }

    MemoryFolder build;
    const auto faults = FaultsOf({{"Lost.font", R"({ "Package": "fonts-lost", "File": "lost.ttf" })"}}, build);
    ASSERT_EQ(faults.size(), 1u);
    EXPECT_TRUE(faults[0].contains("of the package fonts-lost")) << faults[0];
}

TEST_F(Text, MembersBesideAStyleOverrideIt)
{
    MemoryFolder build;
    FaultsOf({{"A.blueprint", R"({ "components": [{ "$type": "RectTransform" },
        { "$type": "TextLabel", "style": "caption" },
        { "$type": "TextLabel", "color": "$text", "Size": 20, "style": "caption" }] })"}},
             build);
    auto& store = StartContent(std::make_unique<MemoryFolder>(std::move(build)), FileForm::Build);
    std::vector<TextLabel*> labels;
    for (auto& component : store.Load<SceneNode>("A")->Components())
        if (auto* label = dynamic_cast<TextLabel*>(component.get()))
            labels.push_back(label);

    ASSERT_EQ(labels.size(), 2u);
    EXPECT_EQ(labels[0]->GetColor(), Theme::Color("dim"));
    EXPECT_EQ(labels[0]->FontSize(), 26);
    EXPECT_EQ(labels[1]->GetColor(), Color::White());
    EXPECT_EQ(labels[1]->FontSize(), 20);
}
