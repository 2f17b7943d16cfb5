#pragma once

#include "config/items/item_slot.h"
#include "core/bus/reactive_property.h"
#include "meta/inventory/meta_inventory.h"
#include "meta/names.h"

#include <array>
#include <optional>

namespace App::Client::Meta::Views
{

namespace Configs = Mechanic::Meta::Configs;

using InventoryPtr = std::shared_ptr<Mechanic::Inventory::Model::MetaInventory>;
using Mechanic::Inventory::Model::MetaInventoryItem;

// those that the menus show, by the index of their tab
inline constexpr std::array ALL_SLOTS = {Configs::ItemSlot::Head, Configs::ItemSlot::Body, Configs::ItemSlot::Legs};

enum class AppearanceMode : std::int32_t
{
    None = 0,
    Repainting = 1,
    Remodeling = 2
};

// Both texts may have keys in double braces.
struct InventoryScreenMessage
{
    std::string Title;
    std::string Text;
};

// A panel that changes the looks of what is worn, as the inventory screen drives it.
class IAppearancePanelModel : public Lib::Engine::Receiver
{
public:
    using MessageProperty = Lib::Basis::ReactiveProperty<std::optional<InventoryScreenMessage>>;

    virtual ~IAppearancePanelModel() = default;

    Lib::Basis::ReactiveProperty<Configs::ItemSlot> CurrentSlot{Configs::ItemSlot::Head};
    Lib::Basis::BoolReactiveProperty ConfirmPopupIsShown;

    // the screen's, while this is its active panel
    MessageProperty* PopupMessage = nullptr;

    // none is ignored
    virtual void HandleRefresh(const InventoryPtr& inventory) = 0;
    virtual void HandleRefreshCurrency(int /*softCurrency*/, int /*hardCurrency*/) {}
};

}
