// What opening chests costs at 1920 x 1080: the real client on canned answers, with boxes that come from nowhere.
//
// It counts what no interface tells, so it is compiled without access control.

#include "app/meta/meta_facade.h"
#include "app/meta/meta_receive_reward_route.h"
#include "app/meta/meta_routes.h"
#include "bench/allocations.h"
#include "bench/staged_client.h"
#include "core/bus/message_pub_sub.h"
#include "engine/assets/living_objects.h"
#include "engine/loop/streams/combine.h"
#include "engine/render/material.h"
#include "engine/scene/scene_search.h"
#include "engine/tween/tween_statistics.h"
#include "screens/store/offers/offer_banners.h"
#include "tests/support/own_folders.h"
#include "ui/navigation/go_back_event_trigger.h"

#include <map>

namespace
{

using namespace Lib::Engine;
using namespace App::Client::Meta;
using namespace App::Client::Meta::Views::MetaLootBox;
using Api::Protocol::Message::HttpResponse::Models::LootItemType;
using Lib::Basis::MessagePubSub;

constexpr int FramesPerSecond = 30;
constexpr int ClipFrames = 2 * FramesPerSecond;

StagedClient client(1.0 / FramesPerSecond);
bool allHold = true;

void Bar(const std::string& what, double figure, double limit, const char* unit = "")
{
    allHold &= PrintBar(what.c_str(), figure, limit, unit);
}

void RunFrames(int count)
{
    for (int frame = 0; frame < count; ++frame)
        client.Frame();
}

void OpenBox(const char* crate)
{
    const auto route = std::make_shared<Routes::MetaReceiveRewardRoute>();
    route->Rewards = Just(LootBox{{{"soft", LootItemType::Currency, 50}}, crate, false});
    MetaFacade::Current().Router.GoTo(route);
    RunFrames(1);
}

void PressBackKey()
{
    UI::Navigation::GoBackEventTrigger::Instance().TriggerGoBack();
    RunFrames(FramesPerSecond);
}

// the median of the processor's seconds, on all cores
double Median(std::vector<double> frames)
{
    std::ranges::sort(frames);
    return frames[frames.size() / 2];
}

std::vector<double> Costs(int count)
{
    std::vector<double> frames(count);
    std::ranges::generate(frames, [] { return client.Frame().Processor; });
    return frames;
}

std::map<std::string, double> CensusAfter(int boxes)
{
    LeaveOutDrawing(true);
    constexpr const char* Crates[] = {"bronze_crate", "diamond_crate", "barbarian_crate", "mega_crate"};
    for (int box = 0; box < boxes; ++box)
    {
        OpenBox(Crates[box % std::size(Crates)]);
        RunFrames(ClipFrames + FramesPerSecond);
        PressBackKey(); // the cards
        PressBackKey(); // the list
    }
    RunFrames(5 * FramesPerSecond);
    LeaveOutDrawing(false);

    std::map<std::string, double> counts{{"tweens", LiveTweenCount()}};
    for (auto* object : LivingObjects())
    {
        counts["nodes"] += dynamic_cast<SceneNode*>(object) != nullptr;
        counts["materials"] += dynamic_cast<Material*>(object) != nullptr;
    }
    // the events of all types of messages are laid out alike
    for (auto& [type, event] : MessagePubSub::Instance()._notifiers)
        counts["subscribers"] += static_cast<const EventList<>*>(event.get())->Count();
    return counts;
}

void MeasureGrowth()
{
    const auto few = CensusAfter(5);
    for (auto& [name, count] : CensusAfter(95))
        Bar(Format("{0} after 100 boxes, more or fewer than the {1} after 5", name, few.at(name)),
            std::abs(count - few.at(name)), 0);
}

void MeasureAgainstBattle()
{
    OpenBox("diamond_crate");
    const double chest = Median(Costs(ClipFrames));
    PressBackKey();
    PressBackKey();

    const auto stage = client.OpenStage({});
    RunFrames(FramesPerSecond);
    const double battle = Median(Costs(ClipFrames));
    std::printf("processor time of a frame: %.1f ms while a chest opens, %.1f ms in a quiet battle\n", chest * 1000,
                battle * 1000);
    Bar("frame time of the chest's clip against a battle's of the same tier", chest / battle, 1, "times");
    client.LeaveBattle();
}

}

int main()
{
    const OwnFolders folders;
    client.Start([] { return double(ThreadAllocationCount); });
    Screen::Width = 1920;
    Screen::Height = 1080;
    RunFrames(5 * FramesPerSecond);
    if (FindFirst<Views::Offers::OfferPopupBannerView>()) // an offer greets who is new to the device
        PressBackKey();

    MeasureGrowth();
    MeasureAgainstBattle();
    StagedClient::Quit();
    return allHold ? 0 : 1;
}
