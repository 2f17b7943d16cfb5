/*
 * Answers whether a purchase or a choice of equipment is already under way, by searching the
 * pending requests for the classes that could carry it. Each answer is worked out anew from
 * UnderWay, so it turns false once the matching requests are removed from there.
 */
#include "meta/states/orders_state.h"

#include "config/game_config/game_config.h"
#include "config/meta/store_config.h"
#include "meta/names.h"
#include "net/meta/protocol/inventory_api.h"
#include "net/meta/protocol/store_api.h"

namespace App::Client::Meta::States
{

using namespace Api::Protocol::Message::HttpCalls;

// An offer is first asked whether it still stands.
bool OrdersState::HasPurchaseOf(const Mechanic::Store::Model::StoreProduct& product) const
{
    // Both steps of buying an offer are matched by its id, so the answer holds during the check
    // and the purchase alike.
    auto isOffer = [&](auto& id) { return id == product.ProductGuid; };
    return Has<ProductPurchaseRequest>([&](auto& order) { return order.Product == product; }) ||
           Has<OfferInfoRequest>([&](auto& order) { return isOffer(order.OfferId); }) ||
           Has<OfferPurchaseRequest>([&](auto& order) { return isOffer(order.Product.ProductGuid); });
}

bool OrdersState::HasPurchaseOf(Mechanic::Store::Model::StoreProductType type) const
{
    return Has<ProductPurchaseRequest>([&](auto& order) {
        // The order is matched by its Sku, and the config supplies the type. A Sku that it doesn't
        // know counts as no match.
        auto* product = Mechanic::Meta::CurrentConfig().StoreConfig->GetByMetaUid(order.Sku);
        return product && product->ProductType == type;
    });
}

bool OrdersState::HasChoiceOf(std::uint32_t id) const
{
    return Has<EquipmentUpdateRequest>([id](auto& order) {
        // The id may stand for a piece of equipment or a class, so one match among the four is
        // enough.
        auto& worn = order.Equipment;
        return worn.Body == id || worn.Head == id || worn.Legs == id || worn.Class == id;
    });
}

}
