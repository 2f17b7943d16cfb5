#pragma once

#include "app/client/client_app.h"
#include "app/main_object.h"
#include "app/meta/meta_facade.h"
#include "content_step.h"
#include "engine/base/type_name.h"
#include "engine/loop/application.h"
#include "engine/loop/real_time.h"
#include "engine/scene/scene_loading.h"
#include "engine/ui/text_label.h"
#include "meta/matching/best_server_region_detector.h"
#include "tests/support/program_test.h"
#include "tests/support/scripted_peer.h"
#include "ui/modals/loading_screen_view.h"

#include <atomic>
#include <chrono>

// A test with the game's content and its whole client, without a display. Real time passes at a tenth of its pace
// unless it is skipped, so that no time limit runs out on a busy machine.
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
        RegisterAllImporters();
        ContinueWithContent(
            StartContent(std::make_unique<ChangedContent>(std::move(changes)), Lib::Engine::FileForm::Source));
        Lib::Engine::SetRealTimeSource(&ReadRealTime);
    }

    ~ClientTest() override
    {
        Lib::Engine::DestroyAllScenes();
        Mechanic::Matching::Impl::Client::BestServerRegionDetector::Reset();
        Lib::Engine::SetRealTimeSource(nullptr);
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

    // With frames that take game time, in which the loading screen fades.
    static void PlayUntil(const std::function<bool()>& condition)
    {
        RunUntil([&] { return Lib::Engine::RunFrame(0.02), condition(); });
    }

    static void SkipRealTime(int seconds)
    {
        _skippedSeconds += seconds;
        RunFor(0.1);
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

    static std::int64_t ReadRealTime()
    {
        using namespace std::chrono;
        static const auto start = steady_clock::now();
        return nanoseconds((steady_clock::now() - start) / 10 + seconds(_skippedSeconds.load())).count();
    }

    static inline std::atomic<std::int64_t> _skippedSeconds = 0;
};
