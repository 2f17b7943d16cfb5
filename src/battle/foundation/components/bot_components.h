#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"

// Bots and training dummies, and what bots and monsters intend.
namespace Mechanic::Battle::Impl::Server::Component
{

struct TagDummy
{};

struct BotIdComponent
{
    ResourceId<Shared::Configs::BotConfig> BotConfig;
};

struct BotGeneratorComponent
{
    ResourceId<Shared::Configs::BotGeneratorConfig> BotGeneratorConfig;
};

struct BotPresetComponent
{};

struct NavigationTarget
{};

struct BotMovementModeData
{};

}

namespace Mechanic::Battle::Impl::Server::Bots::Execution
{

struct BotAbilityModeData
{};

struct AbilityExecuteData
{};

struct TagAbilityExecuted
{};

struct LastExecutedAbility
{};

}
