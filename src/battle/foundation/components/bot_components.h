#pragma once

// Bots and training dummies, and what bots and monsters intend.
namespace Mechanic::Battle::Impl::Server::Component
{

struct TagDummy
{};

struct BotIdComponent
{};

struct BotGeneratorComponent
{};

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
