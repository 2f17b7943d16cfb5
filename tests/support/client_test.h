#pragma once

#include "app/client/client_app.h"
#include "app/main_object.h"
#include "app/meta/meta_facade.h"
#include "engine/base/type_name.h"
#include "engine/loop/application.h"
#include "engine/scene/scene_loading.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/text_label.h"
#include "importers.h"
#include "meta/matching/best_server_region_detector.h"
#include "tests/support/program_test.h"
#include "tests/support/scripted_peer.h"
#include "ui/i_ui_host.h"
#include "ui/modals/loading_screen_view.h"

// A test with the game's content and its whole client, without a display.
class ClientTest : public ProgramTest
{
protected:
    using ClientApp = App::Client::ClientApp;
    using MetaFacade = App::Client::Meta::MetaFacade;
    using LoadingScreenView = Lib::Engine::UI::ModalWindows::LoadingScreenView;

    // files in place of those of content/, or beside them; an empty text takes one away
    using Changes = std::map<std::string, std::string>;

    explicit ClientTest(Changes changes = {})
    {
        // the game's own log would replace ours when a scene opens
        SetStartupHooks(Lib::Engine::StartupStage::AfterFirstScene, {});
        Preload::End();
        if (changes.empty())
        {
            StartAuthoredContent();
            return;
        }
        RegisterAllImporters();
        ContinueWithContent(
            StartContent(std::make_unique<ChangedContent>(std::move(changes)), Lib::Engine::FileForm::Source));
    }

    ~ClientTest() override
    {
        Lib::Engine::DestroyAllScenes();
        Mechanic::Matching::Impl::Client::BestServerRegionDetector::Reset();
    }

    // The first time from the boot scene, then as a new run. It returns when the login has begun.
    static void StartClient(std::vector<std::string> options)
    {
        options.insert(options.end(), {"--mode", "clientOnly"});
        SetCommandLine(std::move(options));
        Mechanic::Matching::Impl::Client::BestServerRegionDetector::Reset();
        if (ClientApp::InstanceExists())
            return App::Main::Instance().Launch();

        Lib::Engine::LoadScene(Lib::Engine::BootScene, Lib::Engine::SceneMode::Single);
        RunUntil([] { return ClientApp::InstanceExists(); });
    }

    // Time flies, but crawls while the loading screen only waits: so no time limit runs out on a busy machine.
    static void PlayUntil(const std::function<bool()>& condition)
    {
        using namespace Lib::Engine;
        double before = Clock::RealNow();
        RunUntil([&] {
            const double now = Clock::RealNow();
            const double crawl = std::min((now - std::exchange(before, now)) / 4, 0.05);
            const auto screen = FindFirst<LoadingScreenView>();
            const bool isWaiting = screen && screen->Node().FindComponent<CanvasGroup>()->Alpha() >= 1 &&
                                   !UI::IUiHost::Instance().CanHideLoading();
            RunFrame(isWaiting ? crawl : 0.05);
            return condition();
        });
    }

    // the class of the menus' route
    static std::string Route()
    {
        const auto route = MetaFacade::Current().Router.CurrentRoute().Value();
        auto& shown = *route;
        return Lib::Engine::ShortTypeName(typeid(shown));
    }

    // whether an active label has this in its caption
    static bool Shows(std::string_view text)
    {
        std::vector<Lib::Engine::TextLabel*> labels;
        Lib::Engine::FindAll(labels);
        return std::ranges::any_of(labels, [&](auto* label) { return label->Caption().contains(text); });
    }

private:
    struct ChangedContent final : Lib::Engine::DiskFolder
    {
        const Changes Changed;

        explicit ChangedContent(Changes changes) : DiskFolder("content"), Changed(std::move(changes)) {}

        std::vector<std::string> List() const override
        {
            auto paths = DiskFolder::List();
            std::erase_if(paths, [&](auto& path) { return Changed.contains(path); });
            for (auto& [path, text] : Changed)
                if (!text.empty())
                    paths.insert(std::ranges::lower_bound(paths, path), path);
            return paths;
        }

        std::string Read(const std::string& path) const override
        {
            return Changed.contains(path) ? Changed.at(path) : DiskFolder::Read(path);
        }
    };
};
