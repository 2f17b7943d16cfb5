#pragma once

#include "config/items/item_slot.h"
#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// One appearance of an item.
class AItemModelConfigBase : public Lib::Engine::Asset
{
public:
    virtual Configs::ItemSlot ItemSlot() const = 0;

    static void Describe(Lib::Engine::TypeBuilder<AItemModelConfigBase>& type);
};

class HeadItemModelConfig : public AItemModelConfigBase
{
public:
    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Head; }

    static void Describe(Lib::Engine::TypeBuilder<HeadItemModelConfig>& type);
};

class BodyItemModelConfig : public AItemModelConfigBase
{
public:
    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Body; }

    static void Describe(Lib::Engine::TypeBuilder<BodyItemModelConfig>& type);
};

class LegsItemModelConfig : public AItemModelConfigBase
{
public:
    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Legs; }

    static void Describe(Lib::Engine::TypeBuilder<LegsItemModelConfig>& type);
};

}
