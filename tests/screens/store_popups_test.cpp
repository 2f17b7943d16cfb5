#include "config/game_config/game_config.h"
#include "config/meta/store_config.h"
#include "core/bus/message_pub_sub.h"
#include "engine/assets/catalogue.h"
#include "engine/scene/copying.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localization_config.h"
#include "engine_support/localization/localization_manager.h"
#include "engine_support/scene/scene_node_extension.h"
#include "meta/ads/ads_messages.h"
#include "screens/store/store_popup_buy_chest_with_hints.h"
#include "screens/store/store_rewarded_ad_unit_placement_view.h"
#include "tests/support/data_folder.h"
#include "tests/support/game_content_test.h"
#include "tests/support/scripted_peer.h"

#include <regex>

namespace Mechanic::Store::Impl::Client
{

using namespace Lib::Engine;
using Lib::Basis::MessagePubSub;
using Lib::Localization::LocalizationManager;

class StorePopupsTest : DataFolder, public GameContentTest
{
protected:
    StorePopupsTest()
    {
        LocalizationManager::Instance().SetConfig(Load<Lib::Localization::LocalizationConfig>("LocalizationConfig"));
        LocalizationManager::Instance().SetCurrentLanguage(SystemLanguage::English);
        RunFrame(0);
    }

    ~StorePopupsTest() override
    {
        DestroyAllScenes();
        LocalizationManager::SetInstance(nullptr);
    }

    template <class T>
    static T& Load(const std::string& address)
    {
        auto asset = Catalogue::Load<T>(address);
        asset.WaitForCompletion();
        return *asset.Result();
    }

    template <class T>
    T& Make(const std::string& name)
    {
        _root = &Instantiate(Load<SceneNode>("Screens/Store/" + name));
        return *_root->FindComponent<T>();
    }

    template <class T>
    T& Part(std::string_view name)
    {
        return *FindChildWithName(*_root, name)->FindComponent<T>();
    }

    static StoreProductViewModel Product(std::string_view id)
    {
        return {Meta::CurrentConfig().StoreConfig->GetByMetaUid(id), 7};
    }

    // those that are on, in their order
    std::string TextsIn(std::string_view name)
    {
        RunFor(0.3);
        std::string texts;
        std::vector<TextLabel*> labels;
        FindChildWithName(*_root, name)->FindComponentsBelow(labels);
        for (auto* label : labels)
            texts += label->Caption() + "|";
        return std::regex_replace(texts, std::regex("</?color[^>]*>"), "");
    }

    SceneNode* _root = nullptr;
};

TEST_F(StorePopupsTest, ShowsThePriceAsksAndOutlastsItsOwnFadeOut)
{
    auto bought = std::make_shared<std::string>();
    MessagePubSub::Instance().Subscribe<StorePopupBuyButtonClickedMessage>(
        [bought](auto& message) { *bought = message.ProductConfig->MetaUid(); });

    auto& popup = Make<StorePopupBuy>("StorePopupBuy");
    popup.Hide(true);
    popup.Show(Product("soft_500"), true);
    EXPECT_EQ(TextsIn("Body"), "7|<sprite name=Hard> 20|");
    Part<Button>("Buy").Click();
    EXPECT_EQ(*bought, "soft_500");

    RunFor(0.1);
    popup.Show(Product("hard_80"), false);
    EXPECT_EQ(TextsIn("Body"), "7|USD 0.99|");
    EXPECT_TRUE(_root->IsActive() && _root->FindComponent<CanvasGroup>()->IsInteractable());
    EXPECT_FALSE(Part<Button>("Buy").IsInteractable());

    Part<Button>("Close").Click();
    RunFor(0.3);
    EXPECT_FALSE(_root->IsActive());
}

TEST_F(StorePopupsTest, ACrateShowsOnlyItsOwnHintsAndDoesNotOpenWithoutAny)
{
    auto& popup = Make<StorePopupBuy>("StorePopupBuyChestWithHints");
    popup.Hide(true);
    popup.Show(Product("soft_500"), true);
    EXPECT_FALSE(_root->IsActive());

    popup.Show(Product("gold_crate"), true);
    popup.Show(Product("bronze_crate"), true);
    EXPECT_EQ(TextsIn("Hints"), "Always inside|2 pieces of armor|40 to 60 gold|5 class tokens|With luck|Dye: 20%|");
}

TEST_F(StorePopupsTest, AnAdTileShowsAnAmountOrATitleAndAsksForItsOwnAd)
{
    using namespace Ads::Client;
    auto asked = std::make_shared<std::string>();
    MessagePubSub::Instance().Subscribe<AppLovinEnqueueAdPlacementToShow>(
        [asked](auto& message) { *asked = message.Placement; });

    auto& tile = Make<StoreRewardedAdUnitPlacementView>("AdTile");
    auto& placements = Meta::CurrentConfig().StoreAdPlacementsConfig->Placements;
    tile.Init(placements.at(0));
    EXPECT_EQ(TextsIn("Head"), Format("{0}|", *placements[0].PlacementConfig->IsCurrencyOnly()));
    tile.Init(placements.at(1));
    EXPECT_EQ(TextsIn("Head"), "Piece of Armor|");
    Part<Button>("Watch").Click();
    EXPECT_EQ(*asked, placements[1].PlacementConfig->MetaUid);
}

}
