#pragma once

#include "local_meta/account.h"
#include "net/meta/protocol/store_api.h"

// An offer exists once for each account and period, and its id follows from these two: nothing is stored until it is
// bought.
namespace App::LocalMeta
{

// those that can be bought now
std::vector<Mechanic::Store::Model::OfferData> ViewOffers(const Account& account);
// Also one that has just expired: from that a client learns that its list is old.
Mechanic::Store::Model::OfferData ViewOffer(const Account& account, Lib::Engine::Guid id);
// A second purchase is answered like the first.
Models::OfferPurchaseResult BuyOffer(Account& account, Lib::Engine::Guid id);

}
