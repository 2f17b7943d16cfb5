#include "meta/inventory/player_inventory_service.h"

#include "config/items/item_color_config.h"
#include "config/items/item_model_config.h"
#include "config/items/wearable_item_config.h"
#include "config/meta/store_config.h"
#include "core/logging/debug_logger.h"
#include "meta/currency/player_currency_service.h"
#include "meta/inventory/player_inventory_extensions.h"
#include "net/meta/protocol/store_api.h"

#include <ranges>

namespace Mechanic::Inventory::Impl::Client
{

using namespace Messages;
using namespace Meta;
using Lib::Engine::Deref;
using Model::MetaInventory;
using Profile::Model::PrivateMetaData;

PlayerInventoryService::PlayerInventoryService(Api::IHttpClient& metaClient, Meta::IMetaHost& host,
                                               Profile::Model::IPrivateMetaDataHolder& privateMetaDataHolder,
                                               std::vector<IInventoryHandler*> handlers)
    : AMetaService(metaClient),
      _host(host),
      _privateMetaDataHolder(privateMetaDataHolder),
      _handlers(std::move(handlers))
{
    _unsubscriber.Add(privateMetaDataHolder.MetaData().Follow({this, &PlayerInventoryService::HandleMetaData}));
    Hear(&PlayerInventoryService::Reload);
    Hear(&PlayerInventoryService::EquipItem);
    Hear(&PlayerInventoryService::SelectClass);
    Hear(&PlayerInventoryService::LevelUpItem);
    Hear(&PlayerInventoryService::LevelUpClass);
    Hear(&PlayerInventoryService::ChangeItemColors);
    Hear(&PlayerInventoryService::ChangeItemModels);
    Hear(&PlayerInventoryService::MarkItemsViewed);
    Hear(&PlayerInventoryService::MarkClassesViewed);
    Hear(&PlayerInventoryService::MarkColorsViewed);
    Hear(&PlayerInventoryService::MarkModelsViewed);
    Hear(&PlayerInventoryService::OnOfferPurchased);
}

void PlayerInventoryService::Dispose()
{
    AMetaService::Dispose();
    _inventory = nullptr;
}

void PlayerInventoryService::Invalidate() { Call<Calls::InventoryRequest>(); }

void PlayerInventoryService::HandleProductPurchased(const Configs::StoreProductConfig& product)
{
    if (product.ProductType == Store::Model::StoreProductType::Crate)
        Invalidate();
}

static bool IsChange(const Response& response)
{
    return RequestOf<Calls::ItemLevelUpRequest>(response) || RequestOf<Calls::ClassLevelUpRequest>(response) ||
           RequestOf<Calls::ItemChangeColorsRequest>(response) || RequestOf<Calls::ItemChangeModelsRequest>(response);
}

void PlayerInventoryService::OnChangeFailed()
{
    Invalidate();
    Publish(Currency::RequestCurrencyMessage{});
    Publish(InventoryChangeFailedMessage{});
    _host.ShowMessage("{{message.popup.request_failed.title}}", "{{message.popup.request_failed}}");
}

void PlayerInventoryService::OnResponse(const Response& response)
{
    // the model wears already what the server has refused
    if (RequestOf<Calls::EquipmentUpdateRequest>(response) && !ResultOf<Responses::EquipmentUpdateResponse>(response))
        Invalidate();

    if (IsChange(response) && !As<Responses::IInventoryUpdatedResponse>(response))
        return OnChangeFailed();

    // applied before its message and once more after it: the screen of classes counts on both
    if (auto* levelUp = As<Responses::ClassLevelUpResponse>(response))
    {
        Apply(*levelUp);
        Publish(LevelUpClassSuccessMessage{levelUp->SoftCurrencyFee()});
    }
    else if (As<Responses::OpenCrateResponse>(response))
        Invalidate();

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
    auto inventory = std::make_shared<MetaInventory>(Model::ToMetaInventory(update.Inventory()));
    auto equipment = update.Equipment();
    for (auto* id : {&equipment.Body, &equipment.Head, &equipment.Legs})
        LeaveOutUnknown(*id, inventory->Items);
    LeaveOutUnknown(equipment.Class, inventory->Classes);
    inventory->WithEquipment(equipment);

    _inventory = std::move(inventory);
    ShowInventory();

    const auto boxes = Model::Boxes::DataToBoxes(update.Inventory().Crates);
    for (auto* handler : _handlers)
        handler->HandleBoxes(boxes);

    AutoEquipItemsFromOffer();
}

void PlayerInventoryService::HandleMetaData(const std::shared_ptr<PrivateMetaData>& metaData)
{
    if (metaData && _inventory)
        ShowInventory();
}

void PlayerInventoryService::ShowInventory()
{
    const auto inventory = _inventory;
    if (auto metaData = _privateMetaDataHolder.MetaData().Value())
        inventory->ApplyMetaData(*metaData);
    for (auto* handler : _handlers)
        handler->HandleState(inventory);
}

void PlayerInventoryService::OnOfferPurchased(const Store::Impl::Client::OfferPurchasedMessage& message)
{
    _lastPurchasedOffer = message;
    Invalidate();
}

void PlayerInventoryService::AutoEquipItemsFromOffer()
{
    const auto offer = std::exchange(_lastPurchasedOffer, std::nullopt);
    if (!offer || !_inventory)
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

        _inventory->Items.Equip(item->Id);
        isChanged = true;
    }
    if (isChanged)
        UpdateInventory();
}

