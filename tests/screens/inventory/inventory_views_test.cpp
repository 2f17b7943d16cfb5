#include "config/classes/player_class_config.h"
#include "engine/scene/node_paths.h"
#include "engine/scene/scene_search.h"
#include "engine/ui/controls/slider.h"
#include "screens/inventory/classes/class_level_up_views.h"
#include "screens/inventory/improvement/progress_views.h"
#include "tests/screens/inventory/wardrobe_test.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

TEST_F(WardrobeTest, BadgeAndBarEndAtEachPreviewAlsoWhenTheLastOneStillRan)
{
    LogIn();
    const auto route = std::make_shared<Routes::MetaItemImproveRoute>();
    const auto cap = *(route->Item = *Inventory()->Items.GetByMetaUid("leather_cap"));
    Await([&] { MetaFacade::Current().Router.GoTo(route); });
    RunFor(1);
    const auto view = FindFirst<ImprovementProgressView>();
    auto node = [&](std::string_view path) { return FindNodes(view->Node(), path).at(0); };
    auto text = [&](std::string_view path) { return node(path)->FindComponent<TextLabel>()->Caption(); };

    // levels take 100, 400, 800 and 1600
    const struct
    {
        int Experience, Level;
        const char* Figures;
        float Filled;
    } previews[] = {
        {50, 1, "50/100", 0.5f},
        {200, 2, "200/100", 0.25f},
        {1700, 4, "1700/100", 0.25f},
        {100, 2, "100/100", 0},
    };
    for (const bool isInterrupted : {false, true})
        for (auto& [experience, level, figures, filled] : previews)
        {
            if (isInterrupted)
            {
                view->Init(cap, 700, 3);
                RunFor(0.2);
            }
            view->Init(cap, experience, level);
            RunFor(5);
            EXPECT_EQ(text("Badge/Mark/Label"), std::to_string(level));
            EXPECT_EQ(text("Bar/Figures"), figures);
            EXPECT_NEAR(node("Bar/Preview")->FindComponent<Slider>()->Value(), filled, 0.001) << figures;
        }

    // the figures of a reached level are no count from those of the preview
    auto risen = cap;
    risen.Level = 2;
    view->Init(risen, 0, 2);
    RunFor(0.1);
    EXPECT_EQ(text("Bar/Figures"), "0/400");
}

TEST_F(WardrobeTest, AClassLevelListsOnlyWhatChangesWithTheMainStatsFirst)
{
    LogIn();
    auto& config = *Inventory()->Classes.Equipped()->Config;
    auto changes = [&](int from, int to) {
        std::vector<std::pair<Configs::StatType, float>> rows;
        for (auto& row :
             ClassLevelDiffStatListView::GetStatsToDisplay(config.GetStatsForLevel(from), config.GetStatsForLevel(to)))
            rows.emplace_back(row.Stat.Type(), row.DiffValue);
        return rows;
    };
    using enum Configs::StatType;
    EXPECT_TRUE(changes(1, 1).empty());
    const auto up = changes(1, 2), down = changes(2, 1);
    ASSERT_EQ(up.size(), 3u);
    EXPECT_TRUE(up[0].first == HealthMax && up[0].second > 0) << up[0].second;
    EXPECT_TRUE(down[1].first == Attack && down[1].second < 0) << down[1].second;
    EXPECT_EQ(up[1].second, -down[1].second);
}

}
