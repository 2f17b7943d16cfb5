/*
 * Groups three item configs into one set with a translated name of its own.
 */
#pragma once

#include "config/forward.h"
#include "engine/assets/asset.h"

#include <array>
#include <string>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Head, body and legs that belong together.
class SetItemsConfig : public Lib::Engine::Asset
{
public:
    std::string LocalizationId;
    // The pieces are configs of their own, which the set points to and does not delete.
    HeadItemConfig* Head = nullptr;
    BodyItemConfig* Body = nullptr;
    LegsItemConfig* Legs = nullptr;

    // A LocalizationId of "knight" gives the key "item_set.knight.name".
    std::string NameKey() const { return "item_set." + LocalizationId + ".name"; }

    // in this order
    std::array<AWearableMetaItemConfig*, 3> Items() const;

    static void Describe(Lib::Engine::TypeBuilder<SetItemsConfig>& type);
};

}
