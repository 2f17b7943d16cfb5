/*
 * Hands two stored durations to the spawning code through the getters of ISpawnConfig, so that
 * code can work without knowing this class.
 */
#pragma once

#include "config/battle_rules/spawn_config.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// When and where chests appear during a match.
class ChestSpawnConfig final : public ISpawnConfig
{
public:
    // Both durations are 0 until something sets them.
    float Duration = 0;
    float EndSpawnDuration = 0;

    float GetSpawnDuration() const override { return Duration; }
    float GetEndSpawnDuration() const override { return EndSpawnDuration; }

    static void Describe(Lib::Engine::TypeBuilder<ChestSpawnConfig>& type);
};

}
