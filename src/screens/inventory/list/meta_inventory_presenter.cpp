#include "screens/inventory/list/meta_inventory_presenter.h"

#include "app/client/client_app.h"
#include "app/views/confirmation_popup.h"
#include "app/views/meta_icon_view.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/layout/layout.h"
#include "engine/ui/text_label.h"
#include "meta/inventory/inventory_messages.h"
#include "screens/inventory/appearance/appearance_mode_switch_presenter.h"
#include "screens/inventory/appearance/item_remodeling_presenter.h"
#include "screens/inventory/appearance/item_repainting_presenter.h"
#include "screens/meta_access.h"
#include "screens/social/guide/tutorial_ui_target.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "ui/animated/animated_showing.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using Self = MetaInventoryPresenter;
using Statistics::Client::ScreenNames;

void MetaInventoryPresenter::Init(const std::shared_ptr<Routes::MetaInventoryRoute>& route)
{
    _model.Init(*route);
    _isEntering = false;
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::INVENTORY_MENU);
}

void MetaInventoryPresenter::OnCreated()
{
    auto& until = _unsubscriber;
    SubscribeWith(_model.FilterIndex, {this, &Self::OnChangeFilterIndex}, until);
    SubscribeWith(_model.ScrollIndex, {this, &Self::OnChangeScrollIndex}, until);
    AddRangeSubscribeWith(_model.SelectedItems, {this, &Self::OnSelectedItemAdded}, until);
    AddRangeSubscribeWith(_model.AvailableItems, [this](auto&) { PopulateItems(); }, until);
    SubscribeWith(_model.IsEquipAvailable, [this](bool may) { _equipItemButton->SetInteractable(may); }, until);
    SubscribeWith(_model.IsImprove, [this](bool may) { _improveItemButton->SetInteractable(may); }, until);
    SubscribeWith(_model.CanChangeItemAppearance, {this, &Self::ShowAppearanceButtons}, until);
    SubscribeWith(_model.AppearanceMode, {this, &Self::OnChangeAppearanceMode}, until);
    SubscribeWith(_model.AppearancePopupShown, {this, &Self::OnChangeAppearancePopup}, until);
    SubscribeWith(_model.PopupMessage, {this, &Self::OnChangePopupMessage}, until);
    _appearanceModeSwitchPresenter->Init(_model.AppearanceMode);

    AddListenerWith(
        _itemsDataSource->DataProvided, [this](auto& setting) { _itemsViewed.insert(setting.Item.Id); }, until);
    _scrollSettings.Scroll->SetDataSource(_itemsDataSource);
}

void MetaInventoryPresenter::OnStarted()
{
    AddListenerWith(_scrollSettings.Scroll->OnValueChanged, [this](auto) { UpdateSelectorScroll(); }, _unsubscriber);
    _equipItemButton->OnClick().Add({&_model, &MetaInventoryModel::Equip});
    _improveItemButton->OnClick().Add({&_model, &MetaInventoryModel::Improve});
    for (int index = 0; auto& icon : _items)
    {
        AddListenerWith(icon->Button->OnClick(), [this, index] { SetFilter(index); }, _unsubscriber);
        TutorialUITarget::On(icon->Node()).SetTutorialName(Format("Item_{0}", index++));
    }
}

void MetaInventoryPresenter::OnUpdate()
{
    if (_itemsViewed.empty())
        return;
    const auto ids = std::exchange(_itemsViewed, {});
    PublishMessage<Mechanic::Inventory::Impl::Client::Messages::InventoryItemViewedMessage>({{ids.begin(), ids.end()}});
}

// -- slots and list

void MetaInventoryPresenter::OnChangeFilterIndex(const int& index)
{
    Layout::Update();
    _selectorFilter->SetPosition(_items.at(static_cast<std::size_t>(index))->RectTransform->Position());
    _filterView.Init(index);
}

void MetaInventoryPresenter::OnSelectedItemAdded(const CollectionAddRangeEvent<MetaInventoryItem>& added)
{
    for (std::size_t slot = 0; slot < std::min(_items.size(), added.Value.size()); ++slot)
    {
        auto& item = added.Value[slot];
        _items[slot]->Init(*item.Config);
        // no list has default items, so these are seen in their slots
        if (item.IsOwned() && !item.IsViewed && Configs::ItemsConfig::IsDefaultItem(*item.Config))
            _itemsViewed.insert(item.Id);
    }
}

// At the frame's end the model knows what is worn too; of several calls in a frame one is enough.
void MetaInventoryPresenter::PopulateItems()
{
    _population.Stop();
    _population = StartFiber(*this, PopulateScrollSource());
}

Fiber MetaInventoryPresenter::PopulateScrollSource()
{
    co_await EndOfFrame();
    auto& cells = _itemsDataSource->Data;
    const auto countBefore = cells.size();
    cells.clear();
    for (auto& item : _model.AvailableItems)
        cells.push_back(
            {static_cast<int>(cells.size()), item, _model.SelectedItems.Contains(item), _model.IsEntityViewed(item)});

    auto& list = *_scrollSettings.Scroll;
    list.TotalCount = static_cast<int>(cells.size());
    if (cells.size() == countBefore)
        list.RefreshCells();
    else
        list.RefillCells();
    _emptyNotice->SetActive(cells.empty());
    Layout::RebuildNow(*list.Content());
    UpdateSelectorScroll();
}

