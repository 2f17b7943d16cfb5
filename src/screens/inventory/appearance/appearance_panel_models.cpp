#include "screens/inventory/appearance/appearance_panel_models.h"

#include "config/items/item_model_config.h"
#include "config/items/wearable_item_config.h"
#include "core/logging/debug_logger.h"
#include "meta/inventory/inventory_messages.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views
{

using namespace Mechanic::Inventory::Impl::Client::Messages;

template <class TElement>
AAppearancePanelModel<TElement>::AAppearancePanelModel(const Lib::Engine::ILogContext* context) : Context(context)
{
    using Self = AAppearancePanelModel;
    CurrentSlot.Subscribe({this, &Self::HandleCurrentSlot});
    SelectedIdx.Subscribe({this, &Self::HandleSelectedIdx});
    for (auto& slot : Slots)
        slot.Subscribe({this, &Self::HandleSlotInfo});
}

template <class TElement>
InventoryPtr AAppearancePanelModel<TElement>::StartAnew(const InventoryPtr& inventory,
                                                        const std::vector<TElement>& elements)
{
    ConfirmPopupIsShown.SetValue(false);
    if (!std::exchange(_refreshedAfterEnable, true))
    {
        _viewedElementsAtStart.clear();
        for (auto& element : elements)
            if (element.IsViewed)
                _viewedElementsAtStart.insert(element.Config);
    }
    for (std::size_t slot = 0; slot < Slots.size(); ++slot)
        Slots[slot].SetValue({inventory->Items.GetEquippedOrDefault(ALL_SLOTS[slot])});
    return std::exchange(_inventory, inventory);
}

template <class TElement>
auto AAppearancePanelModel<TElement>::Current() -> Lib::Basis::ReactiveProperty<SlotInfo>&
{
    return Slots.at(static_cast<std::size_t>(std::ranges::find(ALL_SLOTS, CurrentSlot.Value()) - ALL_SLOTS.begin()));
}

template <class TElement>
void AAppearancePanelModel<TElement>::HandleSlotInfo(const SlotInfo&)
{
    NumChangedItems.SetValue(
        static_cast<int>(std::ranges::count_if(Slots, [](auto& slot) { return slot.Value().Choice != nullptr; })));
    CurrentItem.SetValue(Current().Value().Item);
}

template <class TElement>
void AAppearancePanelModel<TElement>::CommitChanges()
{
    Changes changes;
    for (auto& slot : Slots)
        if (auto [item, choice] = slot.Value(); item && choice)
            changes.emplace_back(*item, choice->Config);
    if (!changes.empty())
        return Send(std::move(changes));

    Lib::Engine::Logging::DebugLogger::LogError("AppearancePanel", NothingToSend(), Context);
    ConfirmPopupIsShown.SetValue(false);
}

template class AAppearancePanelModel<MetaInventoryColorStack>;
template class AAppearancePanelModel<MetaInventoryItemModel>;

// -- painting

void ItemRepaintingModel::HandleRefresh(const InventoryPtr& inventory)
{
    if (!inventory)
        return;
    const auto stillListed = StartAnew(inventory, inventory->Colors);
    Colors.Clear();
    for (auto& color : inventory->Colors)
        Colors.Add({&color, static_cast<int>(color.Amount)});
    SelectedIdx.SetValue(-1);
}

const MetaInventoryColorStack* ItemRepaintingModel::GetByIndex(int index) const
{
    return index >= 0 && index < Colors.Count() ? Colors[index].Color : nullptr;
}

int ItemRepaintingModel::GetIndexByColor(const MetaInventoryColorStack* color) const
{
    const auto found = std::ranges::find(Colors, color, &ColorInfo::Color);
    return found != Colors.end() ? static_cast<int>(found - Colors.begin()) : -1;
}

void ItemRepaintingModel::HandleCurrentSlot(const Configs::ItemSlot&)
{
    SelectedIdx.SetValue(GetIndexByColor(Current().Value().Choice));
}

void ItemRepaintingModel::HandleSelectedIdx(const int& index)
{
    const auto [item, before] = Current().Value();
    auto* color = GetByIndex(index);
    if (color)
        Colors.Set(index, Colors[index].WithCountDiff(-1));
    if (const int freed = GetIndexByColor(before); freed >= 0)
        Colors.Set(freed, Colors[freed].WithCountDiff(+1));
    Current().SetValue({item, color});

    if (item)
        PublishMessage<TryOnItemColorMessage>(std::make_shared<TryOnItemColorMessage>(
            color ? color->Config : item->ColorOrDefault(), CurrentSlot.Value()));
}

void ItemRepaintingModel::Send(Changes changes) const { PublishMessage<ChangeItemColorsMessage>({std::move(changes)}); }

// -- remodeling

int ItemRemodelingModel::CalculateCost(const MetaInventoryItem* item, const Configs::AItemModelConfigBase* model)
{
    return item && model ? item->Config->RemodelFee + model->RemodelFee : 0;
}

void ItemRemodelingModel::HandleRefresh(const InventoryPtr& inventory)
{
    if (!inventory)
        return;
    const auto stillListed = StartAnew(inventory, inventory->Models);
    _allModels.clear();
    for (auto& model : inventory->Models)
        _allModels.push_back(&model);
    std::ranges::stable_sort(_allModels, {}, [](auto* model) { return model->Config->RemodelFee; });
    HandleCurrentSlot(CurrentSlot);
}

void ItemRemodelingModel::TryToConfirm()
{
    // the button can be pressed in its inactive look too
    if (NumChangedItems.Value() == 0)
        return;
    if (_availableSoftCurrency >= OperationCost.Value())
        ConfirmPopupIsShown.SetValue(true);
    else if (PopupMessage)
        PopupMessage->SetValue(InventoryScreenMessage{KEY_REMODELING, KEY_NO_GOLD});
}

const MetaInventoryItemModel* ItemRemodelingModel::GetByIndex(int index) const
{
    return index >= 0 && index < Models.Count() ? Models[index] : nullptr;
}

void ItemRemodelingModel::HandleCurrentSlot(const Configs::ItemSlot& slot)
{
    Models.Clear();
    for (auto* model : _allModels)
        if (model->Config->ItemSlot() == slot)
            Models.Add(model);
    SelectedIdx.SetValue(Models.IndexOf(Current().Value().Choice));
}

void ItemRemodelingModel::HandleSelectedIdx(const int& index)
{
    const auto item = Current().Value().Item;
    auto* model = GetByIndex(index);
    Current().SetValue({item, model});
    if (item)
        PublishMessage<TryOnItemMessage>(
            std::make_shared<TryOnItemMessage>(TryOnItemMessage{{*item}, model ? model->Config : nullptr}));
}

void ItemRemodelingModel::HandleSlotInfo(const SlotInfo& info)
{
    AAppearancePanelModel::HandleSlotInfo(info);
    int cost = 0;
    for (auto& slot : Slots)
        if (auto [item, model] = slot.Value(); item && model)
            cost += CalculateCost(&*item, model->Config);
    OperationCost.SetValue(cost);
}

void ItemRemodelingModel::Send(Changes changes) const { PublishMessage<ChangeItemModelsMessage>({std::move(changes)}); }

}
