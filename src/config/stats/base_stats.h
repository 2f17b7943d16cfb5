#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// One number for everything that a fighter is made of.
struct StatValues
{
    std::int32_t HealthCap = 0;
    std::int16_t Attack = 0;
    float AttackWeapon = 0;
    float CritChance = 0;
    float CritFactor = 0;
    std::int16_t Defense = 0;
    std::int16_t DefenseWeapon = 0;
    std::int16_t DefenseSkills = 0;
    float Soak = 0;
    float Mastery = 0;
    float Resistance = 0;
    float Speed = 0;
    float AttackRate = 0; // nothing reads the two rates
    float SkillRate = 0;
    float Leech = 0;
    float VisionRadius = 0;
    float VisibilityRadius = 0;
    float Vulnerability = 0;

    static void Describe(Lib::Engine::TypeBuilder<StatValues>& type);
};

// What a fighter begins with, and the limits that nothing lifts it over.
class IBaseStats
{
public:
    virtual ~IBaseStats() = default;

    virtual StatValues Base() const = 0;
    virtual StatValues Min() const = 0;
    virtual StatValues Max() const = 0;
};

// Of players: what they have without a class, and the limits for all of them.
class PlayerStats final : public IBaseStats
{
public:
    PlayerStats() { BaseValues.Vulnerability = 1; }

    StatValues BaseValues;
    StatValues MinValues;
    StatValues MaxValues;

    StatValues Base() const override { return BaseValues; }
    StatValues Min() const override { return MinValues; }
    StatValues Max() const override { return MaxValues; }

    static void Describe(Lib::Engine::TypeBuilder<PlayerStats>& type);
};

// Of one level of a player class.
class PlayerBaseStats final : public IBaseStats, public StatValues
{
public:
    PlayerBaseStats() { Vulnerability = 1; }

    StatValues Base() const override { return *this; }
    StatValues Min() const override { return BaseStats().Min(); }
    StatValues Max() const override { return BaseStats().Max(); }

    // The players' limits. Those of the A/B flags at the first use hold until StaticInit.
    static const PlayerStats& BaseStats();
    static void StaticInit();

    static void Describe(Lib::Engine::TypeBuilder<PlayerBaseStats>& type);
};

// Of a monster. Most limits are the same for all.
class MobStats final : public IBaseStats, public StatValues
{
public:
    float MinLeech = 0;
    float MaxLeech = 0;
    float MinVisionRadius = 0;
    float MaxVisionRadius = 0;
    float MinVisibilityRadius = 0;
    float MaxVisibilityRadius = 0;

    StatValues Base() const override { return *this; }
    StatValues Min() const override;
    StatValues Max() const override;

    static void Describe(Lib::Engine::TypeBuilder<MobStats>& type);
};

// A config that fighters take their base stats from.
class IStatsConfigOwner
{
public:
    virtual ~IStatsConfigOwner() = default;

    virtual const IBaseStats& GetStatsConfig() const = 0;
};

}
