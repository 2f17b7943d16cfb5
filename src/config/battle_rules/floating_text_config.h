#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How a number floats up from a fighter.
class FloatingTextConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<FloatingTextConfig>& type);
};

}
