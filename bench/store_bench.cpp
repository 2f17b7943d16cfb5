// The bars of the shop and of the season's pass: the real client against the program `meta_server`.

#include "bench/screen_bars.h"
#include "bench/stopped_clock.h"
#include "config/meta/battle_pass_config.h"
#include "meta/states/battle_pass_state.h"
#include "screens/meta_access.h"

namespace
{

using namespace RealClient;
using namespace App::Client::Meta;
using States::BattlePassState;

// Measures the track while points count up over 1,000 stages, then the track, the offers and the
// crates at rest, and at last visits to shop and track in turn. To get so long a track it writes
// into the season and state that the client itself holds. The clock runs during the count and is
// stopped before the screens are measured at rest.
void OpenTrack() { MetaFacade::Current().Router.GoTo(std::make_shared<Routes::MetaBattlePassRoute>()); }

void OpenShop(Routes::StoreFocusState focus)
{
    const auto route = std::make_shared<Routes::MetaStoreRoute>();
    route->FocusState = focus;
    MetaFacade::Current().Router.GoTo(route);
}

void TellPoints(int points)
{
    using Owned = Lib::Basis::ReactiveProperty<std::shared_ptr<BattlePassState>>;
    auto& owned = const_cast<Owned&>(dynamic_cast<const Owned&>(Views::StateOf<BattlePassState>()));
    // Changes the state that is already there and sets it again, so its season with the added
    // stages stays.
    const auto state = owned.Value();
    state->Points = points;
    owned.SetValue(state);
}

// the middle frame of a run along the whole track
double SecondsOfRunningFrame(int stageCount)
{
    auto& season = const_cast<BattlePassState::SeasonConfig&>(*Views::StateOf<BattlePassState>().Value()->Season);
    // Adds stages and never removes any, so the short track must be measured before the long one.
    // At least one stage must exist to continue from.
    for (auto& stages = season.Stages; std::ssize(stages) < stageCount;)
    {
        // Copied first, because adding a stage may move the others in memory.
        const int before = stages.back().Points;
        auto& next = stages.emplace_back();
        // The index counts from 0 and the name from 1: after 30 stages the next has index 30 and
        // the name stage_31.
        next.Index = int(stages.size()) - 1;
        next.StageStartPoints = before;
        next.Points = before + 80;
        next.MetaUid = Format("stage_{0}", stages.size());
        for (auto* reward : {&next.FreeReward, &next.PremiumReward})
        {
            auto gold = std::make_unique<Mechanic::Meta::Configs::CurrencyReward>();
            gold->Type = Mechanic::Store::Model::CurrencyType::Soft;
            gold->Amount = 1000;
            reward->Item = std::move(gold);
        }
    }

    // Starts from zero and at rest, so that the jump to the last stage's points sets off the whole
    // run.
    TellPoints(0);
    Rest(0.5);
    TellPoints(season.Stages.back().Points);
    std::vector<double> frames;
    for (int frame = 0; frame < 60; ++frame)
    {
        const double before = ThreadSeconds();
        PlayFrame();
        frames.push_back(ThreadSeconds() - before);
    }
    std::ranges::sort(frames);
    Rest(1);
    // Of 60 sorted frames it takes the one at index 30, so a few slow ones do not matter.
    return frames[frames.size() / 2];
}

void Measure()
{
    const Answers answers;

    OpenTrack();
    Rest(4);
    // Drawing stays on, so that what this thread does for it is part of the frame's time.
    LeaveOutDrawing(false);
    SecondsOfRunningFrame(30); // warms up
    Bar("a frame of counting points up over 1,000 stages", SecondsOfRunningFrame(1000) * 1e3, 3, "ms");

    StopWallClock();
    MeasureAtRest("the track", answers);
    using enum Routes::StoreFocusState;
    OpenShop(Offer);
    MeasureAtRest("the offers", answers);
    OpenShop(Chest);
    MeasureAtRest("the crates", answers);

    MeasureVisits({{"shop", [] { OpenShop(Chest); }}, {"track", OpenTrack}});
}

}

int main() { return MeasureMenusOf("tests/meta/shopper.json", "00000039-0000-4000-8000-000000000001", Measure); }
