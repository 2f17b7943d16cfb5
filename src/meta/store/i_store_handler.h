#pragma once

#include "meta/names.h"
#include "meta/store/offer.h"

namespace Mechanic::Store
{

// Hears what the store has got and sold. Each takes only what concerns it.
class IStoreHandler
{
public:
    virtual ~IStoreHandler() = default;

    virtual void HandleOffersState(const Model::OffersList&) {}
    virtual void HandleProductPurchased(const Meta::Configs::StoreProductConfig&) {}

    // also after a crate was opened
    virtual void HandleLootBoxPurchased() {}
};

}
