#include "screens/inventory/list/meta_inventory_model.h"

#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "engine/base/engine_log.h"
#include "meta/currency/player_currency_service.h"
#include "meta/inventory/inventory_messages.h"
#include "meta/states/currency_state.h"
#include "meta/states/inventory_state.h"
#include "screens/main/header/header_messages.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Mechanic::Inventory::Impl::Client::Messages;
using Mechanic::Inventory::Model::MetaInventory;

std::vector<MetaInventoryItem> ListedItems(const MetaInventory& inventory, GradeOrder order)
{
    std::vector<MetaInventoryItem> items;
    for (auto& item : inventory.Items.Available())
        if (!Configs::ItemsConfig::IsDefaultItem(*item.Config))
            items.push_back(item);
    std::ranges::stable_sort(items, {}, [sign = order == GradeOrder::BestFirst ? -1 : 1](auto& item) {
        return std::tuple(sign * item.Config->Grade, item.Config->SlotMenuOrder(), item.Config->Family);
    });
    return items;
}

void MetaInventoryModel::Init(const Routes::MetaInventoryRoute& route)
{
    _scrollToItemMetaUid = route.ScrollToItemMetaUid;

    // first: in a sub-mode the list would stay that of the slot before
    if (!route.KeepSubscreen)
        AppearanceMode.SetValue(Views::AppearanceMode::None);
    SetFilterIndex(route.SelectorIndex, true);
    if (!route.KeepSubscreen)
        PublishMessage<RequestInventoryMessage>();

    _refreshedAfterInit = false;
    if (!std::exchange(_initialized, true))
        SubscribeToState();
}

void MetaInventoryModel::SubscribeToState()
{
    auto focus = [this](auto& click) {
        UpdateScrollIndex(click->Index);
        _tappedId = FocusedItem() ? std::optional(FocusedItem()->Id) : std::nullopt;
    };
    HearMessage<CardClickMessage>(focus, _unsubscribeOnDisable);
    FollowState<States::InventoryState>([this](auto& state) { HandleRefresh(state->Inventory); },
                                        _unsubscribeOnDisable);
    auto takeCurrencies = [this](auto& state) {
        _currencyData.SetValue({state->PlayerCurrencies.SoftCurrency, state->PlayerCurrencies.HardCurrency});
    };
    FollowState<States::CurrencyState>(takeCurrencies, _unsubscribeOnDisable);
    FollowState<States::OrdersState>([this](auto&) { RefreshEquipAvailable(); }, _unsubscribeOnDisable);
    SubscribeAndFireWith(AppearanceMode, &OnAppearanceMode, _unsubscribeOnDisable);
}

void MetaInventoryModel::OnDisabled()
{
    _unsubscribeOnDisable.UnsubscribeAll();
    _lastInventoryState = nullptr;
    _initialized = false;
}

void MetaInventoryModel::SetFilterIndex(int filterIndex, bool forceUpdate)
{
    if (!forceUpdate && (filterIndex == FilterIndex.Value() || filterIndex == -1))
        return;
    if (filterIndex == -1)
        filterIndex = DEFAULT_FILTER_INDEX;

    // an empty slot has nothing to paint
    if (IsInSubMode() && SelectedItems[filterIndex].IsBlocked)
        return;

    _tappedId.reset();
    FilterIndex.SetValue(filterIndex);
    if (FilterIndex.Value() != filterIndex)
        Lib::Engine::EngineLog::Error("Someone has changed filter in a callback of filter change.");
    if (!IsInSubMode())
    {
        PublishMessage<TryOnItemMessage>(nullptr);
        RebuildAvailableItems();
    }
    UpdateScrollIndex(GetScrollIndex());
}

void MetaInventoryModel::HandleRefresh(const InventoryPtr& inventory)
{
    if (!inventory || inventory == _lastInventoryState)
        return;
    _lastInventoryState = inventory;

    if (!std::exchange(_refreshedAfterInit, true))
    {
        _viewedEntitiesAtStart.clear();
        for (auto& item : inventory->Items.Available())
            if (item.IsViewed)
                _viewedEntitiesAtStart.insert(item.Id);
    }

    _inventoryData.SetValue(inventory);
    _ownedItems = ListedItems(*inventory, GradeOrder::BestFirst);
    RebuildAvailableItems();

    std::vector<MetaInventoryItem> worn;
    for (auto slot : ALL_SLOTS)
        worn.push_back(inventory->Items.GetEquippedOrDefault(slot));
    SelectedItems.Clear();
    SelectedItems.AddRange(worn);

    FilterIndex.Fire();
    UpdateScrollIndex(GetScrollIndex());
    AppearanceMode.SetToggleValue(Views::AppearanceMode::None);
}

void MetaInventoryModel::RebuildAvailableItems()
{
    auto items = _ownedItems;
    std::erase_if(items, [slot = IndexToItemSlot(FilterIndex)](auto& item) { return item.Config->ItemSlot() != slot; });
    AvailableItems.Clear();
    AvailableItems.AddRange(items);
}

