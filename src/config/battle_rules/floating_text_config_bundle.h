#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How each kind of floating text moves.
class FloatingTextConfigBundle : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<FloatingTextConfigBundle>& type);
};

}
