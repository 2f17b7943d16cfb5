#pragma once

#include "engine/base/date_time.h"
#include "engine/base/settings_store.h"
#include "meta/store/offer.h"

namespace Mechanic::Store::Storage
{

// Which offers this device has seen.
class KeystashPurchaseDataStore
{
public:
    void SaveOfferData(const Model::Offer& offer) const
    {
        Lib::Engine::SettingsStore::Instance().Set(KeyOf(offer), Lib::Engine::DateTime::UtcNow().ToString());
    }

    bool IsOfferDataStored(const Model::Offer& offer) const
    {
        return Lib::Engine::SettingsStore::Instance().Has(KeyOf(offer));
    }

    void Forget(const Model::Offer& offer) const { Lib::Engine::SettingsStore::Instance().Delete(KeyOf(offer)); }

private:
    static std::string KeyOf(const Model::Offer& offer) { return "offer_" + offer.OfferId.ToString(); }
};

}
