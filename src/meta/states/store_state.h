#pragma once

#include "meta/store/offer.h"

namespace App::Client::Meta::States
{

struct OffersState
{
    Mechanic::Store::Model::OffersList Offers;
};

struct PlayerStoreState
{
    // during this stay in the menus; a product that was never bought has no entry
    Lib::Engine::Map<const Mechanic::Meta::Configs::StoreProductConfig*, std::int32_t> PurchasesCount;
};

}
