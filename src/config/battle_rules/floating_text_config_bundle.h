/*
 * Gathers six FloatingTextConfig references, one for each kind of text, so that every kind can
 * move in its own way. Each goes through its own AB wrapper, which lets one be swapped without
 * touching the rest.
 */
#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How each kind of floating text moves.
class FloatingTextConfigBundle : public Lib::Engine::Asset
{
public:
    AB<FloatingTextConfig> CriticalFloatingTextConfig;
    AB<FloatingTextConfig> DpsFloatingTextConfig;
    AB<FloatingTextConfig> InstantDamageFloatingTextConfig;
    AB<FloatingTextConfig> StatusFloatingTextConfig;
    AB<FloatingTextConfig> MissFloatingTextConfig;
    AB<FloatingTextConfig> ImmuneFloatingTextConfig;

    static void Describe(Lib::Engine::TypeBuilder<FloatingTextConfigBundle>& type);
};

}
