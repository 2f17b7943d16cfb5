#pragma once

#include "meta/a_meta_service.h"
#include "meta/inventory/i_inventory_handler.h"
#include "meta/inventory/inventory_messages.h"
#include "meta/store/i_store_handler.h"
#include "meta/store/store_messages.h"
#include "net/meta/protocol/private_meta_data.h"

namespace Api::Protocol::Message::HttpResponse
{

class IInventoryUpdatedResponse;

}

namespace Mechanic::Inventory::Impl::Client
{

// Keeps the inventory in step with the meta server, and turns the screens' commands into requests.
//
// - What is worn changes at once and silently. The handlers hear of it with the answer; a refusal reloads it.
// - Commands that name an unknown id are an ArgumentError. Before the first inventory they are ignored.
//
// Holder and handlers outlive it.
class PlayerInventoryService final : public Meta::AMetaService, public Store::IStoreHandler
{
public:
    PlayerInventoryService(Meta::Requests& requests, Profile::Model::IPrivateMetaDataHolder& privateMetaDataHolder,
                           std::vector<IInventoryHandler*> handlers);

    // an inventory has arrived
    bool IsValid() const { return _inventory != nullptr; }

    void Invalidate() override;
    void HandleProductPurchased(const Meta::Configs::StoreProductConfig& product) override;
    void HandleLootBoxPurchased() override { Invalidate(); }
    void Dispose() override;

private:
    void OnResponse(const Meta::Response& response) override;

    void EquipItem(const Messages::EquipItemMessage& message);
    void SelectClass(const Messages::SelectPlayerClassMessage& message);
    void LevelUpItem(const Messages::LevelUpItemMessage& message);
    void LevelUpClass(const Messages::LevelUpClassMessage& message);
    void ChangeItemColors(const Messages::ChangeItemColorsMessage& message);
    void ChangeItemModels(const Messages::ChangeItemModelsMessage& message);
    void OnOfferPurchased(const Store::Impl::Client::OfferPurchasedMessage& message);

    void Apply(const Meta::Responses::IInventoryUpdatedResponse& update);
    void AutoEquipItemsFromOffer();
    void HandleMetaData(const std::shared_ptr<Profile::Model::PrivateMetaData>& metaData);
    void ShowInventory();
    void UpdateInventory();
    template <class TGroup>
    void MarkViewed(TGroup Model::MetaInventory::* group, const auto& viewed);

    Profile::Model::IPrivateMetaDataHolder& _privateMetaDataHolder;
    std::vector<IInventoryHandler*> _handlers;
    std::shared_ptr<Model::MetaInventory> _inventory;
    std::string _shownText; // the server's, of that one; empty once something else is worn
    std::optional<Store::Impl::Client::OfferPurchasedMessage> _lastPurchasedOffer; // its items wait to be put on
};

}
