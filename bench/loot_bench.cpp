// What opening chests costs: the menus on canned answers, with boxes that come from nowhere.

#include "app/meta/meta_receive_reward_route.h"
#include "app/meta/meta_routes.h"
#include "bench/staged_menus.h"
#include "engine/loop/streams/combine.h"
#include "engine/tween/tween_statistics.h"
#include "screens/store/offers/offer_banners.h"

namespace
{

using namespace StagedMenus;
using namespace Views::MetaLootBox;
using Api::Protocol::Message::HttpResponse::Models::LootItemType;

// Opens loot boxes on the staged menus, lets each clip play and goes back twice, past the cards
// and the list. What is alive after 5 boxes is then compared with what is alive after 95 more, and
// any difference counts against a bar of 0. The frame time of one clip comes last.
constexpr int ClipFrames = 2 * FramesPerSecond;

void OpenBox(const char* crate)
{
    const auto route = std::make_shared<Routes::MetaReceiveRewardRoute>();
    route->Rewards = Just(LootBox{{{"soft", LootItemType::Currency, 50}}, crate, false});
    MetaFacade::Current().Router.GoTo(route);
    RunFrames(1);
}

void Leave()
{
    PressBackKey();
    RunFrames(FramesPerSecond);
}

void LeaveBox()
{
    Leave(); // the cards
    Leave(); // the list
}

std::map<std::string, double> CensusAfter(int boxes)
{
    LeaveOutDrawing(true);
    constexpr const char* Crates[] = {"bronze_crate", "diamond_crate", "barbarian_crate", "mega_crate"};
    for (int box = 0; box < boxes; ++box)
    {
        OpenBox(Crates[box % std::size(Crates)]);
        RunFrames(ClipFrames + FramesPerSecond);
        LeaveBox();
    }
    // Quiet seconds, so that what still winds down after the last box isn't counted.
    RunFrames(5 * FramesPerSecond);
    LeaveOutDrawing(false);

    auto counts = Census();
    counts["tweens"] = LiveTweenCount();
    return counts;
}

void Measure()
{
    if (FindFirst<Views::Offers::OfferPopupBannerView>()) // an offer greets who is new to the device
        Leave();

    const auto few = CensusAfter(5);
    // The boxes add up in one process, 5 + 95 = 100. A name that the first census lacks makes at()
    // throw.
    for (auto& [name, count] : CensusAfter(95))
        Bar(Format("{0} after 100 boxes, more or fewer than the {1} after 5", name, few.at(name)),
            std::abs(count - few.at(name)), 0);

    OpenBox("diamond_crate");
    MeasureFrameTime("the chest's clip", ClipFrames, 0.5);
    LeaveBox();
}

}

int main() { return MeasureMenus(Measure); }
