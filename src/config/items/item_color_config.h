#pragma once

#include "config/loot/loot_drop.h"
#include "engine/assets/asset.h"
#include "engine/base/color.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Mechanic::Battle::Impl::Shared::Configs
{

enum class ItemColorType : std::int32_t
{
    Common = 0,
    Legendary = 1,
};
void Describe(Lib::Engine::EnumBuilder<ItemColorType>& values);

// The colours that an item can be worn in.
class ItemColorConfig : public Lib::Engine::Asset, public ILootDrop
{
public:
    std::string MetaUid; // unique; texts know it too

    Lib::Engine::Color PrimaryIconColor = Lib::Engine::Color::Black();
    Lib::Engine::Color SecondaryIconColor = Lib::Engine::Color::Black();

    // of the model
    Lib::Engine::Color PrimaryColor = Lib::Engine::Color::Black();
    Lib::Engine::Color SecondaryColor = Lib::Engine::Color::Black();
    Lib::Engine::Color TertiaryColor = Lib::Engine::Color::Black();
    Lib::Engine::Color EmissiveColor;

    ItemColorType ColorType = ItemColorType::Common;

    std::string NameKey() const { return "color." + MetaUid + ".name"; }

    // Among all preloaded ones with an id. None for an unknown id.
    static ItemColorConfig* GetColorConfigByMetaUid(std::string_view metaUid);
    static ItemColorConfig& GetRandomColor();

    // forgets which ones there are
    static void StaticInit();

    static void Describe(Lib::Engine::TypeBuilder<ItemColorConfig>& type);
};

}
