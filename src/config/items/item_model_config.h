#pragma once

#include "battle/foundation/model/attachments.h"
#include "config/items/item_slot.h"
#include "engine/assets/asset.h"
#include "engine/assets/ref.h"

#include <cstdint>
#include <string>

namespace Lib::Engine
{

class Sprite;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

namespace Attachment = App::Client::Battle::Views::Equipment::Attachment;

// One appearance of an item.
class AItemModelConfigBase : public Lib::Engine::Asset
{
public:
    std::string MetaUid;
    Lib::Engine::Ref<Lib::Engine::Sprite> Sprite;
    std::string LocalizationId;
    std::int32_t RemodelFee = 100; // its part of the price of new looks

    std::string NameKey() const { return "item." + LocalizationId + ".name"; }

    virtual Configs::ItemSlot ItemSlot() const = 0;

    static void Describe(Lib::Engine::TypeBuilder<AItemModelConfigBase>& type);

protected:
    // Logs what is missing for a request. Without a template it fails.
    void CheckRequest(bool isMale, bool menu, const ItemColorConfig* color, bool hasReference) const;
};

// With templates for both sexes, in battles and in menus. TRequest asks a character to put it on.
template <class TRequest>
class AItemModelConfig : public AItemModelConfigBase
{
public:
    using Reference = decltype(TRequest::AttachmentReference);

    Reference FemaleAttachmentReference;
    Reference MaleAttachmentReference;
    Reference MenuFemaleAttachmentReference;
    Reference MenuMaleAttachmentReference;

    // A missing template is an ArgumentNullError.
    TRequest GetAttachmentRequest(bool isMale, const ItemColorConfig* color, bool menu,
                                  Attachment::AnimatorRebindStrategy strategy) const
    {
        auto& reference = menu ? (isMale ? MenuMaleAttachmentReference : MenuFemaleAttachmentReference)
                               : (isMale ? MaleAttachmentReference : FemaleAttachmentReference);
        CheckRequest(isMale, menu, color, reference.HasKey());

        TRequest request;
        request.AttachmentReference = reference;
        request.Color = color;
        request.RebindStrategy = strategy;
        Complete(request);
        return request;
    }

    static void Describe(Lib::Engine::TypeBuilder<AItemModelConfig>& type);

protected:
    // adds what only this kind of clothes has
    virtual void Complete(TRequest&) const {}
};

class HeadItemModelConfig : public AItemModelConfig<Attachment::HeadAttachmentRequest>
{
public:
    bool HideCollar = false;

    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Head; }

    static void Describe(Lib::Engine::TypeBuilder<HeadItemModelConfig>& type);

protected:
    void Complete(Attachment::HeadAttachmentRequest& request) const override { request.HideCollar = HideCollar; }
};

class BodyItemModelConfig : public AItemModelConfig<Attachment::BodyAttachmentRequest>
{
public:
    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Body; }

    static void Describe(Lib::Engine::TypeBuilder<BodyItemModelConfig>& type);
};

class LegsItemModelConfig : public AItemModelConfig<Attachment::LegsAttachmentRequest>
{
public:
    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Legs; }

    static void Describe(Lib::Engine::TypeBuilder<LegsItemModelConfig>& type);
};

}
