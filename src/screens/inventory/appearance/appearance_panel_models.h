#pragma once

#include "core/bus/reactive_collection.h"
#include "core/bus/unsubscriber.h"
#include "screens/inventory/list/i_appearance_panel_model.h"

#include <unordered_set>

namespace Lib::Engine
{
class ILogContext;
}

namespace App::Client::Meta::Views
{

using Mechanic::Inventory::Model::MetaInventoryColorStack;
using Mechanic::Inventory::Model::MetaInventoryItemModel;

// A choice for each of the three slots among the player's colours or models, until the next inventory.
//
// Elements are those of the inventory itself, and equal only when they are the same one.
template <class TElement>
class AAppearancePanelModel : public IAppearancePanelModel
{
public:
    struct SlotInfo
    {
        std::optional<MetaInventoryItem> Item;
        const TElement* Choice = nullptr;
    };

    std::array<Lib::Basis::ReactiveProperty<SlotInfo>, ALL_SLOTS.size()> Slots;
    Lib::Basis::ReactiveProperty<std::optional<MetaInventoryItem>> CurrentItem;
    Lib::Basis::IntReactiveProperty NumChangedItems;

    // Of the current slot's choice in the panel's list; -1 for none. Assigning it chooses, and tries the choice on.
    Lib::Basis::IntReactiveProperty SelectedIdx{-1};

    const TElement* Selected() const { return GetByIndex(SelectedIdx); }

    void OnEnabled() { _refreshedAfterEnable = false; }

    // as it was when the panel opened
    bool IsElementViewed(const TElement& element) const { return _viewedElementsAtStart.contains(element.Config); }

    // Asks the meta server. Without a choice it is an error entry, and the confirmation closes.
    void CommitChanges();

protected:
    using Changes = std::vector<std::pair<MetaInventoryItem, decltype(TElement::Config)>>;

    explicit AAppearancePanelModel(const Lib::Engine::ILogContext* context);

    // Closes the confirmation and forgets all choices. Keeps the inventory, and answers the one before.
    [[nodiscard]] InventoryPtr StartAnew(const InventoryPtr& inventory, const std::vector<TElement>& elements);
    Lib::Basis::ReactiveProperty<SlotInfo>& Current();

    virtual const TElement* GetByIndex(int index) const = 0;
    virtual void HandleCurrentSlot(const Configs::ItemSlot& slot) = 0;
    virtual void HandleSelectedIdx(const int& index) = 0;
    virtual void HandleSlotInfo(const SlotInfo&);
    virtual void Send(Changes changes) const = 0;
    virtual const char* NothingToSend() const = 0;

private:
    const Lib::Engine::ILogContext* Context;
    InventoryPtr _inventory;
    bool _refreshedAfterEnable = false;
    std::unordered_set<decltype(TElement::Config)> _viewedElementsAtStart;
};

// A colour is used up: choosing it reserves one.
class ItemRepaintingModel final : public AAppearancePanelModel<MetaInventoryColorStack>
{
public:
    struct ColorInfo
    {
        const MetaInventoryColorStack* Color;
        int Count; // still free

        ColorInfo WithCountDiff(int difference) const { return {Color, Count + difference}; }
    };

    Lib::Basis::ReactiveCollection<ColorInfo> Colors;

    explicit ItemRepaintingModel(const Lib::Engine::ILogContext* context) : AAppearancePanelModel(context) {}

    void HandleRefresh(const InventoryPtr& inventory) override;

private:
    const MetaInventoryColorStack* GetByIndex(int index) const override;
    int GetIndexByColor(const MetaInventoryColorStack* color) const;
    void HandleCurrentSlot(const Configs::ItemSlot&) override;
    void HandleSelectedIdx(const int& index) override;
    void Send(Changes changes) const override;
    const char* NothingToSend() const override { return "Attempt to send an empty list of color changes, ignoring."; }
};

// A model stays the player's, and costs gold each time.
class ItemRemodelingModel final : public AAppearancePanelModel<MetaInventoryItemModel>
{
public:
    static constexpr const char* KEY_REMODELING = "{{inventory.remodeling}}";
    static constexpr const char* KEY_NO_GOLD = "{{inventory.not_enough_gold_for_remodeling}}";

    // of the current slot, the cheapest first
    Lib::Basis::ReactiveCollection<const MetaInventoryItemModel*> Models;
    Lib::Basis::IntReactiveProperty OperationCost;

    explicit ItemRemodelingModel(const Lib::Engine::ILogContext* context) : AAppearancePanelModel(context) {}

    static int CalculateCost(const MetaInventoryItem* item, const Configs::AItemModelConfigBase* model);

    void HandleRefresh(const InventoryPtr& inventory) override;
    void HandleRefreshCurrency(int softCurrency, int) override { _availableSoftCurrency = softCurrency; }

    // opens the confirmation, or says that gold is short
    void TryToConfirm();

private:
    const MetaInventoryItemModel* GetByIndex(int index) const override;
    void HandleCurrentSlot(const Configs::ItemSlot& slot) override;
    void HandleSelectedIdx(const int& index) override;
    void HandleSlotInfo(const SlotInfo& info) override;
    void Send(Changes changes) const override;
    const char* NothingToSend() const override { return "Attempt to send an empty list of model changes, ignoring."; }

    std::vector<const MetaInventoryItemModel*> _allModels;
    int _availableSoftCurrency = 0;
};

}
