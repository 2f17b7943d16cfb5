#include "screens/inventory/list/item_cards.h"

#include "config/items/wearable_item_config.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/text_label.h"
#include "screens/inventory/list/meta_inventory_model.h"
#include "screens/meta_access.h"
#include "screens/social/guide/tutorial_ui_target.h"
#include "screens/view_parts.h"
#include "telemetry/client/stat_event_behaviours.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

static void PublishClick(int index) { PublishMessage<CardClickMessage>(std::make_shared<CardClickMessage>(index)); }

static TutorialUITarget& NameForGuide(SceneNode& card, const MetaInventoryItem& item)
{
    auto& target = TutorialUITarget::On(card);
    target.SetTutorialName("ItemCard_" + item.MetaUid());
    return target;
}

static void NameForTelemetry(const SceneNode& card, const MetaInventoryItem& item)
{
    if (const auto reporter = card.FindComponent<Statistics::Client::ButtonClickStatEventBehaviour>())
        reporter->ButtonId = item.MetaUid();
}

void MetaCardView::Init(int scrollIndex, const Configs::IConfigSpriteDescription& config, bool isEquipped,
                        bool isBlocked, bool isNew)
{
    constexpr float blockedAlpha = 0.05f;
    _scrollIndex = scrollIndex;
    _baseItemView->Setup(&config);
    _blockedFader->SetAlpha(isBlocked ? blockedAlpha : 1);
    ShowPart(_highlightGo, !isBlocked);
    ShowPart(_chosenGo, isEquipped);
    ShowPart(_newIconGo, isNew);
}

void MetaCardView::OnStarted()
{
    if (_mainButton)
        _mainButton->OnClick().Add({this, &MetaCardView::OnClick});
}

void MetaCardView::OnClick() const { PublishClick(_scrollIndex); }

void ItemMetaCardView::Init(const InventoryItemViewSetting& setting)
{
    Init(setting.ScrollIndex, setting.Item, setting.IsEquipped, setting.Item.IsBlocked, setting.IsViewed);
    NameForTelemetry(Node(), setting.Item);
}

void ItemMetaCardView::Init(int scrollIndex, const MetaInventoryItem& item, bool isEquipped, bool isBlocked,
                            bool isViewed)
{
    _appearanceIconsView->Init(item);
    WriteNumber(_level, item.Level);
    _expProgress->SetValue(item.ExperienceProgress());
    if (auto place = std::ranges::find(_iconSettings, &TypeOf(*item.Config), &IconSetting::ConfigType);
        place != _iconSettings.end())
    {
        _icon->SetSizeDelta(place->Size);
        _icon->SetAnchoredPosition(place->Position);
    }
    MetaCardView::Init(scrollIndex, *item.Config, isEquipped, isBlocked, !isViewed);
    NameForGuide(Node(), item);
}

void ItemInfoBlockView::Init(const InventoryItemViewSetting& setting)
{
    auto& item = setting.Item;
    _scrollIndex = setting.ScrollIndex;
    _cardView->Init(item);
    _statsView->Init(item);
    _levelIndicator->Init(item.Level);
    _nameText->SetColor(item.Config->Color());
    WriteKey(_nameText, item.Config->NameKey());
    for (auto& node : _equippedGo)
        ShowPart(node, setting.IsEquipped);
    ShowPart(_newGo, !setting.IsViewed);

    NameForTelemetry(Node(), item);
    auto& target = NameForGuide(Node(), item);
    target.AddScrollDisabler();
    target.AddSubButtonDisabler();
}

void ItemInfoBlockView::OnCreated() { _mainButton->OnClick().Add({this, &ItemInfoBlockView::OnClick}); }

void ItemInfoBlockView::OnClick() const { PublishClick(_scrollIndex); }

void MetaCardView::Describe(TypeBuilder<MetaCardView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_baseItemView, .Required = true), FIELD(_mainButton), FIELD(_chosenGo),
                                 FIELD(_highlightGo), FIELD(_blockedFader, .Required = true), FIELD(_newIconGo)});
}

void ItemMetaCardView::IconSetting::Describe(TypeBuilder<IconSetting>& type)
{
    type.Define({FIELD(ConfigType), FIELD(Position), FIELD(Size)});
}

void ItemMetaCardView::Describe(TypeBuilder<ItemMetaCardView>& type)
{
    type.Define<MetaCardView>({FIELD(_level), FIELD(_expProgress, .Required = true), FIELD(_iconSettings),
                               FIELD(_icon, .Required = true), FIELD(_appearanceIconsView, .Required = true)});
}

void ItemInfoBlockView::Describe(TypeBuilder<ItemInfoBlockView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_cardView, .Required = true), FIELD(_statsView, .Required = true),
                                 FIELD(_levelIndicator, .Required = true), FIELD(_nameText, .Required = true),
                                 FIELD(_equippedGo), FIELD(_newGo), FIELD(_mainButton, .Required = true)});
}

}
