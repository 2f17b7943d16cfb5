#include "screens/store/loot/register_types.h"

#include "config/meta/ad_configs.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"
#include "screens/store/loot/all_items_view.h"
#include "screens/store/loot/chest_contents.h"
#include "screens/store/loot/loot_scene_preloader.h"
#include "screens/store/loot/meta_loot_box_view.h"
#include "screens/store/loot/meta_loot_open_presenter.h"
#include "screens/store/loot/meta_receive_reward_presenter.h"
#include "screens/store/mega_crate/megacrate_modal_view.h"
#include "screens/store/mega_crate/megacrate_presenter.h"

namespace App::Client::Meta::Views::MetaLootBox
{

using namespace Lib::Engine;
using Mechanic::Meta::Configs::AdMegacrateConfig;

// on the way to the mega crate
static void CheckDotOfEachAd(ContentInspection& content)
{
    content.ForEach<AdMegacrateConfig>([&](const AdMegacrateConfig& crate) {
        content.ForEach<Megacrate::MegacrateProgressView>([&](const Megacrate::MegacrateProgressView& view) {
            if (view.DotCount() < crate.ImpressionsRequired)
                content.Report(view, "_adDots", Format("{0} dots", crate.ImpressionsRequired),
                               Format("{0}", view.DotCount()));
        });
    });
}

void RegisterLootTypes(Lib::Engine::TypeTable& types)
{
    types.Add<LootSceneRoot>();
    types.Add<LootScenePreloader>();
    types.Add<MetaLootOpenPresenter>();
    types.Add<AllItemsView>();
    types.Add<MetaLootOpenFinalView>();
    types.Add<MetaReceiveRewardPresenter>();
    types.Add<MetaLootBoxView>();

    types.Add<MetaStore::ChestContentSectionView>();
    types.Add<MetaStore::ChestContentPopupPresenter>();

    types.Add<Megacrate::AdProgressDotView>();
    types.Add<UI::InitializableRef<Megacrate::AdProgressDotState>>();
    types.Add<Megacrate::MegacrateProgressView>();
    types.Add<Megacrate::MegacrateView>();
    types.Add<Megacrate::MegacrateModalView>();
    types.Add<Megacrate::MegacratePresenter>();
    ContentChecks::Add("dots of ads", &CheckDotOfEachAd);
}

}
