#include "screens/store/battle_pass/register_types.h"

#include "config/meta/store_config.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"
#include "screens/store/battle_pass/battle_pass_purchase_presenter.h"
#include "screens/store/battle_pass/battle_pass_rewards_presenter.h"
#include "screens/store/battle_pass/battle_pass_tasks_presenter.h"
#include "screens/store/battle_pass/buy_level_presenter.h"
#include "screens/store/battle_pass/meta_battle_pass_button_presenter.h"
#include "screens/store/battle_pass/meta_battle_pass_presenter.h"

namespace App::Client::Meta::Views::BattlePass
{

using Lib::Engine::ContentInspection;

static void CheckProducts(ContentInspection& content)
{
    using Mechanic::Store::Model::StoreProductType;
    content.ForEach<BattlePassPurchaseButtonView>([&](auto& button) {
        if (auto fault = button.ValidateProduct())
            content.Report(button, "_productConfig", *fault, "another product");
    });

    std::size_t most = 0;
    content.ForEach<Mechanic::Meta::Configs::StoreConfig>(
        [&](auto& store) { most = std::max(most, store.GetProductsByType(StoreProductType::BattlePassLevel).size()); });
    content.ForEach<BuyLevelPresenter>([&](auto& window) {
        if (window.TileCount() < most)
            content.Report(window, "_productViews", Lib::Engine::Format("{0} tiles", most),
                           std::to_string(window.TileCount()));
    });
}

static void CheckSeasons(ContentInspection& content)
{
    content.ForEach<SeasonConfig>([&](auto& season) {
        if (auto& screen = season.PurchaseScreenBlueprint;
            screen && !screen->template FindComponent<UI::IInitializable<const SeasonConfig*>>())
            content.Report(season, "PurchaseScreenBlueprint", "a node that shows a season", screen->Name());
    });
}

void RegisterBattlePassTypes(Lib::Engine::TypeTable& types)
{
    types.Add<RewardItemView>();
    types.Add<RewardInfoView>();
    types.Add<SpecialRewardView>();
    types.Add<ProgressBarLevelMarkView>();
    types.Add<StageItemView>();
    types.Add<BattlePassRewardsPresenter>();

    types.Add<BattlePassTaskView>();
    types.Add<AnimatedTaskSlotView>();
    types.Add<TabButtonView>();
    types.Add<BattlePassTasksPresenter>();

    types.Add<LevelProductView>();
    types.Add<BuyLevelPresenter>();
    types.Add<BattlePassPurchasePresenter>();
    types.Add<CrateInfoView>();
    types.Add<BattlePassPremiumRewardInfoView>();
    types.Add<BattlePassPurchaseButtonView>();

    types.Add<MetaBattlePassPresenter>();
    types.Add<TabDisplayComponent>();
    types.Add<BattlePassLootIconComponent>();
    types.Add<MetaBattlePassButtonPresenter>();

    Lib::Engine::ContentChecks::Add("products of the pass", &CheckProducts);
    Lib::Engine::ContentChecks::Add("seasons' purchase screens", &CheckSeasons);
}

}
