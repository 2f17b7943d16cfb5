#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// All items, and what a fighter wears where it has nothing.
class ItemsConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ItemsConfig>& type);
};

}
