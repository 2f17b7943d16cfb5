#pragma once

#include "meta/names.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

class StoreProductConfig;

}

namespace Mechanic::Store
{

// Hears what the store has sold.
class IStoreHandler
{
public:
    virtual ~IStoreHandler() = default;

    virtual void HandleProductPurchased(const Meta::Configs::StoreProductConfig& product) = 0;
};

}
