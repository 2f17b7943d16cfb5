#pragma once

#include "app/views/web_image_view.h"
#include "meta/store/offer.h"
#include "screens/names.h"

// A view of an offer is put together in its file from these. Each fills the node that it stands on.

namespace App::Client::Meta::Views::Offers
{

using Mechanic::Store::Model::Offer;

class IOfferComponent
{
public:
    virtual void Setup(const Offer& offer) = 0;

protected:
    ~IOfferComponent() = default;
};

// spaces count as nothing
bool IsBlank(std::string_view text);

// Sets up all of them on the node and below it, from the top down.
void SetupOfferComponents(const SceneNode& view, const Offer& offer);

class OfferNameComponent final : public SceneBehaviour, public IOfferComponent
{
public:
    void Setup(const Offer& offer) override;
    static void Describe(TypeBuilder<OfferNameComponent>& type);
};

class OfferPriceComponent final : public SceneBehaviour, public IOfferComponent
{
public:
    void Setup(const Offer& offer) override;
    static void Describe(TypeBuilder<OfferPriceComponent>& type);
};

// Is hidden where nothing is saved.
class OfferBenefitRatioComponent final : public SceneBehaviour, public IOfferComponent
{
public:
    void Setup(const Offer& offer) override;
    static void Describe(TypeBuilder<OfferBenefitRatioComponent>& type);

private:
    std::string DiscountText = "{{offers.you_save}}";
    Ref<TextLabel> _text;
};

// How much of one kind an offer holds. Is hidden where it holds none.
class OfferCountComponent : public SceneBehaviour, public IOfferComponent
{
public:
    void Setup(const Offer& offer) override;
    static void Describe(TypeBuilder<OfferCountComponent>& type);

protected:
    virtual std::string_view ContentKey() const = 0;

private:
    Ref<TextLabel> _text;
};

class OfferChestCountComponent final : public OfferCountComponent
{
public:
    static void Describe(TypeBuilder<OfferChestCountComponent>& type);

private:
    std::string_view ContentKey() const override { return "chest"; }
};

class OfferHardCountComponent final : public OfferCountComponent
{
public:
    static void Describe(TypeBuilder<OfferHardCountComponent>& type);

private:
    std::string_view ContentKey() const override { return "hard"; }
};

class OfferTokenCountComponent final : public OfferCountComponent
{
public:
    static void Describe(TypeBuilder<OfferTokenCountComponent>& type);

private:
    std::string_view ContentKey() const override { return "tokens"; }
};

class OfferSoftCountComponent final : public OfferCountComponent
{
public:
    static void Describe(TypeBuilder<OfferSoftCountComponent>& type);

private:
    std::string_view ContentKey() const override { return "soft"; }
};

// The picture that the server names, or else that of the preset.
class AOfferImageComponent : public UI::View::ASingleComponentView<App::Client::Shared::Views::WebImageView>,
                             public IOfferComponent
{
public:
    void Setup(const Offer& offer) override;
    static void Describe(TypeBuilder<AOfferImageComponent>& type);

protected:
    virtual std::string_view WebImageName() const = 0;
    virtual Ref<Lib::Engine::Sprite> GetSprite(const Mechanic::Meta::Configs::OfferConfig& config) const = 0;
};

class OfferBannerComponent final : public AOfferImageComponent
{
public:
    static void Describe(TypeBuilder<OfferBannerComponent>& type);

private:
    std::string_view WebImageName() const override;
    Ref<Lib::Engine::Sprite> GetSprite(const Mechanic::Meta::Configs::OfferConfig& config) const override;
};

class OfferBannerPreviewComponent final : public AOfferImageComponent
{
public:
    static void Describe(TypeBuilder<OfferBannerPreviewComponent>& type);

private:
    std::string_view WebImageName() const override;
    Ref<Lib::Engine::Sprite> GetSprite(const Mechanic::Meta::Configs::OfferConfig& config) const override;
};

}
