#pragma once

#include "config/meta/store_product_type.h"
#include "net/meta/protocol/http_request_base.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace Mechanic::Store::Model
{

struct StoreProduct;

}

namespace App::Client::Meta::States
{

// What the player has ordered of the meta server, until he sees what came of it. A button that orders something is off
// while the same is under way.
struct OrdersState
{
    std::vector<std::shared_ptr<const Lib::Net::Http::HttpRequestBase>> UnderWay;

    // an order of this class, for what `fits` says
    template <class TRequest>
    bool Has(const auto& fits) const
    {
        return std::ranges::any_of(UnderWay, [&](auto& order) {
            auto* request = dynamic_cast<const TRequest*>(order.get());
            return request && fits(*request);
        });
    }

    template <class TRequest>
    bool Has() const
    {
        return Has<TRequest>([](auto&) { return true; });
    }

    // of this product or offer, and of any product of this type
    bool HasPurchaseOf(const Mechanic::Store::Model::StoreProduct& product) const;
    bool HasPurchaseOf(Mechanic::Store::Model::StoreProductType type) const;

    // to wear this item, or to be of this class
    bool HasChoiceOf(std::uint32_t id) const;
};

}
