#pragma once

#include "screens/store/offers/offer_components.h"
#include "ui/lists/dynamic_list_view.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{
class OfferTemplateContentTypeConfig;
}

namespace App::Client::Meta::Views::Offers
{

struct OfferContentItemViewModel
{
    const Mechanic::Meta::Configs::OfferTemplateContentTypeConfig* Config = nullptr;
    std::vector<std::string> Params;
};

// One line of what an offer holds. Its parameters fill [ARG1], [ARG2] and so on.
class OfferContentItemView final : public SceneBehaviour, public UI::IInitializable<OfferContentItemViewModel>
{
public:
    void Init(const OfferContentItemViewModel& line) override;

    static void Describe(TypeBuilder<OfferContentItemView>& type);

private:
    Ref<TextLabel> _text;
    Ref<Image> _iconImage;
    std::string _argFormat = "{0}";
};

// Fills in what the server says of an offer's looks: pictures and texts by their ids, lines of contents, and the things
// to feature.
class OfferTemplateComponent final : public SceneBehaviour, public IOfferComponent
{
public:
    struct TextElement
    {
        std::string Id;
        Ref<TextLabel> Text;
        Ref<SceneNode> ContainerGo; // shown while one of its texts has a key

        static void Describe(TypeBuilder<TextElement>& type);
    };

    struct ImageElement
    {
        std::string Id;
        Ref<App::Client::Shared::Views::WebImageView> ImageView;

        static void Describe(TypeBuilder<ImageElement>& type);
    };

    void Setup(const Offer& offer) override;

    static void Describe(TypeBuilder<OfferTemplateComponent>& type);

private:
    void SetTexts(const Offer& offer) const;
    void SetImages(const Offer& offer) const;
    void SetContent(const Offer& offer) const;
    void SetFeaturing(const Offer& offer) const;

    std::vector<ImageElement> _imageElements;
    std::vector<TextElement> _textElements;
    Ref<UI::View::DynamicListView> _contentListView;   // of OfferContentItemViewModel
    Ref<UI::View::DynamicListView> _featuringListView; // of items, classes and colours
};

}
