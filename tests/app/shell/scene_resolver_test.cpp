#include "app/scenes/scene_resolver.h"

#include "app/boot/boot_loading_stages.h"
#include "core/bus/message_pub_sub.h"
#include "engine/ui/canvas/canvas_group.h"
#include "tests/support/client_test.h"
#include "ui/i_ui_host.h"

namespace Lib::Scene
{

using namespace Engine;

namespace
{

std::string story;

struct Facade final : ISceneFacade
{
    std::vector<std::string> Scenes;

    explicit Facade(std::vector<std::string> scenes) : Scenes(std::move(scenes)) {}

    std::string_view SceneName() const override { return Scenes.back(); }
    std::vector<std::string> GetSceneLoadQueue() const override { return Scenes; }
    bool CanHideLoading() const override { return true; }
    void OnSceneLoaded() override {}
    void OnResolved() override { story += Format("active {0}\n", ActiveScene()->Name()); }
    void Dispose() override { story += Format("disposed {0}\n", SceneName()); }
    ASceneScope* FindScope(const std::type_info&) override { return nullptr; }
};

}

class SceneResolverTest : public ClientTest, public ISceneHolder, public UI::IUiHost
{
protected:
    SceneResolver Resolver{*this};
    Basis::Unsubscriber Listening;

    SceneResolverTest()
        : ClientTest({{"Scenes/Map.scene", R"({ "roots": [] })"}, {"Scenes/Hud.scene", R"({ "roots": [] })"}})
    {
        EXPECT_TRUE(LoadGameConfigs());
        App::Boot::LocalizationLoadingStage translations;
        RunUntil([&] { return translations.LoadTask().IsDone(); });

        story.clear();
        auto& bus = Basis::MessagePubSub::Instance();
        bus.Subscribe<SceneResolveStartedMessage>([](auto&) { story += "started\n"; });
        bus.Subscribe<SceneResolvedMessage>([this](auto& message) { Note("resolved", *message.Facade); });
        AddTo(SceneLoaded().Add([this](SceneInstance& scene) {
            const auto cover = FindFirst<LoadingScreenView>()->Node().FindComponent<CanvasGroup>()->Alpha();
            Note(Format("{0} behind {1}", scene.Name(), cover), *Resolver.PendingFacade());
        }),
              Listening);
    }

    void Note(const std::string& what, const ISceneFacade& facade) const
    {
        story += what + (Resolver.PendingFacade() ? ", pending" : "") +
                 (facade.Transitioned.Count() ? ", listened to" : "") + "\n";
    }

    void ReplaceScene(const FacadePtr& facade) override { Note("replaced", *facade); }

    bool CanHideLoading() const override { return true; }
    std::shared_ptr<UI::ModalWindows::IModalSetting> MakeConfirmation(std::string, std::string,
                                                                      Delegate<void()>) override
    {
        return nullptr;
    }
    bool IsInMeta() const override { return false; }
    void JoinBattle(const std::string&, std::uint32_t, const std::string&) override {}
    void SwitchToNewMeta(const std::string&, std::uint32_t) override {}
    void OpenTutorial() override {}
    void Launch() override {}
};

TEST_F(SceneResolverTest, SwitchesInOrderBehindTheLoadingScreen)
{
    const auto first = std::make_shared<Facade>(std::vector<std::string>{"Map", "Hud"});
    Resolver.Resolve(first);
    PlayUntil([&] { return !Resolver.PendingFacade(); });
    EXPECT_EQ(std::exchange(story, ""), "started\n"
                                        "Map behind 1, pending\n"
                                        "Hud behind 1, pending\n"
                                        "replaced, pending\n"
                                        "resolved, listened to\n"
                                        "active Hud\n");

    first->Transitioned.Raise(std::make_shared<Facade>(std::vector<std::string>{"Nowhere", "Hud"}));
    EXPECT_EQ(first->Transitioned.Count(), 0);
    PlayUntil([] { return Shows("Loading failed."); });
    RunFor(2);
    EXPECT_EQ(story, "started\n");
    EXPECT_TRUE(LoadingScreenView::IsShown());
    EXPECT_EQ(std::ranges::count(Log.Lines(), "Exception: Scene loading failed!"), 1);
}

}
