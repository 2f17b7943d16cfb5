#pragma once

#include "config/forward.h"
#include "config/items/item_slot.h"

#include <concepts>
#include <string>
#include <typeinfo>

namespace Mechanic::Inventory::Model
{

namespace Configs = Battle::Impl::Shared::Configs;

// What a figure in the menus wears: the player's own, or that of somebody in his squad.
class IEquipmentVisualInfoProvider
{
public:
    // all empty where nothing is worn
    template <class TConfig>
    struct Equipped
    {
        const TConfig* Config = nullptr;
        std::string Model; // ids of configs
        std::string Color;
    };

    template <class TModel>
    struct Visual
    {
        const TModel* Model = nullptr;
        const Configs::ItemColorConfig* Color = nullptr;
    };

    virtual ~IEquipmentVisualInfoProvider() = default;

    // may be none
    virtual const Configs::PlayerClassConfig* GetEquippedClassConfig() const = 0;

    // The config is none also when it is of another class.
    template <class TConfig = Configs::AWearableMetaItemConfig>
    Equipped<TConfig> GetEquipped(Configs::ItemSlot slot) const
    {
        auto worn = WornIn(slot);
        return {dynamic_cast<const TConfig*>(worn.Config), std::move(worn.Model), std::move(worn.Color)};
    }

    // GetEquippedVisual<HeadItemConfig, HeadItemModelConfig>(); that of the default item where nothing is worn.
    // Only head, body and legs have one, and a model of another class is an Error.
    template <class TConfig, class TModel>
    Visual<TModel> GetEquippedVisual() const
    {
        const auto slot = SlotOf<TConfig>();
        const auto visual = VisualOrDefault(slot);
        auto* model = dynamic_cast<const TModel*>(visual.Model);
        if (!model)
            ThrowOtherModel(slot, typeid(TModel));
        return {model, visual.Color};
    }

protected:
    virtual Equipped<Configs::AWearableMetaItemConfig> WornIn(Configs::ItemSlot slot) const = 0;

private:
    template <class TConfig>
    static Configs::ItemSlot SlotOf()
    {
        if constexpr (std::same_as<TConfig, Configs::HeadItemConfig>)
            return Configs::ItemSlot::Head;
        else if constexpr (std::same_as<TConfig, Configs::BodyItemConfig>)
            return Configs::ItemSlot::Body;
        else if constexpr (std::same_as<TConfig, Configs::LegsItemConfig>)
            return Configs::ItemSlot::Legs;
        else
            ThrowNoSlot(typeid(TConfig));
    }

    Visual<Configs::AItemModelConfigBase> VisualOrDefault(Configs::ItemSlot slot) const;

    [[noreturn]] static void ThrowNoSlot(const std::type_info& config);
    [[noreturn]] static void ThrowOtherModel(Configs::ItemSlot slot, const std::type_info& expected);
};

}
