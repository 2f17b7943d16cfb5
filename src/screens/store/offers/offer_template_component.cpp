/*
 * Fills a view whose layout is matched to the offer by ids. Setup runs four independent passes:
 * texts and images go from the view's own elements to the offer's values, while content and
 * featured things go from the offer's lists to config entries and then into list views. Ids that
 * match nothing are logged and don't stop the rest. The text and image passes use offer.Config
 * unchecked, so an offer must come with its config.
 */
#include "screens/store/offers/offer_template_component.h"

#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "config/items/item_color_config.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/meta/offers_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localized_component_extension.h"

namespace App::Client::Meta::Views::Offers
{

using namespace Lib::Engine;
using Logging::DebugLogger;
using Mechanic::Meta::CurrentConfig;

void OfferContentItemView::Init(const OfferContentItemViewModel& line)
{
    _iconImage->SetSprite(line.Config->Icon);

    Lib::Localization::NamedParameters parameters;
    // Numbering starts at 1, as ++number counts before use: parameters 5 and 10 fill [ARG1] and
    // [ARG2]. Each value first goes through _argFormat, so "x{0}" would turn 5 into "x5".
    for (int number = 0; auto& parameter : line.Params)
        parameters.emplace_back(Format("[ARG{0}]", ++number), Format(_argFormat, parameter));
    Lib::Localization::SetLocalizedText(*_text, line.Config->LocalizedText, std::move(parameters));
}

void OfferTemplateComponent::Setup(const Offer& offer)
{
    SetTexts(offer);
    SetImages(offer);
    SetContent(offer);
    SetFeaturing(offer);
}

template <class Definition>
static void CheckId(const std::string& id, const std::vector<Definition>& definitions, std::string_view kind,
                    const ILogContext& context)
{
    // Only warns: the caller goes on with the element, and the offer may still carry a value under
    // that id.
    if (std::ranges::count(definitions, id, &Definition::MetaUid) == 0)
        DebugLogger::LogWarning("OfferTemplateComponent",
                                Format("{0} element ID doesn't correspond to any {1} definition in config: {2}.",
                                       kind == "text" ? "Text" : "Image", kind, id),
                                &context);
}

void OfferTemplateComponent::SetTexts(const Offer& offer) const
{
    // One entry per container with whether any of its texts is filled. Several elements may share
    // a container, so none can decide alone.
    std::vector<std::pair<SceneNode*, bool>> containers;
    for (auto& element : _textElements)
    {
        CheckId(element.Id, offer.Config->TemplateParams.TextDefs, "text", *this);
        auto* found = offer.OfferTemplateParams.TextKeys.Find(element.Id);
        // An id that the offer lacks counts as an empty key, which doesn't help to show the
        // container.
        const std::string key = found ? *found : "";

        if (auto* container = element.ContainerGo.Get())
        {
            auto known = std::ranges::find(containers, container, &std::pair<SceneNode*, bool>::first);
            if (known == containers.end())
                known = containers.emplace(known, container, false);
            // One filled text is enough: keys "" and "title" give false, then true, and a later
            // blank can't take it back. The iterator is the one emplace returned, since growth of
            // the vector makes the old one invalid.
            known->second |= !IsBlank(key);
        }
        if (element.Text)
            Lib::Localization::SetLocalizedKeyOrDisableGo(*element.Text, key);
    }
    // Comes after all elements, when each container's answer is final. Containers are switched on
    // as well as off, so a reused view recovers from an earlier offer.
    for (auto& [container, isShown] : containers)
        container->SetActive(isShown);
}

void OfferTemplateComponent::SetImages(const Offer& offer) const
{
    for (auto& element : _imageElements)
    {
        CheckId(element.Id, offer.Config->TemplateParams.ImageDefs, "image", *this);
        auto* url = offer.OfferTemplateParams.ImageUrls.Find(element.Id);
        // Without a picture an empty URL is set, so the address from an earlier offer doesn't
        // stay. Unlike AOfferImageComponent, there is no preset sprite to fall back on.
        if (element.ImageView)
            element.ImageView->SetURL(url ? *url : "");
    }
}

void OfferTemplateComponent::SetContent(const Offer& offer) const
{
    // A template may have no content list; its content ids are then not looked up or logged.
    if (!_contentListView)
        return;

    std::vector<OfferContentItemViewModel> lines;
    // The lines keep the offer's order. An unknown id leaves out just its own line: of three items
    // with a bad second, the first and third are shown.
    for (auto& item : offer.OfferTemplateParams.ContentItems)
        if (auto* type = CurrentConfig().Offers->GetTemplateContentTypeByMetaUid(item.MetaUid))
            lines.push_back({type, item.Params});
        else
            DebugLogger::LogError("OfferTemplateComponent", Format("Offer {0} contains invalid Content Type Id: {1}.",
                                                                   offer.OfferId, item.MetaUid));
    _contentListView->Init(lines);
}

static const Asset* FindFeatured(const std::string& metaUid)
{
    auto& config = CurrentConfig();
    // The cast gives null both for an unknown id and for an item that isn't an Asset, and either
    // way the search goes on. Items come before classes and classes before colours, so the first
    // match wins if an id occurs in more than one.
    if (auto* item = dynamic_cast<const Asset*>(config.Items->GetItemConfigByMetaUid(metaUid)))
        return item;
    if (auto* playerClass = config.Classes->GetPlayerClassByMetaUid(metaUid))
        return playerClass;
    return Mechanic::Meta::Configs::ItemColorConfig::GetColorConfigByMetaUid(metaUid);
}

void OfferTemplateComponent::SetFeaturing(const Offer& offer) const
{
    if (!_featuringListView)
        return;

    std::vector<const Asset*> things;
    // The same rule as for content: what FindFeatured can't find is logged and skipped, and the
    // list gets the rest, even if that is nothing.
    for (auto& metaUid : offer.OfferTemplateParams.FeaturingItems)
        if (auto* thing = FindFeatured(metaUid))
            things.push_back(thing);
        else
            DebugLogger::LogError("OfferTemplateComponent",
                                  Format("Offer {0} contains invalid Featuring Item: {1}.", offer.OfferId, metaUid));
    _featuringListView->Init(things);
}

void OfferContentItemView::Describe(TypeBuilder<OfferContentItemView>& type)
{
    // Init uses the text and the icon without a check, hence Required.
    type.Define<SceneBehaviour>(
        {FIELD(_text, .Required = true), FIELD(_iconImage, .Required = true), FIELD(_argFormat)});
}

void OfferTemplateComponent::TextElement::Describe(TypeBuilder<TextElement>& type)
{
    // Text and ContainerGo may each be unset, as SetTexts tests them separately: an element can
    // fill a label, decide about a container, or do both.
    type.Define({FIELD(Id), FIELD(Text), FIELD(ContainerGo)});
}

void OfferTemplateComponent::ImageElement::Describe(TypeBuilder<ImageElement>& type)
{
    type.Define({FIELD(Id), FIELD(ImageView)});
}

void OfferTemplateComponent::Describe(TypeBuilder<OfferTemplateComponent>& type)
{
    // Both list views are optional; SetContent and SetFeaturing return at once without theirs.
    type.Define<SceneBehaviour>(
        {FIELD(_imageElements), FIELD(_textElements), FIELD(_contentListView), FIELD(_featuringListView)});
}

}