void PlayerInventoryService::EquipItem(const EquipItemMessage& message)
{
    if (!_inventory)
        return;
    _inventory->Items.Equip(message.Item.Id);
    UpdateInventory();
}

void PlayerInventoryService::SelectClass(const SelectPlayerClassMessage& message)
{
    if (!_inventory)
        return;
    _inventory->Classes.Equip(message.ClassId);
    UpdateInventory();
}

// A call is refused only without a token, and the next token reloads the inventory.
void PlayerInventoryService::UpdateInventory()
{
    Call<Calls::EquipmentUpdateRequest>(Model::FromInventory(*_inventory));
}

void PlayerInventoryService::LevelUpItem(const LevelUpItemMessage& message)
{
    std::vector<std::uint32_t> ids;
    for (auto& component : message.Components)
        ids.push_back(component.Id);
    Call<Calls::ItemLevelUpRequest>(message.Item.Id, std::move(ids));
}

void PlayerInventoryService::LevelUpClass(const LevelUpClassMessage& message)
{
    if (_inventory)
        Call<Calls::ClassLevelUpRequest>(_inventory->Classes.GetById(message.ClassId).MetaUid());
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
    Call<Calls::ItemChangeColorsRequest>(ToTargets<Calls::ItemChangeColorsRequest>(message.Changes));
}

void PlayerInventoryService::ChangeItemModels(const ChangeItemModelsMessage& message)
{
    Call<Calls::ItemChangeModelsRequest>(ToTargets<Calls::ItemChangeModelsRequest>(message.Changes));
}

static void MarkByIds(auto& group, const std::vector<std::uint32_t>& ids)
{
    for (auto id : ids)
        if (auto* entity = group.FindById(id))
            entity->IsViewed = true;
}

template <class Element>
static void MarkByConfigs(std::vector<Element>& elements, const auto& configs)
{
    for (auto* config : configs)
        if (auto found = std::ranges::find(elements, config, &Element::Config); found != elements.end())
            found->IsViewed = true;
}

void PlayerInventoryService::MarkItemsViewed(const InventoryItemViewedMessage& message)
{
    if (!_inventory)
        return;
    MarkByIds(_inventory->Items, message.Items);
    StoreViewed();
}

void PlayerInventoryService::MarkClassesViewed(const InventoryClassViewedMessage& message)
{
    if (!_inventory)
        return;
    MarkByIds(_inventory->Classes, message.Classes);
    StoreViewed();
}

void PlayerInventoryService::MarkColorsViewed(const InventoryColorViewedMessage& message)
{
    if (!_inventory)
        return;
    MarkByConfigs(_inventory->Colors, message.Colors);
    StoreViewed();
}

void PlayerInventoryService::MarkModelsViewed(const InventoryModelViewedMessage& message)
{
    if (!_inventory)
        return;
    MarkByConfigs(_inventory->Models, message.Models);
    StoreViewed();
}

void PlayerInventoryService::StoreViewed()
{
    _privateMetaDataHolder.UpdateMetaData([&](PrivateMetaData& metaData) { _inventory->ExtractMetaData(metaData); });
}

}
