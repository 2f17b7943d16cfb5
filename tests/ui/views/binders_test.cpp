#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "tests/engine_support/localization/spoken_languages.h"
#include "tests/ui/ui_test.h"
#include "ui/views/bool_views.h"
#include "ui/views/stateful_ui_component.h"
#include "ui/views/text_views.h"
#include "ui/views/value_views.h"

namespace Lib::Engine::UI
{

static std::string calls;

struct TracedModel final : IUIComponentModel
{
    void OnEnabled() override { calls += "on "; }
    void OnDisabled() override { calls += "off "; }
    void Dispose() override { calls += "disposed"; }
};

struct TracedPresenter final : StatefulUIComponent<TracedModel>
{
    std::shared_ptr<TracedModel> CreateModel() override { return std::make_shared<TracedModel>(); }
    void StartImpl() override { calls += "start "; }

    void SubscribeToState(CompositeDisposable& disposables) override
    {
        calls += "+ ";
        disposables.Add(std::make_shared<ActionDisposable>([] { calls += "- "; }));
    }

    static void Describe(TypeBuilder<TracedPresenter>& type) { type.Define<SceneBehaviour>({}); }
};

namespace
{

struct Binders : UiTest
{
    Binders()
    {
        AddTypes<TracedPresenter>();
        Languages.English.SetContent(
            {{"hi", "Hello", ""}, {"cats.one", "[COUNT] cat", ""}, {"cats.other", "[COUNT] cats", ""}});
        Languages.Choose(SystemLanguage::English);
    }

    // to the last component that takes it
    template <class T>
    static std::function<void(SceneNode&)> Give(T value)
    {
        return [value](SceneNode& node) {
            std::vector<IInitializable<T>*> views;
            node.FindComponents(views);
            At(views, views.size() - 1)->Init(value);
        };
    }

    static std::string Text(SceneNode& node) { return Part<TextLabel>(node).Caption(); }
    static std::string Red(SceneNode& node) { return Format("{0}", Part<Graphic>(node).GetColor().R); }
    static std::string Usable(SceneNode& node) { return Format("{0}", Part<Selectable>(node).IsInteractable()); }
    static std::string Picture(SceneNode& node) { return Part<Image>(node).GetSprite()->Name(); }

    static std::string Active(SceneNode& node)
    {
        std::string names;
        for (auto& child : node.Children())
            names += child->IsActive() ? child->Name() : "";
        return names;
    }

