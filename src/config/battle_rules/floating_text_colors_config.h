#pragma once

#include "engine/assets/asset.h"
#include "engine/base/color.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The colours of floating texts: what harms and what helps the player himself, his enemies and his friends.
class FloatingTextColorsConfig : public Lib::Engine::Asset
{
public:
    Lib::Engine::Color PlayerNegativeColor{};
    Lib::Engine::Color EnemyNegativeColor{};
    Lib::Engine::Color FriendNegativeColor{};
    Lib::Engine::Color PlayerPositiveColor{};
    Lib::Engine::Color EnemyPositiveColor{};
    Lib::Engine::Color FriendPositiveColor{};
    Lib::Engine::Color MissColor{};
    Lib::Engine::Color ImmuneColor{};
    Lib::Engine::Color StatusColor{};

    static void Describe(Lib::Engine::TypeBuilder<FloatingTextColorsConfig>& type);
};

}
