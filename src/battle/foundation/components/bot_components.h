#pragma once

#include "battle/foundation/battle_types.h"
#include "config/abilities/ability_tag.h"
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

// how the bot behaves, of the kinds that its config allows
struct BotPresetComponent
{
    ResourceId<Shared::Configs::BotPreset> Preset;
    ResourceId<Shared::Configs::BotPreferences> Preferences;
};

// where auto-navigation leads it
struct NavigationTarget
{
    Vector2 Position;

    // no target: the fighter is left alone
    static const NavigationTarget Null;

    bool operator==(const NavigationTarget&) const = default;
};
inline constexpr NavigationTarget NavigationTarget::Null{{0, 0}};

enum class BotMovementMode : std::int32_t
{
    ToCurrentTarget = 0,
    ToCurrentTargetPosition = 10,
    ToPosition = 20,
    ToRandomPositionInSafeZone = 30,
    FromCurrentTarget = 40,
    StayingAtTheSamePosition = 50,
    ToRandomPositionInRadiusFromPlayer = 60,
    FromAllThreats = 70,
    ToRandomPositionInOrderRadius = 80,
    FollowCurrentTarget = 90,
    MoveAlongWithCurrentTarget = 100,
};
void Describe(Lib::Engine::EnumBuilder<BotMovementMode>& values);

// How the bot's plan wants him to move, and what his moving remembers. Times are the world's.
struct BotMovementModeData
{
    BotMovementMode MovementMode;
    float Radius;
    Vector2 Position;
    // he stays in the circle of his order
    bool RespectConstrains;

    double NextDirectionChangeTime;
    Vector2 BotLastPosition;
    double LastMovedTime;
    float UnstuckingMovementDuration;
    double StuckTime;

    std::string GetDesc() const;
};

}

namespace Mechanic::Battle::Impl::Server::Bots::Execution
{

// What a bot may use now; nothing without it.
struct BotAbilityModeData
{
    Shared::Configs::AbilityTag AllowedAbilities;

    std::string GetDesc() const;
};

// The bot or monster holds its cast for so many seconds.
struct AbilityExecuteData
{
    float TargetCastingDuration;
};

struct TagAbilityExecuted
{};

struct LastExecutedAbility
{
    ResourceId<Shared::Configs::AbilityConfig> Ability;
    // in battle time
    double ExecutionTime;
};

}
