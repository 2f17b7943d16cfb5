// The bars of the screens of armor, improvement, classes and stats: the real client against the program `meta_server`.

#include "bench/screen_bars.h"
#include "config/items/wearable_item_config.h"
#include "engine/base/files.h"
#include "meta/states/inventory_state.h"
#include "tests/support/own_folders.h"
#include "ui/loop_scroll/loop_scroll_rect.h"

namespace
{

using namespace RealClient;
using namespace App::Client::Meta;

// 2,000 helmets and 20 boots, all of them new
constexpr const char* fixture =
    R"({"accounts": [{"name": "Hoarder", "deviceGuid": "00000038-0000-4000-8000-000000000003",
  "privateMetadata": {"TutorialState": {"_states": {"None": "Completed", "Items": "Completed", "League": "Completed",
  "Battle": "Completed", "Finish": "Completed"}}},
  "items": [{"item": "leather_cap", "count": 2000}, {"item": "leather_boots", "count": 20}]}]})";

std::shared_ptr<Routes::MetaInventoryRoute> ArmorTab(int tab)
{
    auto route = std::make_shared<Routes::MetaInventoryRoute>();
    route->SelectorIndex = tab;
    return route;
}

ScreenList Screens()
{
    const auto improvement = std::make_shared<Routes::MetaItemImproveRoute>();
    auto& inventory = *MetaFacade::Current().GetStateProperty<States::InventoryState>().Value()->Inventory;
    improvement->Item = *inventory.Items.GetByMetaUid("leather_cap");
    return {
        {"armor", [] { MetaFacade::Current().Router.GoTo(ArmorTab(0)); }},
        {"improvement",
         [=] { MetaFacade::Current().Router.GoTo(std::make_shared<Routes::MetaItemImproveRoute>(*improvement)); }},
        {"classes", [] { MetaFacade::Current().Router.GoTo(std::make_shared<Routes::MetaClassSelectionRoute>()); }},
        {"stats", [] { MetaFacade::Current().Router.GoTo(std::make_shared<Routes::MetaCharacterStatsRoute>()); }},
    };
}

struct Fling
{
    double FrameSeconds, NewNodes, RequestsInTwoSeconds;
};

// down and up again and again, for six seconds
Fling FlingThrough(int tab, int framesEachWay, const Answers& answers)
{
    MetaFacade::Current().Router.GoTo(ArmorTab(tab));
    Rest(4);
    auto& list = *FindFirst<UI::LoopScroll::LoopVerticalScrollRect>();
    auto fling = [&](int frames) {
        const double before = ThreadSeconds();
        for (int frame = 0; frame < frames; ++frame)
        {
            list.SetVelocity({0, frame / framesEachWay % 2 ? -4000.f : 4000.f});
            PlayFrame();
        }
        return (ThreadSeconds() - before) / frames;
    };
    fling(60);
    const double nodes = Census()["nodes"], start = Clock::RealNow();
    const int requests = answers.Count;
    const double frameSeconds = fling(360);
    return {frameSeconds, Census()["nodes"] - nodes,
            (answers.Count - requests) / std::ceil((Clock::RealNow() - start) / 2)};
}

void Measure()
{
    const Answers answers;
    for (auto& [name, open] : Screens())
    {
        open();
        MeasureAtRest(name, answers);
    }

    auto few = FlingThrough(2, 30, answers), many = FlingThrough(0, 360, answers);
    for (int again = 0; again < 2; ++again)
    {
        // the least of each: what else runs on the machine only adds to it
        few.FrameSeconds = std::min(few.FrameSeconds, FlingThrough(2, 30, answers).FrameSeconds);
        many.FrameSeconds = std::min(many.FrameSeconds, FlingThrough(0, 360, answers).FrameSeconds);
    }
    std::printf("%.3f ms against %.3f ms a frame, without drawing\n", many.FrameSeconds * 1000,
                few.FrameSeconds * 1000);
    // 1.08 on a quiet machine, up to 1.35 where others use it
    Bar("flinging through 2,000 helmets against 20 boots", many.FrameSeconds / few.FrameSeconds, 1.5, "times");
    Bar("the same: new nodes", many.NewNodes, 0);
    Bar("the same: metadata writes in 2 s", many.RequestsInTwoSeconds, 1);

    MeasureVisits(Screens());
}

}

int main()
{
    const OwnFolders folders;
    std::filesystem::create_directories(folders.Root);
    Files::WriteWhole(folders.Root / "hoarder.json", fixture);
    return MeasureMenusOf(folders.Root / "hoarder.json", "00000038-0000-4000-8000-000000000003", Measure);
}
