#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The crate that advertisements fill.
class AdMegacrateConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AdMegacrateConfig>& type);
};

}
