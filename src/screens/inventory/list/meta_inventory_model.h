#pragma once

#include "app/meta/meta_routes.h"
#include "core/bus/reactive_collection.h"
#include "core/bus/unsubscriber.h"
#include "screens/inventory/list/i_appearance_panel_model.h"

#include <unordered_set>

namespace App::Client::Meta::Views
{

struct CardClickMessage
{
    static constexpr bool IsObjectMessage = true;

    int Index = 0;
};

// The state of the armor screen: which slot it lists, which item has the focus, and what may be done with that.
//
// - Its properties notify of every assignment, and the screen relies on that.
// - The same inventory comes again and again; only a new one ends painting, and moves a focus that he hasn't set.
class MetaInventoryModel final : public Lib::Engine::Receiver
{
public:
    using Message = InventoryScreenMessage;

    static constexpr int DEFAULT_FILTER_INDEX = 1;

    Lib::Basis::BoolReactiveProperty IsEquipAvailable;
    Lib::Basis::BoolReactiveProperty CanChangeItemAppearance;
    Lib::Basis::BoolReactiveProperty IsImprove;

    Lib::Basis::IntReactiveProperty ScrollIndex{-1}; // of the focused one among the available items
    Lib::Basis::IntReactiveProperty FilterIndex;     // into ALL_SLOTS

    Lib::Basis::ReactiveCollection<MetaInventoryItem> SelectedItems;  // what is worn in each slot, or its default
    Lib::Basis::ReactiveCollection<MetaInventoryItem> AvailableItems; // of the filtered slot, the best first

    Lib::Basis::ReactiveProperty<Views::AppearanceMode> AppearanceMode;
    Lib::Basis::BoolReactiveProperty AppearancePopupShown;
    IAppearancePanelModel::MessageProperty PopupMessage;

    static Configs::ItemSlot IndexToItemSlot(int index) { return ALL_SLOTS.at(static_cast<std::size_t>(index)); }

    void Init(const Routes::MetaInventoryRoute& route);
    void OnDisabled();
    void Dispose() { SetActiveAppearanceModel(nullptr); }

    // -1 is the default slot, but only when forced
    void SetFilterIndex(int filterIndex, bool forceUpdate);

    // none without a focus
    const MetaInventoryItem* FocusedItem() const;
    void Equip();
    void Improve();

    // as it was when the screen was entered
    bool IsEntityViewed(const MetaInventoryItem& entity) const;

    void SetActiveAppearanceModel(IAppearancePanelModel* value);

    void TestShow();
    void TestHide();

private:
    struct Currencies
    {
        int Soft = 0;
        int Hard = 0;
    };

    void SubscribeToState();
    void HandleRefresh(const InventoryPtr& inventory);
    void RebuildAvailableItems();
    int GetScrollIndex() const;
    void UpdateScrollIndex(int index);
    void RefreshEquipAvailable();
    bool IsInSubMode() const { return AppearanceMode.Value() != Views::AppearanceMode::None; }
    static void OnAppearanceMode(const Views::AppearanceMode& mode);

    std::vector<MetaInventoryItem> _ownedItems;
    std::unordered_set<std::uint32_t> _viewedEntitiesAtStart;
    std::string _scrollToItemMetaUid;
    std::optional<std::uint32_t> _tappedId; // of an item of the slot that is shown

    Lib::Basis::ReactiveProperty<InventoryPtr> _inventoryData;
    Lib::Basis::ReactiveProperty<Currencies> _currencyData;
    InventoryPtr _lastInventoryState;
    bool _refreshedAfterInit = false;
    bool _initialized = false;

    Lib::Basis::Unsubscriber _appearanceModelBindings;
    Lib::Basis::Unsubscriber _unsubscribeOnDisable;
};

// The player's items but for the default ones, by grade, slot and family. Equal ones keep their order.
enum class GradeOrder
{
    BestFirst,
    WorstFirst
};
std::vector<MetaInventoryItem> ListedItems(const Mechanic::Inventory::Model::MetaInventory& inventory,
                                           GradeOrder order);

}
