/*
 * Finds the configs of offers and of their content types by id, and describes the fields of these
 * types. Offers are searched in the config's own list, with a default to fall back on. Content
 * types come from the resource provider instead and are indexed once, on the first request.
 */
#include "config/meta/offers_config.h"

#include "config/ab/ab_config.h"
#include "config/loot/loot_drop_table.h"
#include "config/resources/resource_provider.h"
#include "engine/describe/type_builder.h"
#include "engine/render/sprite.h"
#include "engine/scene/scene_node.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

OfferConfig* OffersConfig::GetOfferConfigByMetaUid(std::string_view metaUid) const
{
    // Empty slots in the list are skipped, and of two offers with one id the first wins.
    for (auto* offer : Offers)
        if (offer && offer->MetaUid == metaUid)
            return offer;
    // The default is null until it is set, so a caller still has to reckon with a null result.
    return DefaultOffer;
}

OfferTemplateContentTypeConfig* OffersConfig::GetTemplateContentTypeByMetaUid(std::string_view metaUid) const
{
    // The optional tells an index that isn't built yet from one that was built and is empty, so
    // the provider is asked just once. Content types that it gains later are not found through
    // this object.
    if (!_templateConfigByMetaUid)
    {
        _templateConfigByMetaUid.emplace();
        // emplace leaves an existing key alone, so the provider's order decides between two
        // content types with one id.
        for (auto* kind :
             Lib::Engine::Resources::ResourceProvider::Instance().Resources<OfferTemplateContentTypeConfig>())
            _templateConfigByMetaUid->emplace(kind->MetaUid, kind);
    }
    // The map's transparent comparator lets find take the string_view without building a string
    // first.
    auto found = _templateConfigByMetaUid->find(metaUid);
    return found != _templateConfigByMetaUid->end() ? found->second : nullptr;
}

void OfferTemplateParams::AElementDef::Describe(TypeBuilder<OfferTemplateParams::AElementDef>& type)
{
    type.Define({FIELD(MetaUid), FIELD(Hint), FIELD(IsRequired)});
}

void OfferTemplateParams::ImageDef::Describe(TypeBuilder<OfferTemplateParams::ImageDef>& type)
{
    // Naming the base brings in the id, hint and required flag, so only what an image adds is
    // listed.
    type.Define<AElementDef>({FIELD(Dimensions)});
}

void OfferTemplateParams::TextDef::Describe(TypeBuilder<OfferTemplateParams::TextDef>& type)
{
    type.Define<AElementDef>({});
}

void OfferTemplateParams::Describe(TypeBuilder<OfferTemplateParams>& type)
{
    type.Define({FIELD(ImageDefs), FIELD(TextDefs), FIELD(FeaturingItemsRange), FIELD(ContentItemsRange)});
}

void OfferConfig::Describe(TypeBuilder<OfferConfig>& type)
{
    // Some stored names differ from the members by more than the underscore: BannerPreviewIcon is
    // _bannerPreviewIconTall and StoreView is _offerStoreView. Changing such a name means changing
    // the data with it.
    type.Define<Asset, IImportableConfig>({
        FIELD(ShowOnReceive),
        FIELD(Icon, .Json = "_icon"),
        FIELD(IsScrollBanner, .Json = "_isScrollBanner"),
        FIELD(BannerPreviewIcon, .Json = "_bannerPreviewIconTall"),
        FIELD(PopupBannerView, .Json = "_popupBannerView"),
        FIELD(StoreView, .Json = "_offerStoreView"),
        FIELD(MetaUid, .Json = "_metaUid"),
        FIELD(Content),
        FIELD(TemplateParams, .Json = "_templateParams"),
        FIELD(Attributes),
    });
}

void OfferTemplateContentTypeConfig::Describe(TypeBuilder<OfferTemplateContentTypeConfig>& type)
{
    type.Define<Asset>({
        FIELD(MetaUid, .Json = "_metaUid", .Tooltip = "Content type ID."),
        FIELD(Hint, .Json = "_hint"),
        FIELD(Icon, .Json = "_icon", .Tooltip = "Square icon for this content type."),
        FIELD(LocalizedText, .Json = "_localizedText",
              .Tooltip = "Text with localized tags. Use [ARG1], [ARG2], etc. for arguments."),
        FIELD(NumTextParams, .Json = "_numTextParams",
              .Tooltip = "Number of parameters that could be inserted in a localized text."),
    });
}

void OffersConfig::Describe(TypeBuilder<OffersConfig>& type)
{
    type.Define<Asset, IABConfig>({FIELD(Offers), FIELD(DefaultOffer)});
}

}
