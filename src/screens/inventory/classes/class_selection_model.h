#pragma once

#include "engine/loop/streams/observable_value.h"
#include "screens/cards/class_views.h"
#include "ui/views/stateful_ui_component.h"

#include <unordered_set>

namespace Mechanic::Inventory::Model
{
class MetaInventory;
}

namespace App::Client::Meta::Views
{

// All classes, the player's own first, and which of them he looks at. Its values notify of changes only.
class ClassSelectionModel final : public UI::IUIComponentModel, public Lib::Engine::Receiver
{
public:
    using ClassList = std::shared_ptr<std::vector<PlayerClassListItemViewModel>>;

    Lib::Engine::ObservableValue<ClassList> Classes; // none before the first inventory
    Lib::Engine::ObservableValue<std::optional<MetaInventoryPlayerClass>> SelectedClass;
    Lib::Engine::ObservableValue<bool> CanEquip;
    Lib::Engine::ObservableValue<bool> CanLevelUp;
    Lib::Engine::ObservableValue<int> LevelUpPrice;

    void EquipClass() const;

    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }
    void Dispose() override {}

private:
    void SaveInitialState(const Mechanic::Inventory::Model::MetaInventory& inventory);
    void HandleInventory(const Mechanic::Inventory::Model::MetaInventory& inventory);
    void OnClassSelectMessage(const std::string& metaUid);
    void Select(int index);
    void Derive();

    int _selectedClassIndex = -1;
    int _softCurrency = 0;
    std::optional<std::unordered_set<std::uint32_t>>
        _initiallyViewedEntityIds; // none until this visit's first inventory
    Unsubscriber _unsubscriber;
};

}
