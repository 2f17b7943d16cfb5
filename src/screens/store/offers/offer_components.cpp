/*
 * Fills the parts of an offer view from one Offer. SetupOfferComponents gathers the
 * IOfferComponent parts below a node and hands the offer to each; every part then writes its own
 * label or picture, and some hide their node when the offer has nothing for them. The count and
 * image parts share a Setup in their base class and differ only in the key, image name or sprite
 * that their overrides return.
 */
#include "screens/store/offers/offer_components.h"

#include "config/meta/offers_config.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localized_component_extension.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::Offers
{

using namespace Lib::Engine;
using Mechanic::Meta::Configs::OfferConfig;
using Mechanic::Meta::Configs::OfferTemplateParams;

// For empty text the search gives npos too, so "" is as blank as " \t".
bool IsBlank(std::string_view text) { return text.find_first_not_of(" \t\r\n") == text.npos; }

void SetupOfferComponents(const SceneNode& view, const Offer& offer)
{
    std::vector<IOfferComponent*> components;
    // The list is complete before the first Setup runs, so nodes that a Setup switches on or off
    // don't disturb the search.
    view.FindComponentsBelow(components, true);
    for (auto* component : components)
        component->Setup(offer);
}

static Ref<TextLabel> LabelOf(const SceneBehaviour& component) { return component.Node().FindComponent<TextLabel>(); }

void OfferNameComponent::Setup(const Offer& offer) { WriteKey(LabelOf(*this), offer.OfferNameKey); }
void OfferPriceComponent::Setup(const Offer& offer) { WriteValue(LabelOf(*this), offer.Price); }

void OfferBenefitRatioComponent::Setup(const Offer& offer)
{
    // Set both ways each time, since the view may have been hidden for an earlier offer. Only a
    // discount of exactly 0 hides it.
    Node().SetActive(offer.Discount != 0);
    // A Discount of 30 puts "30" in place of [PERCENT] in the localized text.
    Lib::Localization::SetLocalizedText(*_text, DiscountText, {{{"[PERCENT]", Format("{0}", offer.Discount)}}});
}

void OfferCountComponent::Setup(const Offer& offer)
{
    // A kind that the offer doesn't list gives null, which hides the node and leaves the label as
    // it was.
    auto* count = offer.Content.Find(ContentKey());
    Node().SetActive(count != nullptr);
    if (count)
        WriteValue(_text, *count);
}

void AOfferImageComponent::Setup(const Offer& offer)
{
    auto* url = offer.OfferTemplateParams.ImageUrls.Find(WebImageName());
    // A missing entry and a blank one both lead to the preset's sprite. The config is dereferenced
    // only then, so an offer with a usable URL doesn't need it here.
    if (url && !IsBlank(*url))
        GetComponent().SetURL(*url);
    else
        GetComponent().SetSprite(GetSprite(Deref(offer.Config)));
}

std::string_view OfferBannerComponent::WebImageName() const { return OfferTemplateParams::IMAGE_SHOP_NAME; }
Ref<Sprite> OfferBannerComponent::GetSprite(const OfferConfig& config) const { return config.Icon; }

std::string_view OfferBannerPreviewComponent::WebImageName() const { return OfferTemplateParams::IMAGE_MAIN_NAME; }
Ref<Sprite> OfferBannerPreviewComponent::GetSprite(const OfferConfig& config) const { return config.BannerPreviewIcon; }

void OfferNameComponent::Describe(TypeBuilder<OfferNameComponent>& type)
{
    type.Define<SceneBehaviour>({});
    // LabelOf looks for the label on this same node, so the component can't do without one there.
    type.Needs<TextLabel>();
}

void OfferPriceComponent::Describe(TypeBuilder<OfferPriceComponent>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<TextLabel>();
}

void OfferBenefitRatioComponent::Describe(TypeBuilder<OfferBenefitRatioComponent>& type)
{
    type.Define<SceneBehaviour>({FIELD(DiscountText), FIELD(_text, .Required = true)});
}

void OfferCountComponent::Describe(TypeBuilder<OfferCountComponent>& type)
{
    type.Define<SceneBehaviour>({FIELD(_text, .Required = true)});
}

void OfferChestCountComponent::Describe(TypeBuilder<OfferChestCountComponent>& type)
{
    // Adds no fields of its own; the required _text comes with the base's description.
    type.Define<OfferCountComponent>({});
}

void OfferHardCountComponent::Describe(TypeBuilder<OfferHardCountComponent>& type)
{
    type.Define<OfferCountComponent>({});
}

void OfferTokenCountComponent::Describe(TypeBuilder<OfferTokenCountComponent>& type)
{
    type.Define<OfferCountComponent>({});
}

void OfferSoftCountComponent::Describe(TypeBuilder<OfferSoftCountComponent>& type)
{
    type.Define<OfferCountComponent>({});
}

void AOfferImageComponent::Describe(TypeBuilder<AOfferImageComponent>& type)
{
    type.Define<SceneBehaviour>({});
    // Setup writes through GetComponent, which needs this view to be there.
    type.Needs<App::Client::Shared::Views::WebImageView>();
}

void OfferBannerComponent::Describe(TypeBuilder<OfferBannerComponent>& type) { type.Define<AOfferImageComponent>({}); }

void OfferBannerPreviewComponent::Describe(TypeBuilder<OfferBannerPreviewComponent>& type)
{
    type.Define<AOfferImageComponent>({});
}

}
