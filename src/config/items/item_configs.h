#pragma once

#include "config/items/wearable_item_config.h"

// The kinds of items, except weapons.
namespace Mechanic::Battle::Impl::Shared::Configs
{

class HeadItemConfig : public AWearableMetaItemConfig
{
public:
    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Head; }

    static void Describe(Lib::Engine::TypeBuilder<HeadItemConfig>& type);
};

class BodyItemConfig : public AWearableMetaItemConfig
{
public:
    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Body; }

    static void Describe(Lib::Engine::TypeBuilder<BodyItemConfig>& type);
};

class LegsItemConfig : public AWearableMetaItemConfig
{
public:
    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Legs; }

    static void Describe(Lib::Engine::TypeBuilder<LegsItemConfig>& type);
};

class RingItemConfig : public AWearableMetaItemConfig
{
public:
    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Ring; }

    static void Describe(Lib::Engine::TypeBuilder<RingItemConfig>& type);
};

class WingsItemConfig : public AWearableMetaItemConfig
{
public:
    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Wings; }

    static void Describe(Lib::Engine::TypeBuilder<WingsItemConfig>& type);
};

}