void MetaInventoryPresenter::OnChangeScrollIndex(const int&)
{
    if (_model.AppearanceMode.Value() != AppearanceMode::None)
        return;

    auto* item = _model.FocusedItem();
    _armorDescription->SetActive(item);
    UpdateSelectorScroll();
    if (item)
        return WriteText(_armorDescriptionText, Format(_armorDescriptionFormat, Wrapped(item->Config->NameKey()),
                                                       Wrapped(item->Config->DescriptionKey())));
    _scrollSettings.Scroll->SetVerticalNormalizedPosition(0);
    _equipItemButton->SetInteractable(false);
    ShowAppearanceButtons(false);
}

void MetaInventoryPresenter::UpdateSelectorScroll()
{
    auto* cell = _model.FocusedItem() ? _scrollSettings.Scroll->GetItemsRectIfVisible(_model.ScrollIndex) : nullptr;
    _scrollSettings.Selector->Node().SetActive(cell);
    if (cell)
        _scrollSettings.Selector->SetPosition(cell->Position());
}

void MetaInventoryPresenter::ShowAppearanceButtons(const bool& areShown)
{
    ShowPart(_repaintButton, areShown);
    ShowPart(_remodelButton, areShown);
}

// -- painting and remodeling

void MetaInventoryPresenter::OnChangeAppearanceMode(const AppearanceMode& mode)
{
    // a screen that comes doesn't show how the last visit ended
    const bool isAtOnce = std::exchange(_isEntering, false);
    _mainInventoryPanel->TransitionIsShown(mode == AppearanceMode::None, isAtOnce);
    _repaintingPanel->TransitionIsShown(mode == AppearanceMode::Repainting, isAtOnce);
    _remodelingPanel->TransitionIsShown(mode == AppearanceMode::Remodeling, isAtOnce);
    _armorInfoPanel->TransitionIsShown(mode == AppearanceMode::None, isAtOnce);
    if (mode == AppearanceMode::None)
    {
        PopulateItems();
        OnChangeScrollIndex(_model.ScrollIndex);
    }
    StartFiber(*this, BindAppearancePanel());
}

// in the next frame, when the panel has been enabled
Fiber MetaInventoryPresenter::BindAppearancePanel()
{
    co_await NextFrame();
    IAppearancePanelModel* panel = nullptr;
    if (_model.AppearanceMode.Value() == AppearanceMode::Repainting)
        panel = &_itemRepaintingPresenter->Model();
    else if (_model.AppearanceMode.Value() == AppearanceMode::Remodeling)
        panel = &_itemRemodelingPresenter->Model();
    _model.SetActiveAppearanceModel(panel);
}

void MetaInventoryPresenter::OnChangeAppearancePopup(const bool& isShown)
{
    const auto mode = isShown ? _model.AppearanceMode.Value() : AppearanceMode::None;
    ShowPopup(mode == AppearanceMode::Repainting   ? _repaintPopupGo
              : mode == AppearanceMode::Remodeling ? _remodelPopupGo
                                                   : nullptr);
}

void MetaInventoryPresenter::OnChangePopupMessage(const std::optional<MetaInventoryModel::Message>& message)
{
    using View = Shared::Views::ConfirmationPopupView;
    if (!message)
        return ShowPopup(nullptr);
    const View::Action close(this, &Self::CloseMessage);
    _messagePopupView->Init(message->Title, message->Text, close, close, View::DEFAULT_CONFIRM_LABEL,
                            View::DEFAULT_CANCEL_LABEL, false);
    ShowPopup(&_messagePopupView->Node());
}

void MetaInventoryPresenter::ShowPopup(const Ref<SceneNode>& popup)
{
    _popupContainerAnimatedElement->AnimateIsShown(bool(popup));
    for (auto& node : {Ref<SceneNode>(&_messagePopupView->Node()), _repaintPopupGo, _remodelPopupGo})
        node->SetActive(node == popup);
}

void MetaInventoryPresenter::ScrollSettings::Describe(TypeBuilder<ScrollSettings>& type)
{
    type.Define({FIELD(Scroll, .Required = true), FIELD(Selector, .Required = true)});
}

void MetaInventoryPresenter::Describe(TypeBuilder<MetaInventoryPresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_selectorFilter, .Required = true),
        FIELD(_items, .Required = true),
        FIELD(_filterView),
        FIELD(_mainInventoryPanel, .Required = true),
        FIELD(_repaintingPanel, .Required = true),
        FIELD(_remodelingPanel, .Required = true),
        FIELD(_armorInfoPanel, .Required = true),
        FIELD(_scrollSettings),
        FIELD(_emptyNotice, .Required = true),
        FIELD(_armorDescription, .Required = true),
        FIELD(_armorDescriptionText, .Required = true),
        FIELD(_armorDescriptionFormat),
        FIELD(_equipItemButton, .Required = true),
        FIELD(_improveItemButton, .Required = true),
        FIELD(_appearanceModeSwitchPresenter, .Required = true),
        FIELD(_repaintButton, .Required = true),
        FIELD(_remodelButton, .Required = true),
        FIELD(_itemRepaintingPresenter, .Required = true),
        FIELD(_itemRemodelingPresenter, .Required = true),
        FIELD(_popupContainerAnimatedElement, .Required = true),
        FIELD(_repaintPopupGo, .Required = true),
        FIELD(_remodelPopupGo, .Required = true),
        FIELD(_messagePopupView, .Required = true),
    });
    type.Operations({OPERATION(SwitchToRepainting), OPERATION(SwitchToRemodeling), OPERATION(CloseMessage)});
}

}
