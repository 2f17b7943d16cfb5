#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/ref.h"

#include <string>

namespace Lib::Engine
{

class Sprite;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// A crate and what is known of its contents.
class CrateConfig : public Lib::Engine::Asset
{
public:
    std::string MetaUid;
    Lib::Engine::Ref<Lib::Engine::Sprite> LeagueChestIcon; // where it is a reward

    static void Describe(Lib::Engine::TypeBuilder<CrateConfig>& type);
};

}
