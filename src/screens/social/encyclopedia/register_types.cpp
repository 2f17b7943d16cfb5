/*
 * Adds the encyclopedia's views to the type table and registers a content check for item stats.
 * The check first gathers the stats that have a config, then reports each wearable item's level
 * that uses another one.
 */
#include "screens/social/encyclopedia/register_types.h"

#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/stats/stat_config.h"
#include "engine/assets/content_checks.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "screens/cards/stat_views.h"
#include "screens/social/encyclopedia/article_views.h"
#include "screens/social/encyclopedia/zarvikopedia_presenter.h"

#include <set>

namespace App::Client::Meta::Views
{

// No screen can show a stat that has no name and icon.
static void CheckStatsOfItems(Lib::Engine::ContentInspection& content)
{
    // Must be complete before the items are looked at, so all ItemsConfig contents are gathered in
    // a pass of their own.
    std::set<Mechanic::Battle::Impl::Shared::Configs::StatType> known;
    content.ForEach<Configs::ItemsConfig>([&](Configs::ItemsConfig& items) {
        // Empty entries are skipped, not reported.
        for (auto& setting : items.ItemDiffSettings)
            if (setting)
                known.insert(setting.DefaultConfig()->Stat);
    });
    content.ForEach<Configs::AWearableMetaItemConfig>([&](Configs::AWearableMetaItemConfig& item) {
        // Each level is checked by itself: a stat unknown on the first two levels is reported for
        // _levels[0] and again for _levels[1].
        for (std::size_t level = 0; level < item.Levels.size(); ++level)
            for (auto& part : PartsOf(item.Levels[level]))
                if (!known.contains(part.Stat))
                    content.Report(item, Lib::Engine::Format("_levels[{0}]", level), "stats that have a StatConfig",
                                   Lib::Engine::Format("{0}", part.Stat));
    });
}

void RegisterEncyclopediaTypes(Lib::Engine::TypeTable& types)
{
    // The two base views are added as well, since the derived rows name them as bases in their
    // Describe.
    types.Add<BasicsArticleView>();
    types.Add<AdviceArticleView>();
    types.Add<AArticleItemView>();
    types.Add<ConsumableLootArticleView>();
    types.Add<AArticleEquipmentView>();
    types.Add<ItemLootArticleView>();
    types.Add<ItemArmorArticleView>();
    types.Add<LootArticleView>();
    types.Add<ArmorArticleView>();
    types.Add<SectionButton>();
    types.Add<ZarvikopediaPresenter>();
    Lib::Engine::ContentChecks::Add("stats of items", &CheckStatsOfItems);
}

}
