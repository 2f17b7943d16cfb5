// The bars of the leagues' screens and of those after a match: the real client against the program `meta_server`.

#include "app/meta/micro_league_routes.h"
#include "bench/screen_bars.h"
#include "bench/stopped_clock.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/micro_league_config.h"
#include "config/meta/micro_league_with_stages_config.h"
#include "engine/ui/lists/list_adapter.h"
#include "meta/leagues/micro_league_service.h"
#include "meta/matching/matching_messages.h"
#include "screens/leagues/ladder/meta_league_model.h"
#include "screens/meta_access.h"
#include "ui/loop_scroll/loop_scroll_rect.h"

#include <sys/wait.h>

namespace
{

using namespace RealClient;
using namespace App::Client::Meta;
using namespace Routes;
using Mechanic::Meta::CurrentConfig;

template <class TRoute>
void Open(TRoute route = {})
{
    MetaFacade::Current().Router.GoTo(std::make_shared<TRoute>(std::move(route)));
}

void OpenLadder()
{
    Open<MetaLeagueRoute>();
    Views::PublishMessage<Views::MetaLeagueShowLeagueMessage>({"mage"});
}

void OpenProgress()
{
    MetaMatchResultProgressRoute route;
    route.Kills = 7;
    route.Place = 3;
    route.LeaguePoints = 12;
    route.LootPoints = 40;
    route.BonusLootPoints = 20;
    route.PlayerClass = CurrentConfig().Classes->GetPlayerClassByMetaUid("melee");
    Open(route);
}

void OpenReward()
{
    MetaMatchRewardRoute route;
    route.IsVictory = true;
    route.LeaguePoints = 12;
    route.LootPoints = 40;
    Open(route);
}

void OpenPrize()
{
    Open(
        MetaMicroLeaguesRewardRoute({"Winner", 90, 1, false}, CurrentConfig().MicroLeagueConfig->GetRewardForPlace(1)));
}

void OpenPromotion()
{
    auto& leagues = CurrentConfig().MicroLeagueWithStagesConfig->Leagues;
    Open(MetaMicroLeaguesWithStagesRewardUpRoute({leagues.front().MetaUid, 2}, {"Winner", 90, 1, false},
                                                 leagues.front().Rewards.front().Config(),
                                                 {leagues.front().MetaUid, 1}));
}

// to the end and back, twice: the first time warms up
double NodesMadeBy(const std::function<void(int frame)>& fling)
{
    double before = 0;
    for (int round = 0; round < 2; ++round)
    {
        before = Census()["nodes"];
        for (int frame = 0; frame < 240; ++frame, PlayFrame())
            fling(frame);
    }
    return Census()["nodes"] - before;
}

void MeasureEach(const ScreenList& screens)
{
    StopWallClock();
    const Answers answers;
    for (auto& [name, open] : screens)
    {
        open();
        MeasureAtRest(name, answers);
    }
    MeasureVisits(screens);
}

void MeasureLadders()
{
    OpenLadder();
    Rest(4);
    auto& strip = *FindFirst<UI::LoopScroll::LoopHorizontalScrollRect>();
    Bar("flinging the strip: new nodes",
        NodesMadeBy([&](int frame) { strip.SetVelocity({frame < 120 ? -2400.f : 2400.f, 0}); }), 0);

    Open<MetaLeaderboardRoute>();
    Rest(4);
    auto& rows = *FindFirst<ListAdapter>();
    Bar("flinging 100 rows: new nodes",
        NodesMadeBy([&](int frame) { rows.SetPosition(1 - std::abs(frame - 120) / 120.0); }), 0);

    MeasureEach({{"ladder", OpenLadder}, {"leaderboard", [] { Open<MetaLeaderboardRoute>(); }}});
}

void MeasurePlainTournament()
{
    // queueing makes it, and the next view shows it
    Views::PublishMessage<Mechanic::Matching::Messages::EnqueueUserToMatchMessage>();
    PlayUntil([] {
        MetaFacade::Current().MicroLeagueService().Invalidate();
        Rest(0.5);
        return Views::StateOf<States::MicroLeagueState>().Value()->IsActive();
    });
    Views::PublishMessage<Mechanic::Matching::Messages::DequeueUserFromMatchingMessage>();
    Rest(1);

    MeasureEach({{"tournament", [] { Open<MetaMicroLeaguesRoute>(); }},
                 {"its prize", OpenPrize},
                 {"result of a match", OpenProgress},
                 {"reward of a match", OpenReward}});
}

void MeasureStagedTournament()
{
    MeasureEach({{"tournament with stages", [] { Open<MetaMicroLeaguesRoute>(); }}, {"promotion", OpenPromotion}});
}

// in a process of its own: a client keeps the flags of its first login
bool Holds(const char* fixture, const char* account, void (*measure)())
{
    const pid_t process = fork();
    if (process == 0)
        std::exit(MeasureMenusOf(fixture, account, measure));
    int status = 1;
    waitpid(process, &status, 0);
    return status == 0;
}

}

int main()
{
    constexpr auto crowd = "tests/meta/crowd.json", climbers = "tests/meta/climbers.json";
    bool all = Holds(crowd, "00000003-0000-4000-8000-000000000901", MeasureLadders);
    all &= Holds(climbers, "00000040-0000-4000-8000-000000000001", MeasurePlainTournament);
    all &= Holds(climbers, "00000040-0000-4000-8000-000000000004", MeasureStagedTournament);
    return all ? 0 : 1;
}
