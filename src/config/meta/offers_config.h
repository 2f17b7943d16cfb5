#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "config/game_config/content_attribute.h"
#include "config/meta/meta_image.h"
#include "core/struct/ranges.h"
#include "engine/assets/asset.h"

#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The pictures and texts of an offer's views that the meta server fills in.
struct OfferTemplateParams
{
    static constexpr std::string_view IMAGE_MAIN_NAME = "__main_icon"; // of the banner's preview
    static constexpr std::string_view IMAGE_SHOP_NAME = "__shop_icon"; // of the shop's banner

    struct AElementDef
    {
        std::string MetaUid;
        std::string Hint; // for authors of offers
        bool IsRequired = false;

        static void Describe(Lib::Engine::TypeBuilder<AElementDef>& type);
    };

    struct ImageDef : AElementDef
    {
        std::array<std::int32_t, 2> Dimensions{}; // in pixels

        static void Describe(Lib::Engine::TypeBuilder<ImageDef>& type);
    };

    struct TextDef : AElementDef
    {
        static void Describe(Lib::Engine::TypeBuilder<TextDef>& type);
    };

    std::vector<ImageDef> ImageDefs;
    std::vector<TextDef> TextDefs;
    Lib::Struct::IntRange FeaturingItemsRange;
    Lib::Struct::IntRange ContentItemsRange;

    static void Describe(Lib::Engine::TypeBuilder<OfferTemplateParams>& type);
};

// A preset: how the offers that name it are shown, and what they give.
class OfferConfig : public Lib::Engine::Asset
{
public:
    bool ShowOnReceive = true; // its banner pops up, once
    Image Icon;
    bool IsScrollBanner = false; // listed on the main screen
    Image BannerPreviewIcon;
    Template PopupBannerView;
    Template StoreView;
    std::string MetaUid;
    AB<LootDropTable> Content;
    OfferTemplateParams TemplateParams;
    ContentAttribute Attributes;

    static void Describe(Lib::Engine::TypeBuilder<OfferConfig>& type);
};

// How one kind of an offer's content is shown. All that are preloaded count.
class OfferTemplateContentTypeConfig : public Lib::Engine::Asset
{
public:
    std::string MetaUid;
    std::string Hint; // for authors of offers
    Image Icon;
    std::string LocalizedText;
    std::int32_t NumTextParams = 0;

    static void Describe(Lib::Engine::TypeBuilder<OfferTemplateContentTypeConfig>& type);
};

class OffersConfig : public Lib::Engine::Asset
{
public:
    std::vector<OfferConfig*> Offers;
    OfferConfig* DefaultOffer = nullptr;

    // the default for an unknown one
    OfferConfig* GetOfferConfigByMetaUid(std::string_view metaUid) const;
    // none for an unknown one; of two with one id the first
    OfferTemplateContentTypeConfig* GetTemplateContentTypeByMetaUid(std::string_view metaUid) const;

    static void Describe(Lib::Engine::TypeBuilder<OffersConfig>& type);

private:
    mutable std::optional<std::map<std::string, OfferTemplateContentTypeConfig*, std::less<>>> _templateConfigByMetaUid;
};

}
