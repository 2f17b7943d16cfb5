#pragma once

// What benchmarks of the menus share.

#include "app/meta/meta_routes.h"
#include "bench/allocations.h"
#include "bench/bar.h"
#include "bench/real_client.h"
#include "engine/loop/posted_work.h"
#include "screens/social/squads/squad_invite_presenter.h"
#include "screens/store/offers/offer_banners.h"
#include "ui/modals/loading_screen_view.h"
#include "ui/navigation/go_back_event_trigger.h"

#include <csignal>

namespace RealClient
{

using App::Client::Meta::MetaFacade;

// with a fixture's accounts, on a free port
class MetaServerProgram
{
public:
    explicit MetaServerProgram(const std::filesystem::path& folder,
                               const std::filesystem::path& fixture = "tests/meta/veteran.json")
    {
        std::filesystem::create_directories(folder);
        setenv("BENCH_PROGRAM", BUILD_FOLDER "/meta_server", true);
        setenv("BENCH_DATABASE", (folder / "accounts.db").c_str(), true);
        setenv("BENCH_FIXTURE", fixture.c_str(), true);
        _output = popen(R"(echo $$; exec setpriv --pdeathsig TERM "$BENCH_PROGRAM" --testing --port 0 )"
                        R"(--database "$BENCH_DATABASE" --fixture "$BENCH_FIXTURE" 2>"$BENCH_DATABASE.log")",
                        "r");

        char line[256];
        if (!_output || std::fscanf(_output, "%d", &_process) != 1)
            throw IoError("The meta server can't be started.");
        while (Port.empty() && std::fgets(line, sizeof line, _output))
            if (const std::string text = line; text.contains("listening on "))
                Port = std::to_string(std::stoi(text.substr(text.rfind(':') + 1)));
        if (Port.empty())
            throw IoError("The meta server has ended before it was ready.");
    }

    ~MetaServerProgram()
    {
        kill(_process, SIGTERM);
        pclose(_output);
    }

    std::string Port;

private:
    FILE* _output = nullptr;
    int _process = 0;
};

inline bool ShowsMainRoute()
{
    auto* facade = MetaFacade::Find();
    return facade && !UI::ModalWindows::LoadingScreenView::IsShown() &&
           dynamic_cast<App::Client::Meta::Routes::MetaMainRoute*>(facade->Router.CurrentRoute().Value().get());
}

// on the main route of an account that is new to this device, which its first offer greets
inline void EnterMenus()
{
    PlayUntil(ShowsMainRoute);
    PlayUntil([] { return bool(FindFirst<App::Client::Meta::Views::Offers::OfferPopupBannerView>()); });
    UI::Navigation::GoBackEventTrigger::Instance().TriggerGoBack();
    Rest(0.5);
}

// The fewest of some stretches: heartbeats and uploads of telemetry fall into the others.
inline double AllocationsOfIdleFrames()
{
    // on every screen it asks the server for invitations, every few seconds
    const auto invitations = FindFirst<App::Client::Meta::Views::Squads::SquadInvitePresenter>();
    if (invitations)
        invitations->SetEnabled(false);

    std::size_t fewest = SIZE_MAX;
    // countdowns and single calls of a running login fall into some
    for (int stretch = 0; stretch < 12; ++stretch)
    {
        WaitForPostedWork(0.05);
        RunFrame(0);
        const auto before = ThreadAllocationCount;
        for (int frame = 0; frame < 1000; ++frame)
            RunFrame(1.0 / 2000);
        fewest = std::min(fewest, ThreadAllocationCount - before);
    }
    if (invitations)
        invitations->SetEnabled(true);
    return double(fewest);
}

}
