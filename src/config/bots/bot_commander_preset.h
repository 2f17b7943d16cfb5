#pragma once

#include "engine/assets/asset.h"

#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The bots' code says what it is.
class ABotSquadGoal : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ABotSquadGoal>& type);

protected:
    ABotSquadGoal() = default;
};

// What the commander of a team's bots strives for.
class BotCommanderPreset : public Lib::Engine::Asset
{
public:
    std::vector<ABotSquadGoal*> Goals;

    static void Describe(Lib::Engine::TypeBuilder<BotCommanderPreset>& type);
};

}
