#include "meta/inventory/player_inventory_service.h"

#include "config/items/item_color_config.h"
#include "config/items/item_model_config.h"
#include "config/items/wearable_item_config.h"
#include "config/meta/store_config.h"
#include "core/logging/debug_logger.h"
#include "meta/inventory/player_inventory_extensions.h"
#include "net/meta/protocol/record_json.h"

#include <ranges>

namespace Mechanic::Inventory::Impl::Client
{

using namespace Messages;
using namespace Meta;
using Api::Protocol::Message::JsonSerializers::TextOfRecord;
using Lib::Engine::Deref;
using Model::MetaInventory;
using Profile::Model::PrivateMetaData;

PlayerInventoryService::PlayerInventoryService(Meta::Requests& requests,
                                               Profile::Model::IPrivateMetaDataHolder& privateMetaDataHolder,
                                               std::vector<IInventoryHandler*> handlers)
    : AMetaService(requests),
      _privateMetaDataHolder(privateMetaDataHolder),
      _handlers(std::move(handlers))
{
    _unsubscriber.Add(privateMetaDataHolder.MetaData().Follow({this, &PlayerInventoryService::HandleMetaData}));
    Hear<RequestInventoryMessage>([this](auto&) { Invalidate(); });
    Hear(&PlayerInventoryService::EquipItem);
    Hear(&PlayerInventoryService::SelectClass);
    Hear(&PlayerInventoryService::LevelUpItem);
    Hear(&PlayerInventoryService::LevelUpClass);
    Hear(&PlayerInventoryService::ChangeItemColors);
    Hear(&PlayerInventoryService::ChangeItemModels);
    Hear<InventoryItemViewedMessage>([this](auto& seen) { MarkViewed(&MetaInventory::Items, seen.Items); });
    Hear<InventoryClassViewedMessage>([this](auto& seen) { MarkViewed(&MetaInventory::Classes, seen.Classes); });
    Hear<InventoryColorViewedMessage>([this](auto& seen) { MarkViewed(&MetaInventory::Colors, seen.Colors); });
    Hear<InventoryModelViewedMessage>([this](auto& seen) { MarkViewed(&MetaInventory::Models, seen.Models); });
    Hear(&PlayerInventoryService::OnOfferPurchased);
}

void PlayerInventoryService::Dispose()
{
    AMetaService::Dispose();
    _inventory = nullptr;
}

void PlayerInventoryService::Invalidate() { Ask<Calls::InventoryRequest>(); }

void PlayerInventoryService::HandleProductPurchased(const Configs::StoreProductConfig& product)
{
    if (product.ProductType == Store::Model::StoreProductType::Crate)
        Invalidate();
}

void PlayerInventoryService::OnResponse(const Response& response)
{
    // applied before its message and once more after it: the screen of classes counts on both
    if (auto* levelUp = As<Responses::ClassLevelUpResponse>(response))
    {
        Apply(*levelUp);
        Publish(LevelUpClassSuccessMessage{levelUp->SoftCurrencyFee(),
                                           Deref(RequestOf<Calls::ClassLevelUpRequest>(response)).Class});
    }

    if (auto* update = As<Responses::IInventoryUpdatedResponse>(response))
        Apply(*update);
}

// The server may let the player wear what this build doesn't know yet.
static void LeaveOutUnknown(std::optional<std::uint32_t>& id, const auto& group)
{
    if (!id || group.FindById(*id))
        return;

    Lib::Engine::Logging::DebugLogger::LogError("PlayerInventoryService",
                                                Lib::Engine::Format("Equipped entity {0} is unknown.", *id));
    id.reset();
}

void PlayerInventoryService::Apply(const Responses::IInventoryUpdatedResponse& update)
{
    // each order names all that he wears
    auto* newer = _requests.FindNewer<Calls::EquipmentUpdateRequest>();
    auto equipment = newer ? newer->Equipment : update.Equipment();

    // screens undo what he tries on for each new object
    auto text = TextOfRecord(update.Inventory()) + TextOfRecord(equipment);
    if (text == _shownText && dynamic_cast<const Responses::InventoryResponse*>(&update))
    {
        ShowInventory();
        return AutoEquipItemsFromOffer(); // they may have come before the purchase's answer
    }

    auto inventory = std::make_shared<MetaInventory>(Model::ToMetaInventory(update.Inventory()));
    for (auto* id : {&equipment.Body, &equipment.Head, &equipment.Legs})
        LeaveOutUnknown(*id, inventory->Items);
    LeaveOutUnknown(equipment.Class, inventory->Classes);
    inventory->WithEquipment(equipment);

    _inventory = std::move(inventory);
    _shownText = std::move(text);
    ShowInventory();

    TellAll(_handlers, &IInventoryHandler::HandleBoxes, Model::Boxes::DataToBoxes(update.Inventory().Crates));
    AutoEquipItemsFromOffer();
}

void PlayerInventoryService::HandleMetaData(const std::shared_ptr<PrivateMetaData>& metaData)
{
    if (metaData && IsValid())
        ShowInventory();
}

void PlayerInventoryService::ShowInventory()
{
    const auto inventory = _inventory;
    if (auto metaData = _privateMetaDataHolder.MetaData().Value())
        inventory->ApplyMetaData(*metaData);
    TellAll(_handlers, &IInventoryHandler::HandleState, inventory);
}

void PlayerInventoryService::OnOfferPurchased(const Store::Impl::Client::OfferPurchasedMessage& message)
{
    _lastPurchasedOffer = message;
    Invalidate();
}

// What he wears stays, unless a new piece is better already at its first level.
void PlayerInventoryService::AutoEquipItemsFromOffer()
{
    const auto offer = std::exchange(_lastPurchasedOffer, std::nullopt);
    if (!offer || !IsValid())
        return;

    bool isChanged = false;
    auto newestFirst = _inventory->Items.Available() | std::views::reverse;
    for (auto& drop : offer->Drops)
    {
        auto* config = drop.GetItem();
        if (!config)
            continue;

        auto item = std::ranges::find(newestFirst, config->MetaUid, &Model::MetaInventoryItem::MetaUid);
        if (item == newestFirst.end())
            continue;

        auto* worn = _inventory->Items.GetEquipped(config->ItemSlot());
        if (worn && worn->Config->Compare(*config) != Configs::AWearableItemConfig::ItemComparison::Better)
            continue;

        _inventory->Items.Equip(item->Id);
        isChanged = true;
    }
    if (isChanged)
        UpdateInventory();
}

void PlayerInventoryService::EquipItem(const EquipItemMessage& message)
{
    if (!IsValid())
        return;
    _inventory->Items.Equip(message.Item.Id);
    UpdateInventory();
}

void PlayerInventoryService::SelectClass(const SelectPlayerClassMessage& message)
{
    if (!IsValid())
        return;
    _inventory->Classes.Equip(message.ClassId);
    UpdateInventory();
}

void PlayerInventoryService::UpdateInventory()
{
    _shownText.clear();
    Order<Calls::EquipmentUpdateRequest>(Model::FromInventory(*_inventory));
}

void PlayerInventoryService::LevelUpItem(const LevelUpItemMessage& message)
{
    std::vector<std::uint32_t> ids;
    for (auto& component : message.Components)
        ids.push_back(component.Id);
    Order<Calls::ItemLevelUpRequest>(message.Item.Id, std::move(ids));
}

void PlayerInventoryService::LevelUpClass(const LevelUpClassMessage& message)
{
    if (IsValid())
        Order<Calls::ClassLevelUpRequest>(_inventory->Classes.GetById(message.ClassId).MetaUid());
}

template <class TRequest>
static auto ToTargets(const auto& changes)
{
    std::vector<typename TRequest::Target> targets;
    for (auto& [item, config] : changes)
        targets.push_back({item.Id, Deref(config).MetaUid});
    return targets;
}

void PlayerInventoryService::ChangeItemColors(const ChangeItemColorsMessage& message)
{
    Order<Calls::ItemChangeColorsRequest>(ToTargets<Calls::ItemChangeColorsRequest>(message.Changes));
}

void PlayerInventoryService::ChangeItemModels(const ChangeItemModelsMessage& message)
{
    Order<Calls::ItemChangeModelsRequest>(ToTargets<Calls::ItemChangeModelsRequest>(message.Changes));
}

static auto* Find(auto& group, std::uint32_t id) { return group.FindById(id); }

template <class Element>
static Element* Find(std::vector<Element>& elements, const auto* config)
{
    const auto found = std::ranges::find(elements, config, &Element::Config);
    return found == elements.end() ? nullptr : &*found;
}

template <class TGroup>
void PlayerInventoryService::MarkViewed(TGroup MetaInventory::* group, const auto& viewed)
{
    if (!IsValid())
        return;

    for (auto& key : viewed)
        if (auto* element = Find((*_inventory).*group, key))
            element->IsViewed = true;
    _privateMetaDataHolder.UpdateMetaData([&](PrivateMetaData& metaData) { _inventory->ExtractMetaData(metaData); });
}

}
