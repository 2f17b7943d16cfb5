#include "screens/inventory/improvement/meta_improvement_model.h"

#include "config/items/wearable_item_config.h"
#include "meta/currency/player_currency_service.h"
#include "meta/inventory/inventory_messages.h"
#include "meta/states/currency_state.h"
#include "meta/states/inventory_state.h"
#include "net/meta/protocol/inventory_api.h"
#include "screens/inventory/list/meta_inventory_model.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views
{

using namespace Mechanic::Inventory::Impl::Client::Messages;
using Mechanic::Currency::RequestCurrencyMessage;
using Self = MetaImprovementModel;

void MetaImprovementModel::Init(const MetaInventoryItem& item)
{
    // on the way back to this screen the route still has the item as it was
    auto* fresh = _inventory ? _inventory->Items.FindById(item.Id) : nullptr;
    _improvingItem = fresh ? *fresh : item;
    PublishMessage<RequestInventoryMessage>();
    PublishMessage<RequestCurrencyMessage>();
    ResetImprovement();
    UpdateImprovementItem();
}

void MetaImprovementModel::OnEnabled()
{
    auto& until = _unsubscribeOnDisable;
    FollowState<States::InventoryState>([this](auto& state) { HandleInventoryState(state->Inventory); }, until);
    const auto isImproving = [](auto& orders) { return orders.template Has<Calls::ItemLevelUpRequest>(); };
    HearOrderEnd(isImproving, [this] { ForgetRefusedImprovement(); }, until);
    FollowState<States::CurrencyState>(
        [this](auto& state) { AvailableSoftCurrency.SetValue(state->PlayerCurrencies.SoftCurrency); }, until);
    HearMessage<IngredientDetailedClickMessage>({this, &Self::OnIngredientDetailed}, until);
    HearMessage<IngredientRemovedMessage>({this, &Self::OnIngredientRemoved}, until);
    HearMessage<IngredientSimpleClickMessage>({this, &Self::OnIngredientSimple}, until);
    CountChangedSubscribeWith(Components, {this, &Self::OnComponentsCountChangeEvent}, until);
}

void MetaImprovementModel::OnDisabled()
{
    _unsubscribeOnDisable.UnsubscribeAll();
    _inventory = nullptr;
    _improvingItem.reset();
    _isRemovingIngredient = _awaitsInventory = false;
    CancelWarning();
}

// -- the inventory

void MetaImprovementModel::HandleInventoryState(const InventoryPtr& inventory)
{
    if (!inventory || inventory == _inventory)
        return;
    _inventory = inventory;
    _awaitsInventory = false;
    if (!_improvingItem)
        return;

    auto* fresh = inventory->Items.FindById(_improvingItem->Id);
    if (!fresh)
        return ItemGone.Raise();
    if (std::exchange(*_improvingItem, *fresh).Level < fresh->Level)
        ItemLevelUp.Raise();
    Refresh();
}

// It has changed nothing, but its preview still stands.
void MetaImprovementModel::ForgetRefusedImprovement()
{
    if (std::exchange(_awaitsInventory, false))
        Refresh();
}

void MetaImprovementModel::Refresh()
{
    KeepValidComponents();
    ResetIngredients();
    UpdateImprovementItem();
}

void MetaImprovementModel::KeepValidComponents()
{
    for (int index = Components.Count() - 1; index >= 0; --index)
    {
        auto* fresh = _inventory->Items.FindById(Components[index].Id);
        if (fresh && GetItemViewModel(*fresh).CanBeFused() && !IsAtMaxLevel())
            Components.Set(index, *fresh);
        else
            Components.RemoveAt(index);
    }
    if (Components.Count() == 0 && WarningState.Value() == ImprovementWarningStates::LevelUp)
        CancelWarning();
}

bool MetaImprovementModel::IsEquipped(const MetaInventoryItem& item) const
{
    auto* worn = _inventory ? _inventory->Items.GetEquipped(item.Config->ItemSlot()) : nullptr;
    return worn && worn->Id == item.Id;
}

void MetaImprovementModel::ResetIngredients()
{
    if (!_inventory || !_improvingItem)
        return;
    std::vector<IngredientItemViewModel> offered;
    for (auto& item : ListedItems(*_inventory, GradeOrder::WorstFirst))
        if (item.Id != _improvingItem->Id && !std::ranges::count(Components, item.Id, &MetaInventoryItem::Id))
            offered.push_back(GetItemViewModel(item));
    _isRemovingIngredient = false;
    UpdateIngredientsEvent.Raise(offered);
}

void MetaImprovementModel::ResetImprovement()
{
    Components.Clear();
    ResetIngredients();
    ShowHint();
}

// -- what the screen draws

void MetaImprovementModel::UpdateImprovementItem() { OnComponentsCountChangeEvent(Components.Count()); }

void MetaImprovementModel::OnComponentsCountChangeEvent(int count)
{
    if (!_improvingItem)
        return;
    Views::ImprovementResult result{_improvingItem, {}};
    if (count > 0)
        result.Result = LevelUpCalculator().Calculate(*_improvingItem, {Components.begin(), Components.end()},
                                                      GetPlayerLeftOverExp());

    // after confirming, the preview stands until the server's answer
    if (std::exchange(_updateImprovingResultSilently, false))
        ImprovementResult.SetSilentValue(result);
    else
        ImprovementResult.SetValue(result);
    ShowHint();
}

bool MetaImprovementModel::IsAtMaxLevel() const
{
    return _improvingItem && _improvingItem->Level >= _improvingItem->Config->GetMaxLevel();
}

void MetaImprovementModel::ShowHint()
{
    using enum TutorialStates;
    TutorialState.SetValue(Components.Count() > 0 ? Hidden : IsAtMaxLevel() ? MaxLevel : Welcome);
}

// -- what the player does

void MetaImprovementModel::OnIngredientDetailed(const IngredientDetailedClickMessage& message)
{
    if (WarningState.Value() != ImprovementWarningStates::Hidden || _isRemovingIngredient || !_improvingItem)
        return;
    if (IsEquipped(message.Item))
        return WarningState.SetValue(ImprovementWarningStates::Equipped);

    _isRemovingIngredient = true;
    if (IsAtMaxLevel())
        return TutorialState.SetValue(TutorialStates::MaxLevel);
    TutorialState.SetValue(TutorialStates::Hidden);
    RemoveIngredientEvent.Raise(message.Item.Id);
}

void MetaImprovementModel::CancelRemoval()
{
    _isRemovingIngredient = false;
    ShowHint();
}

void MetaImprovementModel::OnIngredientRemoved(const IngredientRemovedMessage& message)
{
    if (std::exchange(_isRemovingIngredient, false))
        Components.Add(message.Item);
}

void MetaImprovementModel::OnIngredientSimple(const IngredientSimpleClickMessage& message)
{
    const auto chosen = std::ranges::find(Components, message.Item.Id, &MetaInventoryItem::Id);
    if (chosen == Components.end())
        return;
    const auto item = *chosen;
    Components.RemoveAt(static_cast<int>(chosen - Components.begin()));
    AddIngredientEvent.Raise(GetItemViewModel(item));
}

void MetaImprovementModel::OkWarning()
{
    if (WarningState.Value() == ImprovementWarningStates::LevelUp && Components.Count() > 0)
    {
        PublishMessage<LevelUpItemMessage>({_improvingItem.value(), {Components.begin(), Components.end()}});
        _updateImprovingResultSilently = true;
        _awaitsInventory = true;
        Components.Clear();
        PublishMessage<RequestCurrencyMessage>();
    }
    else if (WarningState.Value() == ImprovementWarningStates::BrakeIngredients)
        ResetImprovement();
    CancelWarning();
}

}
