#pragma once

#include <string>
#include <vector>

// Messages of the bus for the outside services that count installs and purchases.
namespace App::Client::Meta::Analytics::Events
{

// the first one on this device
struct RegistrationCompleted
{
    std::string PlayerGiud;
};

// As the phone's store describes it.
struct PurchasedProduct
{
    struct Payout
    {
        double Quantity = 0;
    };

    std::string Id;
    std::string LocalizedTitle;
    std::string LocalizedDescription;
    double LocalizedPrice = 0;
    std::string IsoCurrencyCode;
    std::string TransactionId;
    std::vector<Payout> Payouts;
};

struct PurchaseConfirmed
{
    PurchasedProduct Product;
};

}
