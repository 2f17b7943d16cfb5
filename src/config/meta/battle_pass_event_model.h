#pragma once

#include "engine/describe/forward.h"

#include <cstdint>
#include <string>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How often something that counts for the battle pass happened to a player in one battle.
struct BattlePassEventModel
{
    std::string Event; // the kind's id
    std::int32_t Value = 0;

    bool operator==(const BattlePassEventModel&) const = default;

    static void Describe(Lib::Engine::TypeBuilder<BattlePassEventModel>& type);
};

}
