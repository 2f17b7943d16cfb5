#pragma once

#include "engine/loop/delayed_call.h"
#include "meta/a_meta_service.h"
#include "meta/store/i_store_handler.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/store_api.h"

namespace Mechanic::Currency
{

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

}

namespace Mechanic::Currency::Impl::Client
{

// Asks for the balances whenever they may have changed. The handlers keep them, and outlive it.
class PlayerCurrencyService final : public Meta::AMetaService, public Store::IStoreHandler
{
public:
    PlayerCurrencyService(Meta::Requests& requests, std::vector<ICurrencyHandler*> handlers);

    // also the cap of the loot points
    void Invalidate() override;
    void Dispose() override;

    void HandleProductPurchased(const Meta::Configs::StoreProductConfig&) override;
    void HandleLootBoxPurchased() override;

private:
    void OnResponse(const Meta::Response& response) override;

    std::vector<ICurrencyHandler*> _handlers;
    bool _isAskedAnew = false; // the balance, after the next level-up
    Lib::Engine::DelayedCall _nextDay;
};

}
