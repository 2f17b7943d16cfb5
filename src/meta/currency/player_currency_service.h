#pragma once

#include "meta/a_meta_service.h"
#include "meta/store/i_store_handler.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/store_api.h"

namespace Mechanic::Currency
{

enum class InvalidationFlags : std::int32_t
{
    LootPoints = 1, // their cap
    Currency = 2,   // the balances
    All = -1,
};

// The meta facade hears it and reloads everything.
struct RequestCurrencyMessage
{};

// Whoever holds the balances.
class ICurrencyHandler
{
public:
    virtual ~ICurrencyHandler() = default;

    virtual void HandleState(const Meta::Models::PlayerCurrencies& currencies) = 0;
    virtual void HandleLootpointCapState(const Meta::Models::LootpointCap& cap) = 0;

    // The server has taken this for a level-up. Nobody asks it for the new balance.
    virtual void HandleSoftCurrencyFee(std::int32_t fee) = 0;
};

class IPlayerCurrency
{
public:
    virtual ~IPlayerCurrency() = default;

    virtual void Invalidate(InvalidationFlags flags) = 0;
    virtual void GetPlayerCurrencies() = 0;
};

}

namespace Mechanic::Currency::Impl::Client
{

// Asks for the balances whenever they may have changed. The handlers keep them, and outlive it.
class PlayerCurrencyService final : public Meta::AMetaService, public IPlayerCurrency, public Store::IStoreHandler
{
public:
    PlayerCurrencyService(Api::IHttpClient& metaClient, std::vector<ICurrencyHandler*> handlers)
        : AMetaService(metaClient),
          _handlers(std::move(handlers))
    {}

    void Invalidate(InvalidationFlags flags) override;
    void GetPlayerCurrencies() override;
    void GetPlayerLootpointCap();

    void HandleProductPurchased(const Meta::Configs::StoreProductConfig&) override { GetPlayerCurrencies(); }
    void HandleLootBoxPurchased() override { GetPlayerLootpointCap(); }

private:
    void OnResponse(const Meta::Response& response) override;
    void OnConnectionUpdate() override { Invalidate(InvalidationFlags::All); }

    std::vector<ICurrencyHandler*> _handlers;
};

// Makes a service for each stay in the menus.
class CurrencyMechanic
{
public:
    explicit CurrencyMechanic(Api::IHttpClient& metaClient) : _metaClient(metaClient) {}

    std::unique_ptr<PlayerCurrencyService> GetPlayerEntrypoint(std::vector<ICurrencyHandler*> handlers) const
    {
        return std::make_unique<PlayerCurrencyService>(_metaClient, std::move(handlers));
    }

private:
    Api::IHttpClient& _metaClient;
};

}
