#pragma once

#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"
#include "engine/describe/forward.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

class StoreProductConfig;

}

namespace Mechanic::Store::Model
{

enum class OfferStatus : std::int32_t
{
    New = 1,
    Expired = 2,
    Done = 3,
    Error = 4,
};
void Describe(Lib::Engine::EnumBuilder<OfferStatus>& values);

enum class StoreProductCategory : std::int32_t
{
    Unknown = 0,
    Offer = 1,
    Product = 2,
};
void Describe(Lib::Engine::EnumBuilder<StoreProductCategory>& values);

// An offer that the server makes to one player.
struct OfferData
{
    // How it is shown.
    struct TemplateParams
    {
        struct ContentItem
        {
            std::string Id;
            std::vector<std::string> Params;

            static void Describe(Lib::Engine::TypeBuilder<ContentItem>& type);
        };

        Lib::Engine::Map<std::string, std::string> ImageUrls;
        Lib::Engine::Map<std::string, std::string> TextKeys;
        Lib::Engine::Map<std::string, std::vector<ContentItem>> Content;
        Lib::Engine::Map<std::string, std::vector<std::string>> Featuring;

        static void Describe(Lib::Engine::TypeBuilder<TemplateParams>& type);
    };

    Lib::Engine::Guid Uuid;
    std::string Sku;
    float Discount = 0;
    std::string Preset;   // the id of its config
    std::string Title;    // a key of the translations
    std::string ExpireAt; // RFC 3339
    Lib::Engine::Map<std::string, std::string> Content;
    TemplateParams UiParams;

    static void Describe(Lib::Engine::TypeBuilder<OfferData>& type);
};

// A product or offer while it is bought.
struct StoreProduct
{
    std::string Sku;
    std::string OriginSku; // of a crate product the crate, else the same
    StoreProductCategory ProductCategory{};
    Lib::Engine::Guid ProductGuid; // only offers have one

    // Its category is Product when it takes real money, else Unknown.
    static StoreProduct FromProductConfig(const Battle::Impl::Shared::Configs::StoreProductConfig& config);

    // whatever the origin
    bool operator==(const StoreProduct& other) const;
    std::size_t GetHashCode() const;

    static void Describe(Lib::Engine::TypeBuilder<StoreProduct>& type);
};

}
