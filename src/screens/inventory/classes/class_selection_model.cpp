#include "screens/inventory/classes/class_selection_model.h"

#include "config/classes/player_class_config.h"
#include "meta/inventory/inventory_messages.h"
#include "meta/leagues/league_messages.h"
#include "meta/states/currency_state.h"
#include "meta/states/inventory_state.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views
{

using Mechanic::Inventory::Model::MetaInventory;

void ClassSelectionModel::OnEnabled()
{
    using Mechanic::League::Messages::MetaSwitchSelectedClassMessage;
    _initiallyViewedEntityIds.reset();
    auto takeInventory = [this](auto& state) {
        if (state->Inventory)
            HandleInventory(*state->Inventory);
    };
    auto takeCurrency = [this](auto& state) {
        _softCurrency = state->PlayerCurrencies.SoftCurrency;
        Derive();
    };
    FollowState<States::InventoryState>(takeInventory, _unsubscriber);
    FollowState<States::CurrencyState>(takeCurrency, _unsubscriber);
    FollowState<States::OrdersState>([this](auto&) { Derive(); }, _unsubscriber);
    HearMessage<MetaSwitchSelectedClassMessage>(
        [this](auto& message) { OnClassSelectMessage(message.PlayerClassMetaUid); }, _unsubscriber);
}

void ClassSelectionModel::SaveInitialState(const MetaInventory& inventory)
{
    _initiallyViewedEntityIds.emplace();
    for (auto& owned : inventory.Classes.Available())
        if (owned.IsViewed)
            _initiallyViewedEntityIds->insert(owned.Id);
}

void ClassSelectionModel::HandleInventory(const MetaInventory& inventory)
{
    if (!_initiallyViewedEntityIds)
        SaveInitialState(inventory);

    auto* equipped = inventory.Classes.Equipped();
    auto* selected = SelectedClass.Value() ? &*SelectedClass.Value() : equipped;
    const auto list = std::make_shared<ClassList::element_type>();
    _selectedClassIndex = -1;
    for (auto& playerClass : OwnedAndOtherClasses(inventory, true))
    {
        const int index = static_cast<int>(list->size());
        // also when it was bought since, and has its id only now
        if (_selectedClassIndex < 0 && selected && playerClass.Config == selected->Config)
            _selectedClassIndex = index;
        list->push_back({
            .Class = playerClass,
            .IsEquipped = equipped && playerClass.EntitiyEquals(*equipped),
            .IsSelected = index == _selectedClassIndex,
            .IsNew = playerClass.IsOwned() && !_initiallyViewedEntityIds->contains(playerClass.Id),
            .OnClick = [select = Lib::Engine::Delegate<void(int)>(this, &ClassSelectionModel::Select),
                        index] { select(index); },
        });
    }
    Classes.SetValue(list);
    Derive();
}

void ClassSelectionModel::OnClassSelectMessage(const std::string& metaUid)
{
    const auto list = Classes.Value();
    for (int index = 0; list && index < std::ssize(*list); ++index)
        if ((*list)[static_cast<std::size_t>(index)].Class->MetaUid() == metaUid)
            return Select(index);
}

void ClassSelectionModel::Select(int index)
{
    if (std::exchange(_selectedClassIndex, index) == index)
        return;
    const auto list = Classes.Value();
    for (int position = 0; auto& record : *list)
        record.IsSelected = position++ == index;
    Classes.SetAndNotify(list);
    Derive();
}

void ClassSelectionModel::Derive()
{
    const auto list = Classes.Value();
    const bool isListed = list && _selectedClassIndex >= 0 && _selectedClassIndex < std::ssize(*list);
    const auto record =
        isListed ? (*list)[static_cast<std::size_t>(_selectedClassIndex)] : PlayerClassListItemViewModel();
    SelectedClass.SetValue(record.Class);
    CanEquip.SetValue(record.IsValid() && !record.Class->IsBlocked && !record.IsEquipped &&
                      !OrdersUnderWay().HasChoiceOf(record.Class->Id));
    CanLevelUp.SetValue(record.IsValid() && record.Class->IsLevelUpAvailableAndEnoughCurrency(_softCurrency));
    LevelUpPrice.SetValue(record.IsValid() ? record.Class->LevelUpFee().value_or(0) : 0);
}

void ClassSelectionModel::EquipClass() const
{
    if (CanEquip.Value())
        PublishMessage<Mechanic::Inventory::Impl::Client::Messages::SelectPlayerClassMessage>(
            {SelectedClass.Value()->Id});
}

}
