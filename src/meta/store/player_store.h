#pragma once

#include "core/bus/reset_purchase_data_message.h"
#include "meta/a_meta_service.h"
#include "meta/i_meta_host.h"
#include "meta/store/i_store_handler.h"
#include "meta/store/offer.h"
#include "meta/store/store_messages.h"

namespace Mechanic::Store
{

// What screens can ask of the store.
class IPlayerStore
{
public:
    virtual ~IPlayerStore() = default;

    virtual void GetAvailableOffers() = 0;

    // One of the current list; another id is ignored. The server is asked first whether it still stands.
    virtual void BuyOffer(Lib::Engine::Guid offerId) = 0;

    virtual void BuyLootBoxForLootPoints(const std::string& crateMetaUid) = 0;
    virtual void BuyStoreProduct(const std::string& metaUid) = 0;
};

struct StoreProductFactory
{
    // None for a product without a type, which is logged.
    static std::optional<Model::StoreProduct> GetByProductConfig(const Meta::Configs::StoreProductConfig& config);
};

}

namespace Mechanic::Store::Impl::Client
{

// Buys products, offers and loot boxes, and opens crates. Its handlers hear of it in their order, then the bus.
// Host and handlers outlive it.
class PlayerStore final : public Meta::AMetaService, public IPlayerStore
{
public:
    using Purchase = std::optional<Model::StoreProduct>;

    PlayerStore(Api::IHttpClient& metaClient, Meta::IMetaHost& host, std::vector<IStoreHandler*> handlers);

    // from the first list of offers on
    bool IsInitialized() const { return _availableOffers.has_value(); }

    // The product or offer whose purchase is under way, until any end of it.
    const Lib::Basis::IReadOnlyReactiveProperty<Purchase>& PurchasingProduct() const { return _purchasingProduct; }

    void Invalidate() { GetAvailableOffers(); }

    void GetAvailableOffers() override;
    void BuyOffer(Lib::Engine::Guid offerId) override;
    void BuyOffer(const Model::Offer& offer);
    void BuyLootBoxForLootPoints(const std::string& crateMetaUid) override;
    void BuyStoreProduct(const std::string& metaUid) override;
    void OpenCrate(const std::string& crateName);

private:
    void OnResponse(const Meta::Response& response) override;
    void OnConnectionUpdate() override { GetAvailableOffers(); }

    void ForgetSeenOffers(const App::Client::Meta::Views::MetaStore::ResetPurchaseDataMessage&);
    void EndPurchaseOf(const Meta::Response& response);
    void OnOfferInfo(const Meta::Response& response, Lib::Engine::Guid offerId);
    void OnOfferPurchased(const Meta::Response& response);
    void OnProductPurchased(const std::string& metaUid);
    void OnLootBox(const LootBoxPurchasedMessage& message);
    void ReplaceOffers(std::span<const Model::OfferData> records);
    void SetOfferStatus(Lib::Engine::Guid offerId, Model::OfferStatus status);
    void EndPurchaseOfOffer(Lib::Engine::Guid offerId);
    void ShowFailure();

    Meta::IMetaHost& _host;
    std::vector<IStoreHandler*> _handlers;
    std::optional<Model::OffersList> _availableOffers;
    Lib::Basis::ReactiveProperty<Purchase> _purchasingProduct;
};

// Makes a store for each stay in the menus.
class StoreMechanic
{
public:
    explicit StoreMechanic(Api::IHttpClient& httpClient) : _httpClient(httpClient) {}

    std::unique_ptr<PlayerStore> GetPlayerEntrypoint(Meta::IMetaHost& host, std::vector<IStoreHandler*> handlers) const
    {
        return std::make_unique<PlayerStore>(_httpClient, host, std::move(handlers));
    }

private:
    Api::IHttpClient& _httpClient;
};

}