int MetaInventoryModel::GetScrollIndex() const
{
    const auto tapped = std::ranges::find(AvailableItems, _tappedId, &MetaInventoryItem::Id);
    if (tapped != AvailableItems.end())
        return static_cast<int>(tapped - AvailableItems.begin());

    if (_scrollToItemMetaUid.empty())
        return SelectedItems.Count() > 0 ? AvailableItems.IndexOf(SelectedItems[FilterIndex]) : -1;

    const auto found = std::ranges::find(AvailableItems, _scrollToItemMetaUid, &MetaInventoryItem::MetaUid);
    return found != AvailableItems.end() ? static_cast<int>(found - AvailableItems.begin()) : -1;
}

const MetaInventoryItem* MetaInventoryModel::FocusedItem() const
{
    const int index = ScrollIndex;
    return index >= 0 && index < AvailableItems.Count() ? &AvailableItems[index] : nullptr;
}

void MetaInventoryModel::UpdateScrollIndex(int index)
{
    // a cell of the list before may still be tapped in this frame
    ScrollIndex.SetValue(index < AvailableItems.Count() ? index : -1);
    RefreshEquipAvailable();
    if (!FocusedItem())
        return IsImprove.SetValue(false);

    const auto item = *FocusedItem();
    const bool isWorn = item == SelectedItems[FilterIndex];
    CanChangeItemAppearance.SetValue(isWorn && !item.IsBlocked &&
                                     std::ranges::count(ALL_SLOTS, item.Config->ItemSlot()));
    IsImprove.SetValue(!item.IsBlocked);
    if (!IsInSubMode())
        PublishMessage<TryOnItemMessage>(std::make_shared<TryOnItemMessage>(TryOnItemMessage{{item}}));
}

void MetaInventoryModel::RefreshEquipAvailable()
{
    auto* item = FocusedItem();
    IsEquipAvailable.SetValue(item && !item->IsBlocked && *item != SelectedItems[FilterIndex] &&
                              !OrdersUnderWay().HasChoiceOf(item->Id));
}

void MetaInventoryModel::Equip()
{
    if (auto* item = FocusedItem())
        PublishMessage<EquipItemMessage>({*item});
}

void MetaInventoryModel::Improve()
{
    if (!FocusedItem())
        return;
    const auto route = std::make_shared<Routes::MetaItemImproveRoute>();
    route->Item = *FocusedItem();
    MetaFacade::Current().Router.GoTo(route);
}

bool MetaInventoryModel::IsEntityViewed(const MetaInventoryItem& entity) const
{
    return !entity.IsOwned() || _viewedEntitiesAtStart.contains(entity.Id);
}

void MetaInventoryModel::SetActiveAppearanceModel(IAppearancePanelModel* value)
{
    auto& bindings = _appearanceModelBindings;
    bindings.UnsubscribeAll();
    if (!value)
    {
        AppearancePopupShown.SetValue(false);
        return PopupMessage.SetValue({});
    }

    const Lib::Engine::Delegate<void(int, int)> takeCurrencies(value, &IAppearancePanelModel::HandleRefreshCurrency);
    SubscribeAndFireWith(_inventoryData, {value, &IAppearancePanelModel::HandleRefresh}, bindings);
    SubscribeAndFireWith(_currencyData, [=](auto& money) { takeCurrencies(money.Soft, money.Hard); }, bindings);
    BindFrom(value->CurrentSlot, FilterIndex, [](const int& index) { return IndexToItemSlot(index); }, bindings);
    BindFrom(AppearancePopupShown, value->ConfirmPopupIsShown, bindings);
    value->PopupMessage = &PopupMessage;
}

void MetaInventoryModel::OnAppearanceMode(const Views::AppearanceMode& mode)
{
    using Header::MetaHeaderState;
    if (mode == Views::AppearanceMode::None)
        return PublishMessage<Header::UpdateMetaHeadStateMessage>({MetaHeaderState::Armor, ""});

    const bool isPainting = mode == Views::AppearanceMode::Repainting;
    PublishMessage<Header::UpdateMetaHeadStateMessage>(
        {MetaHeaderState::SubScreen, isPainting ? "{{inventory.title.repainting}}" : "{{inventory.title.remodeling}}"});
    PublishMessage<Mechanic::Currency::RequestCurrencyMessage>();
}

void MetaInventoryModel::TestShow()
{
    const auto route = std::make_shared<Routes::MetaInventoryRoute>();
    route->SelectorIndex = DEFAULT_FILTER_INDEX;
    MetaFacade::Current().Router.GoTo(route);
    HandleRefresh(std::make_shared<MetaInventory>(MetaInventory({}, {})));
}

void MetaInventoryModel::TestHide() { MetaFacade::Current().Router.GoToDefault({}); }

}
