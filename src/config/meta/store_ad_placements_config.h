#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Where the shop offers advertisements.
class StoreAdPlacementsConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<StoreAdPlacementsConfig>& type);
};

}
