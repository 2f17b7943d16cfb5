#include "engine/ui/canvas/canvas.h"
#include "engine_support/localization/localized_component_extension.h"
#include "tests/engine/scene/recorder.h"
#include "tests/engine_support/localization/spoken_languages.h"

using namespace Lib::Engine;
using namespace Lib::Localization;

namespace
{

class LocalizedLabel : public SceneTest
{
protected:
    LocalizedLabel()
    {
        Languages.English.SetContent({{"hello", "Hello", ""}, {"bye", "Bye", ""}});
        Languages.Russian.SetContent({{"hello", "Privet", ""}});

        Node = &MakeNode("Label");
        Label = Node->AddComponent<TextLabel>();
        Label->SetCaption("{{hello}}!");
        Localized = Node->AddComponent<LocalizedGlyphweaveComponent>();
    }

    SpokenLanguages Languages;
    Ref<SceneNode> Node;
    Ref<TextLabel> Label;
    Ref<LocalizedGlyphweaveComponent> Localized;
};

}

TEST_F(LocalizedLabel, KeepsItsTextUntilALanguageIsChosen)
{
    RunFrame(0);
    EXPECT_EQ(Label->Caption(), "{{hello}}!");
    Languages.Choose(SystemLanguage::Russian);
    EXPECT_EQ(Label->Caption(), "Privet!");
}

TEST_F(LocalizedLabel, FindsItsTextAfterAChangeBeforeItsStart)
{
    Languages.Choose(SystemLanguage::Russian);
    Languages.Choose(SystemLanguage::English);
    RunFrame(0);
    EXPECT_EQ(Label->Caption(), "Hello!");
}

TEST_F(LocalizedLabel, IsTranslatedBeforeItIsDrawnHoweverLateItCame)
{
    StartCanvases();
    Languages.Choose(SystemLanguage::English);
    Node->SetActive(false);
    SetStepWork(StepKind::LateUpdates, [&] { Node->SetActive(true); });
    RunFrame(0);
    SetStepWork(StepKind::LateUpdates, [] {});
    EXPECT_EQ(Label->Caption(), "Hello!");
}

TEST_F(LocalizedLabel, CatchesUpWhenSwitchedOn)
{
    Languages.Choose(SystemLanguage::English);
    RunFrame(0);
    Node->SetActive(false);
    Languages.Choose(SystemLanguage::Russian);
    EXPECT_EQ(Label->Caption(), "Hello!");
    Node->SetActive(true);
    EXPECT_EQ(Label->Caption(), "Privet!");
}

TEST_F(LocalizedLabel, ShowsWhatScreensSet)
{
    Languages.Choose(SystemLanguage::English);
    SetLocalizedText(*Label, "{{hello}}, [NAME]", {{{"[NAME]", "Ann"}}});
    EXPECT_EQ(Label->Caption(), "Hello, Ann");
    RunFrame(0);
    EXPECT_EQ(Label->Caption(), "Hello, Ann");

    // without values only the next refresh shows it, with those from before
    SetLocalizedText(*Label, "{{bye}}, [NAME]", std::nullopt);
    EXPECT_EQ(Label->Caption(), "Hello, Ann");
    Localized->UpdateContent();
    EXPECT_EQ(Label->Caption(), "Bye, Ann");

    SetLocalizedText(*Label, "[NAME]");
    EXPECT_EQ(Label->Caption(), "[NAME]");

    SetLocalizedKeyOrDisableGo(*Label, "");
    EXPECT_FALSE(Node->IsActive());
    SetLocalizedKeyOrDisableGo(*Label, "hello");
    EXPECT_TRUE(Node->IsActive());
    EXPECT_EQ(Label->Caption(), "Hello");
}
