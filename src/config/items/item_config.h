#pragma once

#include "config/forward.h"
#include "engine/assets/asset.h"
#include "engine/assets/ref.h"
#include "engine/base/color.h"

#include <string>

namespace Lib::Engine
{

class Sprite;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How lists and details show a config.
class IConfigSpriteDescription
{
public:
    virtual ~IConfigSpriteDescription() = default;

    virtual Lib::Engine::Ref<Lib::Engine::Sprite> Sprite() const = 0;
    virtual std::string DescriptionKey() const = 0;
    virtual std::string NameKey() const = 0;
    virtual Lib::Engine::Color Color() const = 0;
};

// Anything that a fighter can pick up: what it wears and what it uses up.
class IItemConfig : public Lib::Engine::Asset, public IConfigSpriteDescription
{
public:
    // how it lies on the map
    virtual Configs::LootConfig* LootConfig() const = 0;

    bool IsVisibleOnMap() const;
    bool IsAlwaysVisibleOnMap() const;

    static void Describe(Lib::Engine::TypeBuilder<IItemConfig>& type);
};

}