    SpokenLanguages Languages;
};

}

TEST_F(Binders, ShowTheirValuesOnNodesThatWereNeverActive)
{
    using namespace std::string_literals;
    const auto lamps = R"("children": [{ "name": "a", "BoolToSceneNodeActiveView": {} },
        { "name": "b", "BoolToSceneNodeActiveView": {} }, { "name": "c", "BoolToSceneNodeActiveView": { "_negate": true } }], )"s;
    const auto bar =
        lamps +
        R"("FixedProgressBar": { "_progressBarElements": [{ "_targets": ["@a:BoolToSceneNodeActiveView", null] },
        { "Objects": ["@b:BoolToSceneNodeActiveView"] }, { "_targets": ["@c:BoolToSceneNodeActiveView"] }] })";
    const auto compared = [&](const char* operation) {
        return lamps + R"("IntToBoolViewSelector": { "_referenceNum": 3, "_operation": ")" + operation +
               R"(", "_boolView": { "_targets": ["@a:BoolToSceneNodeActiveView"] } })";
    };
    const auto groups = lamps + R"("IntToSceneNodesActiveView": { "_items": [{ "Value": 1, "SceneNodes": ["@a", "@c"] },
        { "Value": 1, "SceneNodes": ["@b"] }, { "Value": 2, "SceneNodes": ["@c"] }] })";
    const auto ranges = R"("IntToImageSpriteSelectorView": { "_firstThreshold": 10, "_rangeSizes": [5, 5],
        "_sprites": ["Preloaded/s0", "Preloaded/s1", "Preloaded/s2", "Preloaded/s3"] })"s;
    const auto localized = R"("LocalizedGlyphweaveComponent": {}, )"s;
    const auto control = R"("Image": { "hits": true }, "Slider": { "min": 2, "max": 10 }, )"s;

    const struct
    {
        std::string Members;
        std::function<void(SceneNode&)> Init;
        std::string (*Look)(SceneNode&);
        const char* Expected;
    } cases[] = {
        {bar, Give(0), Active, "c"},
        {bar, Give(1), Active, "ac"},
        {bar, Give(9), Active, "ab"},
        {compared("GreaterThan"), Give(3), Active, "bc"},
        {compared("GreaterThan"), Give(4), Active, "abc"},
        {compared("LessThan"), Give(3), Active, "bc"},
        {compared("Equals"), Give(4), Active, "bc"},
        {groups, Give(1), Active, "ac"},
        {groups, Give(5), Active, ""},
        {lamps + R"("BoolToSceneNodeSwitcherView": { "_trueNode": "@a", "_falseNode": "@b" })", Give(false), Active,
         "bc"},
        {ranges, Give(9), Picture, "s0"},
        {ranges, Give(10), Picture, "s1"},
        {ranges, Give(14), Picture, "s1"},
        {ranges, Give(15), Picture, "s2"},
        {ranges, Give(20), Picture, "s3"},
        {R"("BoolToImageSpriteView": { "_trueSprite": "Preloaded/s1" })", Give(true), Picture, "s1"},
        {R"("IntToGwvTextView": {})", Give(1234), Text, "1234"},
        {R"("FloatToGwvTextView": {})", Give(0.5f), Text, "0.50"},
        {R"("IntToLocalizedTextView": "{{cats}}")", Give(2), Text, "2 cats"},
        {localized + R"("StringToGwvTextView": {})", Give("{{hi}}"s), Text, "{{hi}}"},
        {localized + R"("StringToGwvTextView": "LocalizedKey")", Give("hi"s), Text, "Hello"},
        {localized +
             R"("StringToGwvTextView": { "_textSetMode": "ParameterForAFormatedString", "_format": "{{hi}}, [WHO]",
            "_parameter": "[WHO]" })",
         Give("Anna"s), Text, "Hello, Anna"},
        {localized + R"("BoolToGwvTextSelectorView": { "_textSetMode": "LocalizedString", "_trueValue": "{{hi}}!" })",
         Give(true), Text, "Hello!"},
        {R"("TextLabel": "soon", "TimeLeftToStringView": {})", Give(DateTime()), Text, "soon"},
        {R"("Image": {}, "BoolToGraphicColorView": {})", Give(false), Red, "0"},
        {R"("Image": {}, "ColorToGraphicColorView": {},
            "BoolToColorConvertor": { "_color": { "_targets": ["@:ColorToGraphicColorView"] } })",
         Give(false), Red, "0"},
        {control + R"("BoolToInteractibleView": { "_negate": true })", Give(true), Usable, "False"},
        {control + R"("FloatToSliderValueView": { "_remapRange": { "Min": 100, "Max": 300 } })", Give(150.0f),
         [](SceneNode& node) { return Format("{0}", Part<Slider>(node).Value()); }, "4"},
    };

    Files sprites;
    for (int i = 0; i < 4; ++i)
        sprites[Format("s{0}.asset", i)] = R"({ "$type": "Sprite" })";
    for (auto& c : cases)
    {
        auto& node = StartWith(R"("active": false, )" + c.Members, sprites);
        c.Init(node);
        EXPECT_EQ(c.Look(node), c.Expected) << c.Members;
    }
}

TEST_F(Binders, AnActionReplacesTheOneBefore)
{
    auto& node = StartWith(R"("active": false, "Image": { "hits": true }, "ActionToButtonClickView": {})");
    int clicks = 0;
    for (int worth : {1, 10})
    {
        Give<Delegate<void()>>([&clicks, worth] { clicks += worth; })(node);
        node.SetActive(true);
        Part<Button>(node).Click();
        node.SetActive(false);
    }
    EXPECT_EQ(clicks, 11);
}

TEST_F(Binders, APresenterFollowsStateOnlyWhileItIsOn)
{
    auto& node = StartWith(R"("TracedPresenter": {})");
    RunFrame(0);
    node.SetActive(false);
    node.SetActive(true);
    DestroyNow(node);
    EXPECT_EQ(calls, "on start + - off on + - off disposed");
}

}
