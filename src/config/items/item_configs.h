#pragma once

#include "config/game_config/content_attribute.h"
#include "config/items/item_model_config.h"
#include "config/items/wearable_item_config.h"

// The kinds of items, except weapons.
namespace Mechanic::Battle::Impl::Shared::Configs
{

// Items whose looks can be chosen.
template <class TModel>
class AItemConfig : public AWearableMetaItemConfig
{
public:
    AB<TModel> DefaultModel;
    ContentAttribute Attributes;

    AItemModelConfigBase* DefaultModelConfigBase() const override { return DefaultModel.Config(); }

    static void Describe(Lib::Engine::TypeBuilder<AItemConfig>& type);
};

class HeadItemConfig : public AItemConfig<HeadItemModelConfig>
{
public:
    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Head; }
    int SlotMenuOrder() const override { return 1; }

    static void Describe(Lib::Engine::TypeBuilder<HeadItemConfig>& type);
};

class BodyItemConfig : public AItemConfig<BodyItemModelConfig>
{
public:
    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Body; }
    int SlotMenuOrder() const override { return 2; }

    static void Describe(Lib::Engine::TypeBuilder<BodyItemConfig>& type);
};

class LegsItemConfig : public AItemConfig<LegsItemModelConfig>
{
public:
    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Legs; }
    int SlotMenuOrder() const override { return 3; }

    static void Describe(Lib::Engine::TypeBuilder<LegsItemConfig>& type);
};

class RingItemConfig : public AWearableMetaItemConfig
{
public:
    ContentAttribute Attributes;

    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Ring; }
    AItemModelConfigBase* DefaultModelConfigBase() const override { return nullptr; }

    static void Describe(Lib::Engine::TypeBuilder<RingItemConfig>& type);
};

class WingsItemConfig : public AWearableMetaItemConfig
{
public:
    Attachment::WingsAttachmentRef AttachmentRef;
    ContentAttribute Attributes;

    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Wings; }
    AItemModelConfigBase* DefaultModelConfigBase() const override { return nullptr; }

    static void Describe(Lib::Engine::TypeBuilder<WingsItemConfig>& type);
};

}
